#include "engine/render/Renderer.h"

#include <algorithm>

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

Bounds TransformedBounds(const Bounds& bounds, const Mat4& toWorld) {
    if (bounds.IsEmpty()) return {};
    const Vec3 centre(toWorld * Vec4(bounds.Centre(), 1)), half = bounds.Size() * 0.5f;
    Vec3 reach{0};
    for (int axis = 0; axis < 3; ++axis) reach += glm::abs(Vec3(toWorld[axis])) * half[axis];
    return {centre - reach, centre + reach};
}
