#include "cooker/city/near/Cars.h"

#include <algorithm>
#include <numbers>

namespace cook {
namespace {

using Look = CityModel::Look;
using Ring = CityModel::Ring;
using Corner = CityModel::Corner;

constexpr float Pi = std::numbers::pi_v<float>;
constexpr float Sill = 0.2f, Arch = 0.37f, Tyre = 0.315f;

// One wall round the plan, closed by bonnet and boot; the cabin stands on it. Whatever lies on them has a corner
// wherever they bend, or it would sink in.
class Car {
public:
    Car(CityModel& model, const CarOutline& outline)
        : _model(model),
          _car(outline),
          _wheels{outline.rear + (outline.front - outline.rear) * 0.186f,
                  outline.rear + (outline.front - outline.rear) * 0.8f} {
        FindPlan();
    }

    void Add() {
        AddBody();
        AddCabin();
        AddNose();
        AddTail();
        for (const float side : {-1.0f, 1.0f}) {
            for (const float middle : _wheels) AddWheel(side, middle);
            AddSide(side);
            AddMirror(side);
        }
        // Nobody looks through between the wheels.
        _model.Box({}, {-_car.width * 0.7f, 0.17f, _car.rear + 0.15f}, {_car.width * 0.7f, 0.62f, _car.front - 0.2f},
                   Dark, true);
    }

private:
    static inline const Look Dark = CityModel::Painted(0x0C0A12, 0.5f), Black = CityModel::Painted(0x16141C, 0.8f),
                             Rubber = CityModel::Painted(0x1C1A20, 0.8f), Bumper = CityModel::Painted(0x2A2832, 0.9f),
                             Metal = CityModel::Painted(0xC4C0CC, 0.8f), Plate = CityModel::Painted(0xEEE6DA, 0.85f);
    static Look Paint(float shade = 1) { return CityModel::Given(1, Vec3(shade)); }

    // The right side from the tail to the nose; the left one mirrors it.
    void FindPlan() {
        const float w = _car.width;
        const auto bow = [](float share) { return std::pow(share, 4.0f); };
        constexpr std::array Bends{0.0f, 0.3f, 0.52f, 0.7f, 0.83f, 0.92f, 0.975f};
        for (const float x : Bends) _plan.push_back({x * w, _car.rear + 0.26f * bow(x)});
        const auto arch = [&](float middle) {
            for (const float angle : {-1.05f, -1.0f, -0.92f, -0.71f, -0.38f, 0.0f, 0.38f, 0.71f, 0.92f, 1.0f, 1.05f})
                _plan.push_back({w, middle + angle * Arch});
        };
        arch(_wheels[0]);
        for (const float share : {0.35f, 0.65f}) _plan.push_back({w, glm::mix(_wheels[0], _wheels[1], share)});
        arch(_wheels[1]);
        for (std::size_t i = Bends.size(); i-- > 0;)
            _plan.push_back({Bends[i] * w, _car.front - 0.34f * bow(Bends[i])});
    }
    float TopAt(float z) const {
        if (z <= _car.glassFoot) return _car.boot;
        if (z <= _car.bonnet)
            return glm::mix(_car.boot, _car.belt, (z - _car.glassFoot) / (_car.bonnet - _car.glassFoot));
        const float share = (z - _car.bonnet) / (_car.front - _car.bonnet);
        return glm::mix(_car.belt, _car.nose, share * share);
    }
    // How far the side lies within its plan.
    static float InsetAt(float y, float top) {
        const float heights[] = {Sill, 0.33f, 0.56f, top - 0.1f, top - 0.025f, top},
                    insets[] = {0.05f, 0.005f, 0, 0.022f, 0.047f, 0.085f};
        for (std::size_t k = 1; k < 6; ++k)
            if (y <= heights[k])
                return glm::mix(insets[k - 1], insets[k],
                                std::clamp((y - heights[k - 1]) / (heights[k] - heights[k - 1]), 0.0f, 1.0f));
        return insets[5];
    }
    Vec3 Wall(Vec2 place, float y, float out = 0) const {
        const float inset = InsetAt(y, TopAt(place.y)) - out;
        const float toEnd = place.y > 0 ? _car.front - place.y : place.y - _car.rear;
        const float isEnd = 1 - Smoothly(0.0f, 0.35f, toEnd),
                    isSide = Smoothly(0.5f, 1.0f, std::abs(place.x) / _car.width);
        return {place.x - (place.x > 0 ? 1.0f : -1.0f) * inset * isSide, y,
                place.y - (place.y > 0 ? 1.0f : -1.0f) * inset * isEnd};
    }
    // The wall's foot: the sill, or the edge of an arch.
    float FootAt(Vec2 place) const {
        float foot = Sill;
        for (const float middle : _wheels) {
            const float away = std::abs(place.y - middle);
            if (std::abs(place.x) > _car.width * 0.985f && away <= Arch + 0.001f)
                foot = std::max(foot, Tyre - 0.01f + std::sqrt(std::max(Arch * Arch - away * away, 0.0f)));
        }
        return foot;
    }

