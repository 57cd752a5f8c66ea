// The shader values of one visual feature of a car, aimed at some of its renderers. Each feature derives a block of its
// own and keeps the properties that its constructor makes.
#pragma once
#include <memory>
#include <span>
#include <vector>

#include "engine/graphics/ShaderValues.h"
#include "engine/graphics/Texture.h"
#include "engine/render/Renderer.h"

class QvrMaterialPropertyBlock;
class QvrMaterialPropertyManager;

enum class QvrMaterialPropertyType { Float, Vector, Color, Texture, FloatArray, VectorArray, ColorArray, Matrix, Int };

// One of the values. Setting what it holds already costs nothing and writes nothing.
class QvrMaterialProperty {
public:
    static constexpr int MostElements = 32;

    QvrMaterialProperty(QvrMaterialPropertyBlock& block, PropertyId propertyId, QvrMaterialPropertyType propertyType,
                        int arrayLength);
    QvrMaterialProperty(const QvrMaterialProperty&) = delete;

    void Set(float value) { SetNumbers(0, {&value, 1}, FloatTolerance); }
    void Set(int value);
    void Set(const Vec4& value) { SetNumbers(0, {&value.x, 4}, VectorTolerance); }
    void Set(float x, float y, float z, float w) { Set(Vec4{x, y, z, w}); }
    void Set(const Colour& value) { Set(value.ToVec4()); }
    void Set(const Texture* value);
    void Set(const Mat4& value) { SetNumbers(0, {&value[0].x, 16}, VectorTolerance); }
    // Elements of arrays. An index outside throws.
    void Set(int index, float value) { SetNumbers(index, {&value, 1}, FloatTolerance); }
    void Set(int index, const Vec4& value) { SetNumbers(index, {&value.x, 4}, VectorTolerance); }
    void Set(int index, const Colour& value) { Set(index, value.ToVec4()); }

    void ApplyToMpb(ShaderValues& mpb) const;

private:
    static constexpr float FloatTolerance = 1e-4f, VectorTolerance = 1e-5f;
    void SetNumbers(int index, std::span<const float> value, float tolerance);

    QvrMaterialPropertyBlock& _block;
    PropertyId _propertyId;
    QvrMaterialPropertyType _propertyType;
    std::vector<float> _numbers;  // of all kinds but textures and integers
    int _intValue = 0;
    Ref<const Texture> _textureValue;
};

// Gathers the blocks that have changed.
class PropertyBlockListener {
public:
    virtual void SetBlockDirty(QvrMaterialPropertyBlock& block);

protected:
    ~PropertyBlockListener() = default;
    std::vector<QvrMaterialPropertyBlock*> _dirtyBlocks;
};

class QvrMaterialPropertyBlock {
public:
    virtual ~QvrMaterialPropertyBlock() = default;

    // What it affects: renderers with a material of one of these shaders, and only these renderers.
    bool HasTargetShaders = false;
    std::vector<Ref<Shader>> TargetShaders;
    bool HasTargetRenderers = false;
    std::vector<Ref<Renderer>> TargetRenderers;
    Ref<QvrMaterialPropertyManager> Manager;

    bool Affects(const Renderer& renderer) const;

    void SetPropertyDirty(QvrMaterialProperty& property);
    void ApplyToMpb(ShaderValues& mpb, bool force) const;
    void ClearDirty() { _dirtyProperties.clear(); }
    void RegisterRendererGrouping(PropertyBlockListener& grouping);
    void UnregisterRendererGrouping(PropertyBlockListener& grouping);

protected:
    QvrMaterialProperty& CreateProperty(PropertyId propertyId, QvrMaterialPropertyType propertyType,
                                        int arrayLength = 1);

private:
    std::vector<std::unique_ptr<QvrMaterialProperty>> _properties;
    std::vector<PropertyBlockListener*> _rendererGroupings;
    std::vector<QvrMaterialProperty*> _dirtyProperties;
};
