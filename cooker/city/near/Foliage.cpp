#include "cooker/city/near/Foliage.h"

#include <algorithm>
#include <numbers>

namespace cook {

static constexpr float Turn = 2 * std::numbers::pi_v<float>;
static constexpr float Flat = 0.85f;  // as high as they are wide

void AddTuft(CityModel& model, Vec3 place, Vec3 out, float length, Vec3 tint, Dice& dice, bool hangs) {
    const Vec3 aside = glm::normalize(glm::cross(std::abs(out.y) > 0.95f ? Vec3(1, 0, 0) : Up, out));
    const Vec3 over = glm::cross(out, aside);  // upwards
    const int leaves = hangs ? 3 : 6;
    const float start = hangs ? -Turn / 4 + dice.Between(-0.5f, 0.5f) : dice.Between(0, Turn);
    const float step = hangs ? 0.95f : Turn / float(leaves), lift = hangs ? 0.16f : 0.28f;
    const Vec3 heart = place + out * (length * lift);
    tint *= dice.Between(0.82f, 1.18f);
    std::vector<CityModel::PatchCorner> corners{{heart, out + Up * 0.2f, tint * 0.72f}};
    std::vector<std::uint32_t> triangles;
    for (int k = 0; k < leaves; ++k) {
        const float angle = start + (float(k) - (hangs ? 1.0f : 0.0f) + dice.Between(-0.2f, 0.2f)) * step;
        const Vec3 way = aside * std::cos(angle) + over * std::sin(angle), across = glm::cross(way, out);
        const float reach = length * dice.Between(0.86f, 1.15f), width = reach * 0.3f;
        const Vec3 middle = heart + way * (reach * 0.48f) + out * (length * 0.06f);
        const float sinks = hangs ? dice.Between(-0.22f, 0.1f) : dice.Between(0.25f, 0.45f);
        const Vec3 tip = heart + way * reach - out * (length * sinks) - Up * (length * 0.1f);
        const auto first = std::uint32_t(corners.size());
        const auto add = [&](Vec3 corner, float light) {
            corners.push_back({corner, out + way * 0.5f + Up * 0.2f, tint * light});
        };
        // One half lies in the shade of the rib.
        add(middle + across * width, 0.84f), add(middle - across * width, 1.12f), add(tip, 1.22f);
        triangles.insert(triangles.end(), {0, first + 2, first, 0, first + 1, first + 2});
    }
    model.Patch(corners, triangles, {});
}

// Between the corners its radius goes in a straight line along the angle.
Vec3 Crown::PlaceOn(const Heap& heap, float side, float row, int around, int down) const {
    const auto swell = [&](int u, int v) {
        return 0.88f + 0.24f * ChanceAt((v % down ? u % around : 0) * 7 + v, heap.seed);
    };
    const int left = int(side), above = std::min(int(row), down - 1);
    const float right = side - float(left), below = row - float(above);
    const float angle = (side + 0.5f * glm::mix(float(above & 1), float(~above & 1), below)) * Turn / float(around);
    const float tilt = row * Turn / 2 / float(down);
    const float radius =
        heap.radius * glm::mix(glm::mix(swell(left, above), swell(left + 1, above), right),
                               glm::mix(swell(left, above + 1), swell(left + 1, above + 1), right), below);
    return heap.centre +
           Vec3(std::sin(tilt) * std::cos(angle), std::cos(tilt) * Flat, std::sin(tilt) * std::sin(angle)) * radius;
}

// Each heap has its own light side, and so has the whole tree.
Vec3 Crown::TintAt(const Heap& heap, Vec3 place) const {
    const auto &lowest = heaps.front(), &highest = heaps.back();
    const float low = lowest.centre.y - lowest.radius * Flat, high = highest.centre.y + highest.radius * Flat;
    const float own = 0.5f + 0.5f * (place.y - heap.centre.y) / (heap.radius * Flat);
    const float height = glm::clamp(own * 0.65f + (place.y - low) / (high - low) * 0.35f, 0.0f, 1.0f);
    float open = 1;
    for (const auto& other : heaps)
        if (&other != &heap)
            open *= 0.5f +
                    0.5f * Smoothly(0.85f, 1.3f, glm::length((place - other.centre) / Vec3(1, Flat, 1)) / other.radius);
    return leaves.At(height) * open;
}

void Crown::Add(CityModel& model, const Frame3& at, float size, int around, int down) const {
    const auto picture = CityModel::Of(Detail::Leaves);
    std::vector<CityModel::PatchCorner> corners;
    std::vector<std::uint32_t> triangles;
    for (const auto& heap : heaps)
        for (int row = 0; row < down; ++row)
            for (int side = 0; side < around; ++side) {
                const auto first = std::uint32_t(corners.size());
                for (const auto& [right, below] : {std::pair{0, 1}, {1, 1}, {1, 0}, {0, 0}}) {
                    const Vec3 place = PlaceOn(heap, float(side + right), float(row + below), around, down);
                    const Vec3 out = glm::normalize(place - heap.centre) + Vec3(0, 0.2f, 0), far = place * size;
                    corners.push_back({at.At(far.x, far.y, far.z), at.Way(out.x, out.y, out.z), TintAt(heap, place),
                                       glm::mix(picture.uvLow, picture.uvHigh, Vec2(right, 1 - below))});
                }
                // Its ends are points: there one of the two triangles is empty.
                if (row < down - 1) triangles.insert(triangles.end(), {first, first + 1, first + 2});
                if (row > 0) triangles.insert(triangles.end(), {first, first + 2, first + 3});
            }
    model.Patch(corners, triangles, {.layer = picture.layer});
}

bool Crown::IsHidden(const Heap& own, Vec3 place) const {
    return std::ranges::any_of(heaps, [&](const Heap& heap) {
        return &heap != &own && glm::length((place - heap.centre) / Vec3(1, Flat, 1)) < heap.radius * 0.82f;
    });
}

void Crown::AddLeaves(CityModel& model) const {
    constexpr int Around = 6, Down = 3, Finer = 2;
    const auto picture = CityModel::Of(Detail::Leaves);
    for (const auto& heap : heaps) {
        // The dark between the tufts.
        std::vector<CityModel::PatchCorner> corners;
        std::vector<std::uint32_t> triangles;
        constexpr int Sides = Around * Finer, Rows = Down * Finer;
        for (int row = 0; row <= Rows; ++row)
            for (int side = 0; side <= Sides; ++side) {
                const Vec3 place = PlaceOn(heap, float(side) / Finer, float(row) / Finer, Around, Down);
                corners.push_back({glm::mix(heap.centre, place, 0.97f), place - heap.centre + Up * 0.2f,
                                   TintAt(heap, place) * 0.8f,
                                   glm::mix(picture.uvLow, picture.uvHigh, Vec2(side % 3, row % 3) / 2.0f)});
            }
        for (int row = 0; row < Rows; ++row)
            for (int side = 0; side < Sides; ++side) {
                const auto above = std::uint32_t(row * (Sides + 1) + side), below = above + Sides + 1;
                if (row < Rows - 1) triangles.insert(triangles.end(), {below, below + 1, above + 1});
                if (row > 0) triangles.insert(triangles.end(), {below, above + 1, above});
            }
        model.Patch(corners, triangles, {.layer = picture.layer});
        // In a spiral from its top down.
        Dice dice(std::uint32_t(heap.seed));
        const int tufts = int(heap.radius * heap.radius * 26);
        for (int k = 0; k < tufts; ++k) {
            const float tilt = std::acos(1 - 2 * (float(k) + 0.5f) / float(tufts)), angle = float(k) * 2.3999632f;
            const float row = tilt / (Turn / 2) * Down;
            const float side = std::fmod(angle / Turn, 1.0f) * Around;
            const Vec3 place = PlaceOn(heap, side, row, Around, Down);
            if (IsHidden(heap, place)) continue;
            const Vec3 root = glm::mix(heap.centre, place, 0.945f);  // or it floats over the flat sides
            AddTuft(model, root, glm::normalize(place - heap.centre), 0.33f, TintAt(heap, place) * 0.66f, dice, true);
        }
    }
}

}  // namespace cook