    void AddBody() {
        std::vector<Vec2> round = _plan;
        for (std::size_t i = _plan.size() - 2; i > 0; --i) round.push_back({-_plan[i].x, _plan[i].y});
        constexpr int WallRows = 6;
        constexpr std::array Lids{0.22f, 0.55f, 1.0f};  // towards the middle line
        std::vector<Corner> corners;
        const auto addRow = [&](const auto& cornerOf) {
            for (const auto& place : round) corners.push_back(cornerOf(place));
        };
        for (int row = 0; row < WallRows; ++row)
            addRow([&](Vec2 place) -> Corner {
                const float foot = FootAt(place), top = TopAt(place.y);
                const float rows[] = {Sill, 0.33f, 0.56f, top - 0.1f, top - 0.025f, top};
                constexpr float Shades[] = {0.3f, 0.66f, 0.86f, 1.0f, 1.35f, 1.18f};
                return {Wall(place,
                             std::max(rows[row], std::min(foot + float(row) * 0.014f, top - float(6 - row) * 0.004f))),
                        Vec3(Shades[row])};
            });
        for (const float share : Lids)
            addRow([&](Vec2 place) -> Corner {
                const Vec3 edge = Wall(place, TopAt(place.y));
                const float z = std::clamp(edge.z, _car.rear + 0.36f, _car.front - 0.36f),
                            along = glm::mix(edge.z, z, share);
                const float rise = 0.034f * (1 - (1 - share) * (1 - share));
                return {{edge.x * (1 - share), TopAt(along) + rise, along}, Vec3(1.1f)};
            });
        _model.Sheet(corners, int(round.size()), true, Paint());
    }

    // Round the cabin from the right rear corner on, and from the belt up to the roof.
    static constexpr int Posts = 16;
    Vec3 Cabin(float column, float share, float out = 0) const {
        const float w = _car.width * (_car.isVan ? 0.93f : 0.9f), t = _car.roofWidth;
        struct Post {
            Vec2 low, high;
        };
        const float belt = _car.bonnet, foot = _car.glassFoot, front = _car.screen, rear = _car.roofEnd;
        const auto onSide = [&](float low, float high) {
            return Post{{w, glm::mix(foot, belt, low)}, {t + 0.015f, glm::mix(rear, front, high)}};
        };
        // The right side, half of the windscreen, half of the rear window; the other half mirrors them.
        const Post half[] = {{{w, foot + 0.1f}, {t, rear + 0.08f}},
                             onSide(0.3f, 0.3f),
                             onSide(0.62f, 0.66f),
                             {{w, belt - 0.12f}, {t, front - 0.06f}},
                             {{w * 0.86f, belt}, {t * 0.86f, front + 0.02f}},
                             {{w * 0.45f, belt + 0.07f}, {t * 0.45f, front + 0.06f}}};
        const auto post = [&](int number) -> Post {
            number = (number + Posts) % Posts;
            if (number < 6) return half[number];
            Post post;
            if (number < 12)
                post = half[11 - number];
            else if (number < 14)
                post = number == 12 ? Post{{w * 0.86f, foot}, {t * 0.86f, rear}}
                                    : Post{{w * 0.45f, foot - 0.03f}, {t * 0.45f, rear - 0.02f}};
            else
                return number == 14 ? Post{{w * 0.45f, foot - 0.03f}, {t * 0.45f, rear - 0.02f}}
                                    : Post{{w * 0.86f, foot}, {t * 0.86f, rear}};
            post.low.x = -post.low.x, post.high.x = -post.high.x;
            return post;
        };
        const int from = int(std::floor(column));
        const Post a = post(from), b = post(from + 1);
        const float part = column - float(from);
        const Vec2 low = glm::mix(a.low, b.low, part), high = glm::mix(a.high, b.high, part);
        const Vec2 place = glm::mix(low, high, share), middle(0, (belt + foot) / 2),
                   away = glm::normalize((place - middle) * Vec2(1, 0.4f));
        return {place.x + away.x * out, glm::mix(TopAt(low.y) - 0.02f, _car.roof - 0.05f, share) + out * 0.4f,
                place.y + away.y * out};
    }

