// The shader values of one visual feature of a car, aimed at some of its renderers. Each feature derives a block of its
// own and keeps the properties that its constructor makes.
#pragma once
#include <memory>
#include <vector>

#include "cars/visuals/properties/QvrMaterialProperty.h"
#include "engine/render/Renderer.h"

class QvrMaterialPropertyBlock;
class QvrMaterialPropertyManager;

// Hears which blocks have changed.
class IPropertyBlockListener {
public:
    virtual void SetBlockDirty(QvrMaterialPropertyBlock& block) = 0;

protected:
    ~IPropertyBlockListener() = default;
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
    void RegisterRendererGrouping(IPropertyBlockListener& grouping);
    void UnregisterRendererGrouping(IPropertyBlockListener& grouping);

protected:
    QvrMaterialProperty& CreateProperty(PropertyId propertyId, QvrMaterialPropertyType propertyType,
                                        int arrayLength = 1);

private:
    std::vector<std::unique_ptr<QvrMaterialProperty>> _properties;
    std::vector<IPropertyBlockListener*> _rendererGroupings;
    std::vector<QvrMaterialProperty*> _dirtyProperties;
};
