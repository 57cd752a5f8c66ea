// What holds rooms up.
#include "cooker/rooms/RoomPlan.h"

namespace cook {
namespace {

// Bends from the foot of a wall to the middle of the ceiling.
struct Rib : Thing {
    FIELDS_OF_DERIVED(Rib, Thing)

    void Build(const Site& site) const override {
        const float height = site.reach.y;
        const Vec3 points[] = {site.At(0, 0, 0.1f), site.At(0, height * 0.5f, 0.2f), site.At(0, height * 0.78f, 1.4f),
                               site.At(0, height * 0.93f, 4), site.At(0, height - 0.1f, site.reach.z / 2)};
        for (std::size_t k = 0; k < 4; ++k) site.model.Beam(points[k], points[k + 1], 0.17f, site.Trim());
    }
};
REGISTER_TYPE(Rib);

// The round head of a window, from one pier to the next, with the wall above it and a bar down to the floor.
struct WindowArch : Thing {
    float Width = 5;
    FIELDS_OF_DERIVED(WindowArch, Thing, Width)

    void Build(const Site& site) const override {
        const float radius = Width / 2 - 0.35f;
        const auto rim = [&](int step) {
            const float angle = glm::radians(float(step) * 15);
            return Vec2(-std::cos(angle), std::sin(angle) * 1.15f) * radius;
        };
        // The picture runs on along the whole wall.
        const float along = -glm::dot(site.origin, site.Way(1, 0, 0)), size = 5;
        for (int step = 0; step < 12; ++step) {
            const Vec2 a = rim(step), b = rim(step + 1);
            site.model.Beam(site.At(a.x, a.y, 0), site.At(b.x, b.y, 0), 0.09f, site.Trim());
            site.model.Quad(site.At(b.x, b.y, 0.1f), site.At(a.x, a.y, 0.1f), site.At(a.x, site.reach.y, 0.1f),
                            site.At(b.x, site.reach.y, 0.1f),
                            {RoomLayer::Marble,
                             Vec3{1},
                             {(along - b.x) / size, (site.origin.y + b.y) / size},
                             {(along - a.x) / size, (site.origin.y + site.reach.y) / size}});
        }
        site.model.Box(site, {-0.04f, -site.origin.y, -0.04f}, {0.04f, radius * 1.15f, 0.04f}, site.Trim());
    }
};
REGISTER_TYPE(WindowArch);

// Of marble, up to the ceiling.
struct Column : Thing {
    FIELDS_OF_DERIVED(Column, Thing)

    void Build(const Site& site) const override {
        const float top = site.reach.y;
        site.model.Drum({site.origin}, 0, 0.35f, 0.6f, 0.5f, 12, site.Trim());
        site.model.Drum({site.origin}, 0.35f, top - 0.6f, 0.38f, 0.33f, 12,
                        {RoomLayer::Marble, Vec3(1.25f), {0, 0}, {0.5f, 1.5f}}, false);
        site.model.Drum({site.origin}, top - 0.6f, top, 0.4f, 0.62f, 12, site.Trim(), false);
    }
};
REGISTER_TYPE(Column);

// Of brick, with a ring of light around it. Arches spring from 3.4 m.
struct Pillar : Thing {
    Colour Neon;
    FIELDS_OF_DERIVED(Pillar, Thing, Neon)

    void Build(const Site& site) const override {
        site.model.Drum({site.origin}, -0.2f, 0.5f, 0.75f, 0.6f, 8, site.Trim());
        site.model.Drum({site.origin}, 0.5f, 3.1f, 0.48f, 0.45f, 8,
                        {RoomLayer::Brick, Vec3(1.3f), {0, 0}, {0.6f, 0.55f}}, false);
        site.model.Drum({site.origin}, 3.1f, 3.4f, 0.45f, 0.7f, 8, site.Trim(1.42f));
        const Vec3 light = Shining(Neon);
        const auto rim = [&](int side) {
            const float angle = glm::radians(float(side) * 45);
            return site.At(std::cos(angle) * 0.55f, 1.5f, std::sin(angle) * 0.55f);
        };
        for (int side = 0; side < 8; ++side) site.model.Beam(rim(side), rim(side + 1), 0.03f, Site::Lit(light * 1.6f));
        site.model.Halo(site.At(0, 1.5f, 0), 1.8f, light * 0.13f);
        site.Throw(site.At(0, 1.5f, 0.9f), light * 1.1f);
        site.Throw(site.At(0, 1.5f, -0.9f), light * 0.8f);
    }
};
REGISTER_TYPE(Pillar);

// A band of bricks below the ceiling.
struct VaultArch : Thing {
    float Width = 4;
    FIELDS_OF_DERIVED(VaultArch, Thing, Width)

    void Build(const Site& site) const override {
        constexpr int Steps = 8;
        const auto point = [&](int k) {
            const float t = float(k) / Steps;
            return site.At(Width * (t - 0.5f), std::sin(glm::radians(t * 180)) * (site.reach.y - 0.2f), 0);
        };
        for (int k = 0; k < Steps; ++k)
            site.model.Beam(point(k), point(k + 1), 0.2f, {RoomLayer::Brick, Vec3(1.2f), {0, 0}, {0.1f, 0.1f}});
    }
};
REGISTER_TYPE(VaultArch);

}  // namespace
}  // namespace cook
