#include "engine/render/Renderer.h"

#include <algorithm>

#include "engine/render/DrawList.h"
#include "engine/render/RenderPipeline.h"

Material& Renderer::Own(int index) {
    auto& material = Materials.at(std::size_t(index));
    const auto isOurs = [&](const Owned<Material>& own) { return own.get() == material.Get(); };
    if (std::ranges::none_of(_ownMaterials, isOurs)) {
        if (!material) throw std::logic_error(DisplayName() + " has no material " + std::to_string(index));
        _ownMaterials.push_back(MakeOwned<Material>(std::as_const(*material)));
        material = _ownMaterials.back().get();
    }
    return *material;
}

void Renderer::OnEnable() { RenderPipeline::Renderers().push_back(this); }
void Renderer::OnDisable() { std::erase(RenderPipeline::Renderers(), this); }
