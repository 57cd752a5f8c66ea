// Shows a car's body paint.
#pragma once
#include "cars/CarReceivers.h"
#include "cars/visuals/properties/QvrMaterialPropertyManager.h"
#include "cars/visuals/properties/QvrShaderMetadata.h"
#include "gamedata/carbuild/Paint.h"

// How a paint shines: its finish says so, unless that is a custom one.
struct PaintShine {
    float Metalness, Smoothness, Pearlescence;
    explicit PaintShine(const Paint& paint);
};

class PaintColorManager final : public Component, public ICarBuildReceiver, public ICarComponentsReceiver {
public:
    // True if the shader has at least one of the properties that this class writes.
    static bool ShaderHasAnyProperties(const Shader& shader);

    const Paint& BodyPaint() const { return _bodyPaint; }
    void SetBodyPaint(const Paint& paint);

    void SetCarBuild(const CarBuild& carBuild) override;
    void SetCarComponents(const CarComponents& carComponents) override;
    // Catches up on a paint that could not be written when it was set. If nothing is pending, this
    // does nothing.
    void OnEnable() override { UpdatePropertyBlock(); }
    FIELDS(PaintColorManager, _bodyPaint, _shaderMetadata)

private:
    struct PaintMpb;
    void UpdatePropertyBlock();

    Paint _bodyPaint;
    Ref<QvrShaderMetadata> _shaderMetadata;
    // Starts true so that the paint loaded through FIELDS is written even if SetBodyPaint is never
    // called.
    bool _dirty = true;
    CarPropertyBlock<PaintMpb> _paintMpb;
};
