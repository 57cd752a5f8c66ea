#include "cars/visuals/properties/QvrMaterialPropertyBlock.h"

#include <algorithm>

QvrMaterialProperty& QvrMaterialPropertyBlock::CreateProperty(PropertyId propertyId,
                                                              QvrMaterialPropertyType propertyType, int arrayLength) {
    _properties.push_back(std::make_unique<QvrMaterialProperty>(*this, propertyId, propertyType, arrayLength));
    SetPropertyDirty(*_properties.back());
    return *_properties.back();
}

bool QvrMaterialPropertyBlock::Affects(const Renderer& renderer) const {
    if (HasTargetRenderers &&
        std::ranges::none_of(TargetRenderers, [&](const auto& target) { return target == &renderer; }))
        return false;
    return std::ranges::any_of(renderer.Materials, [&](const Ref<Material>& material) {
        return material &&
               (!HasTargetShaders ||
                std::ranges::find(TargetShaders, Ref<Shader>(&material->GetShader())) != TargetShaders.end());
    });
}

void QvrMaterialPropertyBlock::SetPropertyDirty(QvrMaterialProperty& property) {
    if (std::ranges::find(_dirtyProperties, &property) == _dirtyProperties.end()) _dirtyProperties.push_back(&property);
    for (auto* grouping : _rendererGroupings) grouping->SetBlockDirty(*this);
}

void QvrMaterialPropertyBlock::ApplyToMpb(ShaderValues& mpb, bool force) const {
    if (force) {
        for (const auto& property : _properties) property->ApplyToMpb(mpb);
    } else {
        for (const auto* property : _dirtyProperties) property->ApplyToMpb(mpb);
    }
}

void QvrMaterialPropertyBlock::RegisterRendererGrouping(IPropertyBlockListener& grouping) {
    _rendererGroupings.push_back(&grouping);
    if (!_dirtyProperties.empty()) grouping.SetBlockDirty(*this);
}

void QvrMaterialPropertyBlock::UnregisterRendererGrouping(IPropertyBlockListener& grouping) {
    std::erase(_rendererGroupings, &grouping);
}
