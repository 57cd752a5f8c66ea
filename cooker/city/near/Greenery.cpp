#include "cooker/city/near/Greenery.h"

#include <numbers>

namespace cook {

using Look = CityModel::Look;

static constexpr float Turn = 2 * std::numbers::pi_v<float>;

Crown CrownOf(std::uint32_t kind) {
    Dice dice(kind + 40);
    const bool isPink = kind % 2;
    Crown crown{.leaves = {Linear(isPink ? 0xF0709A : 0x5AAC82) * 2.6f, Linear(isPink ? 0x9A4498 : 0x388694) * 1.6f}};
    for (int k = 0; auto& heap : crown.heaps) {
        const float aside = dice.Between(-0.7f, 0.7f), ahead = dice.Between(-0.7f, 0.7f);
        heap = {Vec3(aside, TreeHeight * (0.62f + 0.15f * float(k)), ahead), TreeHeight * (0.27f - 0.045f * float(k)),
                int(dice.Next() & 1023)};
        ++k;
    }
    return crown;
}

void AddCloseTree(CityModel& model, std::uint32_t kind) {
    const Crown crown = CrownOf(kind);
    const Look bark = CityModel::Painted(0x7A5A50, 1.1f);
    // Roots, and a limb into each heap.
    const Vec3 fork(0, TreeHeight * 0.36f, 0);
    const CityModel::Ring trunk[] = {{{0, -0.1f, 0}, 0.36f, 0.36f, Vec3(0.7f)},
                                     {{0, 0.12f, 0}, 0.24f, 0.24f, Vec3(0.85f)},
                                     {{0, 0.5f, 0}, 0.18f, 0.18f},
                                     {{0.03f, 1.2f, 0.02f}, 0.155f, 0.16f},
                                     {fork, 0.15f, 0.15f, Vec3(0.8f)}};
    model.Limb(trunk, 8, {1, 0, 0}, bark);
    for (const auto& heap : crown.heaps) {
        const CityModel::Ring limb[] = {{fork - Vec3(0, 0.15f, 0), 0.13f, 0.13f, Vec3(0.8f)},
                                        {glm::mix(fork, heap.centre, 0.45f), 0.075f, 0.075f, Vec3(0.6f)},
                                        {heap.centre, 0.05f, 0.05f, Vec3(0.4f)}};
        model.Limb(limb, 5, {1, 0, 0}, bark);
    }
    crown.AddLeaves(model);
    // An iron grate in the pavement: earth covers it in a tub.
    const Look grating = CityModel::Of(Detail::Grating, Vec3(1.6f)), iron = CityModel::Painted(0x3E3A48);
    model.Box({}, {-0.75f, -0.1f, -0.75f}, {0.75f, 0.035f, 0.75f}, grating);
    for (const float side : {-0.79f, 0.79f}) {
        model.Box({}, {side - 0.04f, -0.1f, -0.83f}, {side + 0.04f, 0.055f, 0.83f}, iron);
        model.Box({}, {-0.75f, -0.1f, side - 0.04f}, {0.75f, 0.055f, side + 0.04f}, iron);
    }
}

// Low plants hang over its rim, with blossoms.
void AddClosePlanter(CityModel& model) {
    const Look stone{CityLayer::Stone, Vec3(1.4f), {0, 0}, {0.7f, 0.02f}};
    constexpr int Sides = 20;
    model.Drum({}, 0, 0.1f, 1.2f, 1.16f, Sides, stone);
    model.Drum({}, 0.1f, 0.56f, 1.1f, 1.19f, Sides, {CityLayer::Stone, Vec3(1.2f), {0, 0}, {0.7f, 0.06f}}, false);
    model.Drum({}, 0.54f, 0.58f, 1.2f, 1.28f, Sides, stone, false);
    model.Drum({}, 0.58f, 0.72f, 1.28f, 1.28f, Sides, stone);
    const LeafColours leaves{Linear(0x5AA070) * 2.2f, Linear(0x2E6A78) * 1.5f};
    Dice dice(9);
    for (const auto& [count, radius, height, rise] :
         {std::tuple{17, 1.2f, 0.74f, 0.25f}, {14, 0.95f, 0.88f, 0.9f}, {9, 0.55f, 0.9f, 1.6f}})
        for (int k = 0; k < count; ++k) {
            const float angle = (float(k) + dice.Between(-0.25f, 0.25f)) * 6.2831853f / float(count);
            const Vec3 aside(std::cos(angle), 0, std::sin(angle));
            const Vec3 place =
                aside * (radius * dice.Between(0.95f, 1.05f)) + Up * (height + dice.Between(-0.04f, 0.06f));
            const Vec3 out = glm::normalize(aside + Up * rise);
            if (dice.Falls(0.28f))
                AddTuft(model, place + out * 0.1f, out, 0.2f, Linear(dice.Falls(0.6f) ? 0xFFB0C8 : 0xFFD890) * 2.6f,
                        dice);
            AddTuft(model, place, out, 0.38f, leaves.At(0.25f + 0.3f * rise), dice);
        }
}

PalmFans PalmFansOf(std::uint32_t kind) {
    Dice dice(kind + 7);
    PalmFans fans;
    for (std::size_t k = 0; k < fans.size(); ++k)
        fans[k] = {(float(k) + dice.Between(-0.25f, 0.25f)) * Turn / float(fans.size()), dice.Between(0.7f, 1.5f)};
    return fans;
}

// Leaflets hang on both sides of a rib. They are seen from below as well.
static void AddFrond(CityModel& model, float angle, float reach, float rise, float fall, float width, Vec3 tint) {
    const Vec3 out(std::cos(angle), 0, std::sin(angle)), aside(-out.z, 0, out.x);
    constexpr int Steps = 9;
    const auto rib = [&](float share) {
        return PalmTop + out * (reach * std::sin(share * 1.45f)) + Up * (rise * share - fall * share * share);
    };
    std::vector<CityModel::PatchCorner> corners;
    std::vector<std::uint32_t> triangles;
    const auto add = [&](Vec3 place, float light) {
        corners.push_back({place, Up, tint * light});
        return std::uint32_t(corners.size() - 1);
    };
    std::uint32_t from = add(rib(0), 0.55f);
    for (int step = 0; step < Steps; ++step) {
        const float share = float(step) / Steps, next = float(step + 1) / Steps;
        const Vec3 way = rib(next) - rib(share);
        const float length = width * std::sin(0.5f + 2.3f * share);
        const std::uint32_t to = add(rib(next), 0.65f + 0.3f * next);
        for (const float side : {-1.0f, 1.0f}) {
            const std::uint32_t tip =
                add(rib(next) + way * 0.9f + aside * (side * length) - Up * (length * 0.5f), 1.05f + 0.25f * next);
            triangles.insert(triangles.end(), {from, to, tip, to, from, tip});
        }
        from = to;
    }
    model.Patch(corners, triangles, {});
}

void AddClosePalm(CityModel& model, std::uint32_t kind) {
    // Rings of bark, each wider at its top.
    constexpr int Rings = 13;
    const auto trunk = [](float share) {
        return share < 0.55f ? PalmMiddle * (share / 0.55f) : glm::mix(PalmMiddle, PalmTop, (share - 0.55f) / 0.45f);
    };
    std::vector<CityModel::Ring> bark{{Vec3(0, -0.3f, 0), 0.32f, 0.32f, Vec3(0.6f)}};
    for (int ring = 0; ring < Rings; ++ring) {
        const float low = float(ring) / Rings, high = float(ring + 1) / Rings;
        const float radius = 0.15f + 0.13f * std::pow(1 - low, 6.0f);
        bark.push_back({trunk(low + 0.01f), radius, radius, Vec3(0.7f)});
        bark.push_back({trunk(high), radius * 1.25f, radius * 1.25f, Vec3(1.25f)});
    }
    model.Limb(bark, 7, {1, 0, 0}, CityModel::Painted(0x7A564E, 1.1f));
    // An older frond for each of the usual ones, a young one between them, and those that wither.
    for (const auto& [angle, droop] : PalmFansOf(kind)) {
        AddFrond(model, angle, 2.8f, 1.2f, 1.7f + droop, 0.66f, Linear(0x2E7A62) * 1.9f);
        AddFrond(model, angle + 0.39f, 2.3f, 1.9f, 1.6f + droop, 0.56f, Linear(0x46A07A) * 1.9f);
    }
    for (int k = 0; k < 5; ++k) AddFrond(model, float(k) * 1.3f, 0.7f, 0.1f, 1.5f, 0.3f, Linear(0x9A7048) * 1.6f);
}

}  // namespace cook