    void AddCabin() {
        const float middle = (_car.screen + _car.roofEnd) / 2;
        std::vector<Corner> corners;
        for (int row = 0; row < 6; ++row)
            for (int column = 0; column < Posts; ++column) {
                Vec3 at = Cabin(float(column), row == 0 ? 0 : 1);
                if (row > 1) {
                    constexpr std::array<Vec2, 4> Roof{
                        {{0.95f, -0.015f}, {0.8f, 0.004f}, {0.45f, 0.018f}, {0, 0.022f}}};
                    const Vec2 step = Roof[std::size_t(row - 2)];
                    at = {at.x * step.x, _car.roof + step.y, glm::mix(middle, at.z, 0.55f + 0.45f * step.x)};
                }
                constexpr float Shades[] = {0.75f, 1.1f, 1.32f, 1.15f, 1.1f, 1.1f};
                corners.push_back({at, Vec3(Shades[row])});
            }
        _model.Sheet(corners, Posts, true, Paint());
        const auto pane = [&](float from, float to, float low = 0.1f, float high = 0.92f) {
            AddGlass(from - 0.035f, to + 0.035f, low - 0.03f, high + 0.025f, true);
            AddGlass(from, to, low, high, false);
        };
        pane(3.75f, 7.25f);
        if (_car.isVan) {
            pane(2.08f, 2.9f), pane(8.1f, 8.92f);
            pane(12.35f, 13.25f, 0.42f), pane(13.75f, 14.65f, 0.42f);
            AddGlass(13.49f, 13.51f, 0.02f, 0.94f, true);
        } else {
            pane(11.8f, 15.2f, 0.16f);
            pane(0.22f, 1.48f), pane(1.58f, 2.88f);
            pane(8.12f, 9.42f), pane(9.52f, 10.78f);
        }
    }
    // It holds the dark of the seats below and the evening sky above.
    void AddGlass(float from, float to, float low, float high, bool isSeal) {
        std::vector<float> columns{from};
        for (float next = std::floor(from) + 1; next < to - 0.01f; next += 1) columns.push_back(next);
        columns.push_back(to);
        if (columns.size() == 2) columns.insert(columns.begin() + 1, (from + to) / 2);
        struct Band {
            float height;
            std::uint32_t colour;
        };
        std::vector<Corner> corners;
        const auto add = [&](float height, Vec3 shade) {
            for (const float column : columns)
                corners.push_back({Cabin(column, glm::mix(low, high, height), isSeal ? 0.006f : 0.012f), shade});
        };
        if (isSeal) {
            add(0, Vec3(1)), add(1, Vec3(1));
        } else {
            for (const auto& [height, colour] :
                 {Band{0, 0x1C1830}, {0.42f, 0x2A2248}, {0.5f, 0x3C2A5C}, {0.8f, 0x7A4A8E}, {1, 0xD07A90}})
                add(height, Linear(colour) * 1.8f);
        }
        _model.Sheet(corners, int(columns.size()), false, isSeal ? Black : Look{});
    }

