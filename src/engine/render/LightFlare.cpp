/*
 * Collects the flares that are enabled and draws them with a single mesh and draw call. Enabling
 * and disabling keep the shared list, and DrawAll rebuilds the mesh from it for the given eye. All
 * four corners of a flare carry the same place, so spreading them by corner and radius is left to
 * the material.
 */
#include "engine/render/LightFlare.h"

#include <algorithm>

#include "engine/render/Graphics.h"

REGISTER_TYPE(LightFlare);

static std::vector<LightFlare*>& Active() {
    // Never destroyed, so flares disabled while the program ends still find it.
    static auto& flares = *new std::vector<LightFlare*>;
    return flares;
}

void LightFlare::OnEnable() { Active().push_back(this); }
void LightFlare::OnDisable() { std::erase(Active(), this); }

void LightFlare::DrawAll(Vec3 eye) {
    static auto& mesh = *Object::New<Mesh>();
    static auto& material = *[] {
        auto* made = Object::New<Material>("Halo");
        made->SetKeyword("_DYNAMIC", true);
        return made;
    }();
    std::vector<DynamicVertex> vertices;
    std::vector<std::uint32_t> indices;
    for (const auto* flare : Active()) {
        const Vec3 place = flare->Owner().Position();
        // The tiny lift avoids normalizing a zero vector when the eye is exactly at the lamp.
        const Vec3 towardsEye = glm::normalize(eye - place + Vec3{0, 1e-4f, 0});
        const float facing = flare->IsDirected ? glm::dot(towardsEye, flare->Owner().ForwardAxis()) : 1;
        const float strength = flare->Intensity * facing * facing;
        // Squaring hides the sign: seen from behind, facing is -1 but strength is full, so facing
        // is tested itself.
        if (facing < 0.05f || strength < 0.01f) continue;
        const auto first = std::uint32_t(vertices.size());
        for (const Vec3& corner : {Vec3{-1, -1, 0}, Vec3{-1, 1, 0}, Vec3{1, 1, 0}, Vec3{1, -1, 0}})
            vertices.push_back({place,
                                corner,
                                Vec4(flare->Light.Rgb() * strength, 1),
                                {flare->Radius, flare->IsFarLight ? 1.0f : 0.0f}});
        for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
    }
    mesh.Set(vertices, indices, {});
    Graphics::DrawMesh(mesh, Mat4{1}, material);
}
