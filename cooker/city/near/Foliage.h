// Leaves: light lies on them from above, the evening below.
#pragma once
#include "cooker/city/CityModel.h"

namespace cook {

struct LeafColours {
    Vec3 light, dusk;
    // From 0, deep below, to 1.
    Vec3 At(float height) const {
        return glm::mix(dusk, light, Smoothly(0.05f, 0.7f, height)) * (0.75f + 0.45f * height);
    }
};

// Leaves at the end of a twig, which looks outwards: six all around it, or three that hang.
void AddTuft(CityModel& model, Vec3 place, Vec3 out, float length, Vec3 tint, Dice& dice, bool hangs = false);

// A tree's crown: three heaps of leaves.
struct Crown {
    struct Heap {
        Vec3 centre;
        float radius;
        int seed;
    };
    std::array<Heap, 3> heaps;
    LeafColours leaves;

    // With flat sides, as it is seen from the road: this many around each heap, and from its top down.
    void Add(CityModel& model, const Frame3& at, float size, int around, int down) const;
    // From a few metres. It covers the other.
    void AddLeaves(CityModel& model) const;

private:
    Vec3 PlaceOn(const Heap& heap, float side, float row, int around, int down) const;
    Vec3 TintAt(const Heap& heap, Vec3 place) const;
    bool IsHidden(const Heap& heap, Vec3 place) const;
};

}  // namespace cook