    // On the nose or the tail, from one x to another as seen from there.
    void Patch(bool isNose, float left, float right, float low, float high, const Look& look, float out,
               float lowShade = 1) {
        std::vector<float> places{left};
        std::vector<float> bends;
        for (const auto& point : std::span(_plan).first(7)) bends.push_back(point.x), bends.push_back(-point.x);
        std::ranges::sort(bends);
        if (right < left) std::ranges::reverse(bends);
        for (const float x : bends)
            if ((x - left) * (right - x) > 0.0001f) places.push_back(x);
        places.push_back(right);
        std::vector<float> heights{low};
        for (const float bend : {0.33f, 0.56f, (isNose ? _car.nose : _car.boot) - 0.1f})
            if (bend > low + 0.005f && bend < high - 0.005f) heights.push_back(bend);
        heights.push_back(high);
        std::vector<Corner> corners;
        for (const float y : heights)
            for (const float x : places) {
                const Vec3 at = Wall({x, EndAt(isNose, std::abs(x))}, y);
                const float toSide = std::pow(std::abs(x) / _car.width, 6.0f) * out;
                corners.push_back({{at.x + (x > 0 ? toSide : -toSide), at.y, at.z + (isNose ? out : -out)},
                                   Vec3(y == low ? lowShade : 1)});
            }
        _model.Sheet(corners, int(places.size()), false, look);
    }
    float EndAt(bool isNose, float x) const {
        const std::size_t last = _plan.size() - 1;
        for (std::size_t k = 0; k < 7; ++k) {
            const Vec2 &inner = _plan[isNose ? last - k : k], &outer = _plan[isNose ? last - k - 1 : k + 1];
            if (x <= outer.x || k == 6)
                return glm::mix(inner.y, outer.y, std::min((x - inner.x) / std::max(outer.x - inner.x, 0.01f), 1.0f));
        }
        return 0;
    }
    // The same on both sides: from the inner to the outer edge, in shares of half the width.
    void Lamps(bool isNose, float in, float out, float low, float high, const Look& look, float proud,
               float lowShade = 1) {
        for (const float side : {-1.0f, 1.0f}) {
            const float a = side * in * _car.width, b = side * out * _car.width;
            const bool isInnerLeft = (side > 0) != isNose;  // seen from before it, its right side lies to the left
            Patch(isNose, isInnerLeft ? a : b, isInnerLeft ? b : a, low, high, look, proud, lowShade);
        }
    }
    void AddNose() {
        const float w = _car.width, top = _car.nose;
        // A bumper with its edge, and what breathes through it.
        Patch(true, w * 0.92f, -w * 0.92f, 0.215f, 0.39f, Bumper, 0.04f, 0.5f);
        Patch(true, w * 0.92f, -w * 0.92f, 0.39f, 0.405f, CityModel::Painted(0x4A4658), 0.036f);
        Patch(true, w * 0.55f, -w * 0.55f, 0.235f, 0.3f, Dark, 0.046f);
        Lamps(true, 0.66f, 0.82f, 0.25f, 0.31f, Plate, 0.046f, 0.6f);
        // The grille lies between the lamps, all in one dark band.
        Patch(true, w * 0.95f, -w * 0.95f, top - 0.235f, top - 0.075f, Black, 0.012f);
        for (const float bar : {0.205f, 0.165f, 0.125f})
            Patch(true, w * 0.47f, -w * 0.47f, top - bar, top - bar + 0.013f, Metal, 0.019f, 0.7f);
        Patch(true, 0.055f, -0.055f, top - 0.195f, top - 0.105f, Metal, 0.026f, 0.8f);
        Lamps(true, 0.53f, 0.82f, top - 0.22f, top - 0.09f, CityModel::Painted(0xC8D0DC, 0.95f), 0.02f, 0.5f);
        Lamps(true, 0.57f, 0.67f, top - 0.2f, top - 0.11f, CityModel::Painted(0xFFFFFF, 1.8f), 0.026f);
        Lamps(true, 0.7f, 0.79f, top - 0.2f, top - 0.11f, CityModel::Painted(0xFFF2DC, 1.6f), 0.026f);
        Lamps(true, 0.84f, 0.93f, top - 0.215f, top - 0.095f, CityModel::Painted(0xFF9A38, 1.1f), 0.02f, 0.8f);
        AddPlate(true, 0.3f, 0.05f);
        // Wipers lie at the foot of the windscreen.
        for (const float x : {-0.42f, 0.12f}) {
            const Vec3 root(x * w * 1.2f, _car.belt + 0.012f, _car.bonnet + 0.035f);
            _model.Limb(
                std::array{Ring{root, 0.008f, 0.008f}, Ring{root + Vec3(0.5f * w, 0.028f, 0.005f), 0.006f, 0.006f}}, 5,
                Up, Black);
        }
    }
    void AddTail() {
        const float w = _car.width, top = _car.boot;
        Patch(false, -w * 0.92f, w * 0.92f, 0.215f, 0.39f, Bumper, 0.04f, 0.5f);
        Patch(false, -w * 0.92f, w * 0.92f, 0.39f, 0.405f, CityModel::Painted(0x4A4658), 0.036f);
        Lamps(false, 0.62f, 0.84f, 0.28f, 0.31f, CityModel::Painted(0xC82030, 0.9f), 0.046f);
        Lamps(false, 0.58f, 0.965f, top - 0.31f, top - 0.1f, CityModel::Painted(0x3A0A12, 0.9f), 0.012f);
        Lamps(false, 0.6f, 0.945f, top - 0.185f, top - 0.115f, CityModel::Painted(0xFF2A30, 1.5f), 0.019f, 0.8f);
        Lamps(false, 0.76f, 0.945f, top - 0.245f, top - 0.197f, CityModel::Painted(0xFF8A38, 1.1f), 0.019f, 0.8f);
        Lamps(false, 0.6f, 0.74f, top - 0.245f, top - 0.197f, CityModel::Painted(0xF2ECE4, 0.9f), 0.019f, 0.8f);
        Lamps(false, 0.6f, 0.945f, top - 0.295f, top - 0.257f, CityModel::Painted(0xB01824, 1.1f), 0.019f, 0.8f);
        AddPlate(false, top - 0.27f, 0.014f);
        // The edge of its lid, and a handle above the plate.
        Patch(false, -w * 0.53f, w * 0.53f, 0.43f, 0.439f, Paint(0.25f), 0.005f);
        Patch(false, -0.16f, 0.16f, top - 0.135f, top - 0.112f, Metal, 0.018f, 0.6f);
        if (_car.isVan) Patch(false, -0.005f, 0.005f, 0.44f, top - 0.02f, Paint(0.25f), 0.005f);
    }
    void AddPlate(bool isNose, float low, float out) {
        const float left = isNose ? 0.26f : -0.26f;
        Patch(isNose, left, -left, low, low + 0.11f, Black, out);
        Patch(isNose, left * 0.95f, -left * 0.95f, low + 0.008f, low + 0.102f, Plate, out + 0.005f);
        // Its letters: dark strokes are all that one reads of them.
        constexpr std::array Letters{-0.8f, -0.55f, -0.3f, 0.1f, 0.35f, 0.6f};
        for (const float letter : Letters)
            Patch(isNose, left * (letter + 0.17f), left * letter, low + 0.03f, low + 0.08f, Black, out + 0.009f);
    }

    // Seams, handles and the sill, on one side.
    void AddSide(float side) {
        const float top = TopAt(0);
        const auto strip = [&](float from, float to, float low, float high, const Look& look, float out) {
            std::vector<float> heights{low};
            for (const float bend : {0.33f, 0.56f, top - 0.1f, top - 0.025f})
                if (bend > low + 0.004f && bend < high - 0.004f) heights.push_back(bend);
            heights.push_back(high);
            std::vector<Corner> corners;
            for (const float y : heights)
                for (const float z : {side > 0 ? from : to, side > 0 ? to : from})
                    corners.push_back({Wall({_car.width * side, z}, y, out)});
            _model.Sheet(corners, 2, false, look);
        };
        const float front = std::min(_wheels[1] - Arch - 0.07f, _car.bonnet + 0.02f),
                    middle = glm::mix(_wheels[0], _wheels[1], 0.47f), rear = _wheels[0] + Arch + 0.05f;
        const auto seam = [&](float z) { strip(z - 0.005f, z + 0.005f, 0.27f, top - 0.03f, Paint(0.2f), 0.004f); };
        const auto handle = [&](float z) {
            strip(z, z + 0.19f, top - 0.172f, top - 0.128f, Paint(0.32f), 0.004f);
            strip(z + 0.01f, z + 0.18f, top - 0.152f, top - 0.13f, Paint(1.45f), 0.022f);
            strip(z + 0.01f, z + 0.18f, top - 0.16f, top - 0.152f, Paint(0.5f), 0.02f);
        };
        seam(front), seam(middle), seam(rear);
        strip(rear, front, 0.268f, 0.276f, Paint(0.2f), 0.004f);
        strip(rear, front, 0.44f, 0.475f, Paint(0.5f), 0.006f), strip(rear, front, 0.45f, 0.475f, Paint(1.25f), 0.014f);
        handle(middle + 0.07f);
        if (!_car.isVan) handle(rear + 0.09f);
    }

    void AddMirror(float side) {
        const float z = _car.bonnet - 0.34f, y = _car.belt + 0.1f;
        const auto ring = [&](float out, float wide, float high, float shade) {
            return Ring{{side * (_car.width * 0.86f + out), y + out * 0.1f, z}, wide, high, Vec3(shade)};
        };
        _model.Limb(std::array{ring(-0.06f, 0.025f, 0.025f, 1), ring(0.04f, 0.03f, 0.03f, 1)}, 6, {0, 0, 1}, Black,
                    Vec3(side, 0, 0));
        _model.Limb(std::array{ring(0.03f, 0.002f, 0.002f, 0.6f), ring(0.032f, 0.04f, 0.06f, 0.8f),
                               ring(0.06f, 0.05f, 0.078f, 1), ring(0.17f, 0.046f, 0.07f, 1.05f),
                               ring(0.2f, 0.03f, 0.05f, 1), ring(0.208f, 0.002f, 0.002f, 1)},
                    10, {0, 0, 1}, Paint(), Vec3(side, 0, 0));
        // Its glass looks back and is as round as what holds it.
        std::vector<Corner> glass;
        const Ring inner = ring(0.06f, 0.05f, 0.078f, 1), outer = ring(0.17f, 0.046f, 0.07f, 1);
        for (const float high : {-0.8f, -0.4f, 0.0f, 0.4f, 0.8f})
            for (const auto& at : {side > 0 ? inner : outer, side > 0 ? outer : inner})
                glass.push_back({at.middle + Vec3(0, at.deep * high, -at.wide * std::sqrt(1 - high * high) - 0.004f)});
        _model.Sheet(glass, 2, false, CityModel::Painted(0x4A3A6A, 0.9f));
    }

    void AddWheel(float side, float middle) {
        const Vec3 out(side, 0, 0), ahead(0, 0, 1);
        const auto at = [&](float deep) { return Vec3(side * (_car.width - 0.02f - deep), Tyre, middle); };
        const auto ring = [&](float deep, float radius, float shade = 1) {
            return Ring{at(deep), radius, radius, Vec3(shade)};
        };
        constexpr int Sides = 20;
        _model.Limb(std::array{ring(0.2f, Tyre, 0.5f), ring(0.04f, Tyre, 0.8f), ring(0.012f, Tyre - 0.012f, 1.2f),
                               ring(0, Tyre - 0.035f, 1.5f), ring(0.0f, 0.225f, 1.1f)},
                    Sides, ahead, Rubber, out);
        _model.Limb(std::array{ring(0.002f, 0.23f), ring(-0.004f, 0.222f, 1.15f), ring(0.006f, 0.206f, 0.8f),
                               ring(0.05f, 0.198f, 0.35f)},
                    Sides, ahead, Metal, out);
        _model.Limb(std::array{ring(0.05f, 0.2f), ring(0.06f, 0.002f)}, Sides, ahead, Dark, out);
        // Five pairs of spokes, and a hub.
        for (int k = 0; k < 5; ++k)
            for (const float twin : {-0.2f, 0.2f}) {
                const float angle = float(k) * 2 * Pi / 5 + 0.3f + middle;
                const auto spoke = [&](float turn, float radius, float deep) {
                    return at(deep) + ahead * (std::cos(angle + turn) * radius) +
                           Up * (std::sin(angle + turn) * radius);
                };
                const Vec3 inner = spoke(twin * 0.9f, 0.045f, 0.012f), outer = spoke(twin, 0.21f, 0.004f);
                _model.Limb(std::array{Ring{inner, 0.017f, 0.01f}, Ring{outer, 0.014f, 0.008f}}, 4, out, Metal);
            }
        _model.Limb(std::array{ring(0.02f, 0.06f, 0.8f), ring(0.004f, 0.054f), ring(-0.002f, 0.035f, 1.1f),
                               ring(-0.002f, 0.001f, 1.1f)},
                    10, ahead, Metal, out);
        // The inside of its arch, down to the sill: nobody looks through the car.
        std::vector<Corner> well;
        for (const float depth : {0.0f, 0.3f})
            for (int k = -1; k <= 11; ++k) {
                const bool isSill = k < 0 || k > 10;
                const float share = float(std::clamp(k, 0, 10)) / 10, angle = (side > 0 ? share : 1 - share) * Pi;
                well.push_back(
                    {{side * (_car.width - 0.012f - std::max(depth, isSill ? 0.05f : 0.0f)),
                      isSill ? Sill : Tyre - 0.01f + std::sin(angle) * Arch, middle + std::cos(angle) * Arch}});
            }
        _model.Sheet(well, 13, false, Dark);
    }

    CityModel& _model;
    const CarOutline& _car;
    std::array<float, 2> _wheels;
    std::vector<Vec2> _plan;
};

}  // namespace

void AddCar(CityModel& model, const CarOutline& outline) { Car(model, outline).Add(); }

}  // namespace cook
