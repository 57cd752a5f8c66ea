// What one steers by: seen from far away, no two alike.
#include <numbers>

#include "cooker/city/District.h"

namespace cook {
namespace {

constexpr float Turn = 2 * std::numbers::pi_v<float>;

class LandmarkBuilder {
public:
    LandmarkBuilder(CityModel& model, const LandmarkPlan& plan, float ground, float water)
        : _model(model),
          _at{{plan.Centre.x, ground, plan.Centre.y}, {0, 1}},
          _half(plan.Size * 0.5f),
          _height(plan.Height),
          _water(water - ground) {}

    void Build(LandmarkKind kind) {
        switch (kind) {
            case LandmarkKind::Gantry:
                return Gantry();
            case LandmarkKind::Smokehouse:
                return Smokehouse();
            case LandmarkKind::Lighthouse:
                return Lighthouse();
            case LandmarkKind::ColdStore:
                return ColdStore();
            case LandmarkKind::NetLoft:
                return NetLoft();
            case LandmarkKind::BellTower:
                return BellTower();
            case LandmarkKind::Observatory:
                return Observatory();
            case LandmarkKind::Sluice:
                return Sluice();
            case LandmarkKind::Baths:
                return Baths();
            case LandmarkKind::CableHouse:
                return CableHouse();
        }
    }

private:
    using Look = CityModel::Look;
    static Look Wall(CityLayer layer, float width, float height, Vec3 tint = Vec3{1}, float size = 9.6f) {
        return {layer, tint, {0, 0}, Vec2(width, height) / size};
    }
    static Look Windows(CityLayer layer, float across, float floors, Vec3 tint = Vec3{1}, Vec2 from = {2, 3}) {
        return {layer, tint, from / 16.0f, (from + Vec2(across, floors)) / 16.0f};
    }
    void WarningLamp(Vec3 place) {
        _model.Halo(place, 2.6f, Vec3(1.5f, 0.14f, 0.1f), WorldLook::Lamp);
        _model.Halo(place, 7, Vec3(0.2f, 0.02f, 0.015f));
    }
    // Four walls, each as wide as it is.
    void Hall(Vec3 low, Vec3 high, const Look& look) { _model.Box(_at, low, high, look); }
    void Gable(Vec3 low, Vec3 high, float rise, const Look& roof, const Look& end) {  // the ridge runs along x
        const float middle = (low.z + high.z) / 2, top = high.y;
        const auto at = [&](float x, float y, float z) { return _at.At(x, y, z); };
        _model.Quad(at(low.x, top, low.z - 0.6f), at(high.x, top, low.z - 0.6f), at(high.x, top + rise, middle),
                    at(low.x, top + rise, middle), roof);
        _model.Quad(at(high.x, top, high.z + 0.6f), at(low.x, top, high.z + 0.6f), at(low.x, top + rise, middle),
                    at(high.x, top + rise, middle), roof);
        _model.Triangle(at(low.x, top, high.z), at(low.x, top, low.z), at(low.x, top + rise, middle), end);
        _model.Triangle(at(high.x, top, low.z), at(high.x, top, high.z), at(high.x, top + rise, middle), end);
    }

    void Gantry() {
        // A pier in the harbour, and over it the beam on two pairs of legs.
        const float top = 2.6f;
        Hall({-_half.x - 12, _water - 2, -_half.y - 4}, {_half.x + 12, top, 102}, Wall(CityLayer::Stone, 60, 6));
        const auto yellow = CityModel::Painted(0xE8A020, 1.1f), teal = CityModel::Painted(0x2E8C88, 1.1f);
        const float beam = _height - 11;
        for (const float side : {-1.0f, 1.0f}) {
            const float x = side * (_half.x - 3);
            for (const float foot : {-1.0f, 1.0f}) {
                _model.Beam(_at.At(x, top, foot * _half.y), _at.At(x, beam, foot * 2.5f), 1.1f, yellow);
                _model.Box(_at, {x - 3, top, foot * _half.y - 1.5f}, {x + 3, top + 2.2f, foot * _half.y + 1.5f}, teal);
            }
            for (const float share : {0.28f, 0.62f})
                _model.Beam(_at.At(x, glm::mix(top, beam, share), -glm::mix(_half.y, 2.5f, share)),
                            _at.At(x, glm::mix(top, beam, share), glm::mix(_half.y, 2.5f, share)), 0.7f, yellow);
            WarningLamp(_at.At(side * (_half.x + 6), _height + 1, 0));
            WarningLamp(_at.At(x, beam * 0.62f, -_half.y * 0.6f));
        }
        _model.Box(_at, {-_half.x - 8, beam, -3.2f}, {_half.x + 8, beam + 7, 3.2f}, yellow, true);
        _model.Box(_at, {-_half.x - 8, beam + 7, -3.4f}, {_half.x + 8, beam + 7.5f, 3.4f}, teal);
        // Its name, towards the town and towards the sea.
        const Vec2 uv(0, 0.75f);
        const Look name{CityLayer::WideSigns, Vec3(1), uv + Vec2(0.02f, 0.07f), uv + Vec2(0.48f, 0.18f), true};
        _model.Quad(_at.At(-13, beam + 0.4f, -3.4f), _at.At(13, beam + 0.4f, -3.4f), _at.At(13, beam + 6.6f, -3.4f),
                    _at.At(-13, beam + 6.6f, -3.4f), name);
        _model.Quad(_at.At(13, beam + 0.4f, 3.4f), _at.At(-13, beam + 0.4f, 3.4f), _at.At(-13, beam + 6.6f, 3.4f),
                    _at.At(13, beam + 6.6f, 3.4f), name);
        // The trolley with its hook and a container.
        _model.Box(_at, {4, beam - 3, -4}, {12, beam, 4}, teal, true);
        for (const float x : {5.5f, 10.5f})
            _model.Beam(_at.At(x, beam - 3, 0), _at.At(x, 24, 0), 0.08f, CityModel::Painted(0x2A2632));
        _model.Box(_at, {1.9f, 21.2f, -1.3f}, {14.1f, 24, 1.3f},
                   CityModel::Of(Detail::ContainerSide, Linear(0xE05A3A) * 2.0f), true);
        for (int k = -6; k <= 6; ++k) {
            const Vec3 lamp = _at.At(float(k) * 5.5f, beam - 0.3f, 0);
            _model.Halo(lamp, 1.3f, Linear(0xFFD9A0) * 0.9f, WorldLook::Lamp);
        }
        for (const float x : {-26.0f, 0.0f, 26.0f}) _model.Light(_at.At(x, 0, 20), Linear(0xFFC48A) * 0.8f, 34);
        for (int k = 0; k < 9; ++k) {  // goods on the pier
            const Vec3 low(-36 + float(k % 3) * 13.5f, top + float(k / 3 % 2) * 2.6f, 46 + float(k / 3) * 7);
            _model.Box(_at, low, low + Vec3(12.2f, 2.6f, 2.5f),
                       CityModel::Of(Detail::ContainerSide, Linear(NeonHex[std::size_t(k) % 8]) * 0.9f));
        }
    }

    void Smokehouse() {
        const auto brick = Windows(CityLayer::Homes, 14, 4, Vec3(1.15f, 0.95f, 0.9f));
        Hall({-_half.x, -2, -_half.y}, {_half.x, 15, _half.y}, brick);
        Gable({-_half.x, 0, -_half.y}, {_half.x, 15, _half.y}, 8, Wall(CityLayer::Roof, 50, 20),
              Wall(CityLayer::Plain, 2, 2, Linear(0x8A5148) * 2.0f));
        for (const float x : {-15.0f, 0.0f, 15.0f}) {
            Frame3 stack = _at;
            stack.origin = _at.At(x, 0, 4);
            _model.Drum(stack, 12, _height, 2.6f, 1.7f, 10,
                        {CityLayer::Homes, Vec3(1.1f, 0.9f, 0.85f), {0.001f, 0.001f}, {0.014f, 0.2f}}, false);
            _model.Drum(stack, _height - 4, _height - 2.2f, 2.0f, 1.95f, 10, CityModel::Lit(Shining(0xFF6A3A) * 0.7f),
                        false);
            WarningLamp(stack.At(0, _height + 0.6f, 0));
            for (int puff = 0; puff < 6; ++puff)  // lit from below
                _model.Halo(stack.At(float(puff) * 2.6f, _height + 3 + float(puff) * 3.4f, float(puff % 3)),
                            3 + float(puff) * 1.5f, Vec3(0.09f, 0.05f, 0.075f) * (1 - float(puff) / 7));
        }
        const Look sign{CityLayer::WideSigns, Vec3(1), {0.5f, 0}, {1, 0.25f}, true};
        _model.Quad(_at.At(-9, 8, -_half.y - 0.3f), _at.At(9, 8, -_half.y - 0.3f), _at.At(9, 14.5f, -_half.y - 0.3f),
                    _at.At(-9, 14.5f, -_half.y - 0.3f), sign);
        _model.Light(_at.At(0, 0, -_half.y - 8), Neon(1), 26);
    }

    void Lighthouse() {
        const auto rock = Wall(CityLayer::Rock, 20, 6, Vec3(1.2f));
        _model.Drum(_at, _water - 3, 1.5f, 15, 10, 11, rock);
        const int bands = 5;
        const float top = _height - 7;
        for (int band = 0; band < bands; ++band) {
            const auto radius = [&](int k) { return glm::mix(5.4f, 3.2f, float(k) / bands); };
            _model.Drum(_at, 1.5f + (top - 1.5f) * float(band) / bands, 1.5f + (top - 1.5f) * float(band + 1) / bands,
                        radius(band), radius(band + 1), 14, CityModel::Painted(band % 2 ? 0xC8452F : 0xF4EEE6, 1.25f),
                        false);
        }
        _model.Drum(_at, top, top + 0.8f, 4.6f, 4.6f, 14, CityModel::Painted(0x2E3440));
        _model.Drum(_at, top + 0.8f, top + 4, 2.3f, 2.3f, 10, CityModel::Lit(Shining(0xFFF0C8) * 1.5f), false);
        _model.Drum(_at, top + 4, top + 7, 3, 0.1f, 10, CityModel::Painted(0xC8452F), false);
        const Vec3 lamp = _at.At(0, top + 2.4f, 0);
        _model.Halo(lamp, 9, Vec3(0.9f, 0.75f, 0.5f) * 0.5f, WorldLook::Lamp);
        _model.Halo(lamp, 26, Vec3(0.9f, 0.7f, 0.5f) * 0.05f);
    }

    void ColdStore() {
        const auto wall = Wall(CityLayer::Plain, 40, 13, Linear(0x8FA8B8) * 2.2f, 20);
        Hall({-_half.x, -2, -_half.y}, {_half.x, _height, _half.y}, wall);
        for (const float y : {8.0f, 17.0f})
            _model.Box(_at, {-_half.x - 0.2f, y, -_half.y - 0.2f}, {_half.x + 0.2f, y + 0.5f, _half.y + 0.2f},
                       CityModel::Painted(0x2E5A66));
        const auto nine = CityModel::Of(Detail::Nine, Vec3(1.5f));
        const float size = 21, z = _half.y + 0.3f, x = _half.x + 0.3f;
        _model.Quad(_at.At(-size / 2, 2.5f, -z), _at.At(size / 2, 2.5f, -z), _at.At(size / 2, 2.5f + size, -z),
                    _at.At(-size / 2, 2.5f + size, -z), nine);
        _model.Quad(_at.At(size / 2, 2.5f, z), _at.At(-size / 2, 2.5f, z), _at.At(-size / 2, 2.5f + size, z),
                    _at.At(size / 2, 2.5f + size, z), nine);
        _model.Quad(_at.At(x, 2.5f, -size / 2), _at.At(x, 2.5f, size / 2), _at.At(x, 2.5f + size, size / 2),
                    _at.At(x, 2.5f + size, -size / 2), nine);
        _model.Quad(_at.At(-x, 2.5f, size / 2), _at.At(-x, 2.5f, -size / 2), _at.At(-x, 2.5f + size, -size / 2),
                    _at.At(-x, 2.5f + size, size / 2), nine);
        for (const float side : {-1.0f, 1.0f}) {
            _model.Light(_at.At(0, 0, side * (z + 4)), Linear(0xBFE6FF) * 1.6f, 26);
            _model.Light(_at.At(side * (x + 4), 0, 0), Linear(0xBFE6FF) * 1.6f, 26);
        }
        for (int k = -2; k <= 2; ++k) {  // cooling fans on the roof
            Frame3 fan = _at;
            fan.origin = _at.At(float(k) * 14, 0, 0);
            _model.Drum(fan, _height, _height + 3, 4, 3.6f, 10, CityModel::Painted(0x9AA8B4));
            _model.Halo(fan.At(0, _height + 4, 0), 6, Vec3(0.03f, 0.05f, 0.07f));
        }
        WarningLamp(_at.At(-_half.x, _height + 1, -_half.y));
    }

    void NetLoft() {
        const float wall = 8, teeth = 9, width = _half.x * 2 / teeth;
        Hall({-_half.x, -2, -_half.y}, {_half.x, wall, _half.y}, Windows(CityLayer::Works, 24, 3, Vec3(1.1f)));
        for (int k = 0; k < int(teeth); ++k) {
            const float left = -_half.x + float(k) * width, right = left + width;
            const auto at = [&](float x, float y, float z) { return _at.At(x, y, z); };
            // The steep side is all glass.
            _model.Quad(at(left, wall, _half.y), at(left, wall, -_half.y), at(left, _height, -_half.y),
                        at(left, _height, _half.y), Windows(CityLayer::Works, 10, 1, Vec3(1), {0, 5}));
            _model.Quad(at(left, _height, -_half.y), at(right, wall, -_half.y), at(right, wall, _half.y),
                        at(left, _height, _half.y), Wall(CityLayer::Roof, 12, 40));
            _model.Triangle(at(left, wall, -_half.y), at(right, wall, -_half.y), at(left, _height, -_half.y),
                            CityModel::Painted(0x2E7F86));
            _model.Triangle(at(right, wall, _half.y), at(left, wall, _half.y), at(left, _height, _half.y),
                            CityModel::Painted(0x2E7F86));
            _model.Halo(at(left - 1, _height - 2, 0), 7, Linear(0xFFC27A) * 0.05f);
            _model.Light(at(left + 4, 0, -_half.y - 4), Linear(0xFFB066) * 0.7f, 11);
        }
    }

    void BellTower() {
        // Four piers, three storeys of open arches with three bells each, a steep roof.
        const float storey = (_height - 16) / 3, pier = 4.5f;
        const auto stone = Wall(CityLayer::Stone, 4.5f, _height - 14, Vec3(1.35f));
        for (const float x : {-1.0f, 1.0f})
            for (const float z : {-1.0f, 1.0f}) {
                const Vec3 middle(x * (_half.x - pier / 2), 0, z * (_half.y - pier / 2));
                _model.Box(_at, middle - Vec3(pier / 2, 2, pier / 2), middle + Vec3(pier / 2, _height - 14, pier / 2),
                           stone);
                _model.Light(_at.At(x * (_half.x + 3), 0, z * (_half.y + 3)), Linear(0xFFC27A) * 1.2f, 18);
            }
        const auto gold = CityModel::Painted(0xE8B04A, 1.4f);
        constexpr float Ledge = 0.2f;
        for (int floor = 0; floor < 3; ++floor) {
            const float base = float(floor) * storey + 1, roof = base + storey;
            _model.Box(_at, {-_half.x - Ledge, roof - 2.2f, -_half.y - Ledge}, {_half.x + Ledge, roof, _half.y + Ledge},
                       Wall(CityLayer::Stone, 30, 2.2f, Vec3(1.35f)), true);
            for (int k = -1; k <= 1; ++k) {
                Frame3 bell = _at;
                bell.origin = _at.At(float(k) * 7, 0, 0);
                const float size = 2.5f - 0.35f * float(floor), top = roof - 3;
                _model.Drum(bell, top - size * 1.5f, top - size * 1.2f, size * 1.1f, size * 0.85f, 10, gold, false);
                _model.Drum(bell, top - size * 1.2f, top - size * 0.3f, size * 0.85f, size * 0.55f, 10, gold, false);
                _model.Drum(bell, top - size * 0.3f, top, size * 0.55f, size * 0.2f, 10, gold);
                _model.Beam(bell.At(0, top, 0), bell.At(0, roof - 2, 0), 0.25f, CityModel::Painted(0x3A3040));
                _model.Halo(bell.At(0, top - size, 0), size * 2.2f, Linear(0xFFB45E) * 0.14f);
                _model.Halo(bell.At(0, top - size * 1.7f, 0), 0.9f, Linear(0xFFD9A0) * 0.9f, WorldLook::Lamp);
            }
        }
        const auto slates = Wall(CityLayer::Roof, 30, 18, Vec3(1.2f));
        for (int side = 0; side < 4; ++side) {
            const float angle = float(side) * Turn / 4;
            const Frame3 turned{_at.origin, {std::sin(angle), std::cos(angle)}};
            _model.Triangle(turned.At(-_half.x - 1, _height - 15, -_half.y - 1),
                            turned.At(_half.x + 1, _height - 15, -_half.y - 1), turned.At(0, _height, 0), slates);
            const float clock = 3.2f;
            _model.Quad(turned.At(-clock, 3.5f, -_half.y - 0.1f), turned.At(clock, 3.5f, -_half.y - 0.1f),
                        turned.At(clock, 3.5f + clock * 2, -_half.y - 0.1f),
                        turned.At(-clock, 3.5f + clock * 2, -_half.y - 0.1f), CityModel::Of(Detail::Clock));
        }
        WarningLamp(_at.At(0, _height + 1, 0));
    }

    void Observatory() {
        const float wall = 8, radius = _half.x - 4;
        _model.Drum(_at, -20, wall, radius + 5, radius + 2, 20, Windows(CityLayer::Halls, 40, 2, Vec3(1.2f)));
        const auto copper = CityModel::Painted(0x6AB0A0, 1.15f);
        constexpr int Rings = 6, Sides = 24;
        const auto at = [&](int side, int ring) {
            const float tilt = float(ring) / Rings * Turn / 4, angle = float(side) / Sides * Turn;
            return _at.At(std::cos(angle) * std::cos(tilt) * radius, wall + std::sin(tilt) * (_height - wall),
                          std::sin(angle) * std::cos(tilt) * radius);
        };
        for (int ring = 0; ring < Rings; ++ring)
            for (int side = 0; side < Sides; ++side) {
                // The slit looks south over the town, and glows.
                const bool isSlit = side == 17 || side == 18;
                _model.Quad(at(side, ring), at(side + 1, ring), at(side + 1, ring + 1), at(side, ring + 1),
                            isSlit ? CityModel::Lit(Shining(0xFFC27A) * 1.3f) : copper);
            }
        for (int ring = 1; ring < Rings; ++ring)
            _model.Halo((at(18, ring) + at(19, ring)) * 0.5f, 6, Linear(0xFFC27A) * 0.12f);
        for (int k = 0; k < 10; ++k) {
            const float angle = float(k) / 10 * Turn;
            _model.Light(_at.At(std::cos(angle) * (radius + 7), 0, std::sin(angle) * (radius + 7)),
                         Linear(0xFFC27A) * 0.9f, 15);
        }
        WarningLamp(_at.At(0, _height + 1, 0));
    }

    void Sluice() {
        // Arches across the river's mouth, a gate in each; water runs white beneath.
        const int arches = 8;
        const float width = _half.x * 2 / arches, top = _water + _height;
        const auto stone = Wall(CityLayer::Stone, width, 8, Vec3(1.3f));
        for (int k = 0; k <= arches; ++k) {
            const float x = -_half.x + float(k) * width;
            const bool isTower = k == 0 || k == arches || k == arches / 2;
            _model.Box(_at, {x - 2, _water - 3, -_half.y}, {x + 2, top + (isTower ? 7 : 0), _half.y}, stone);
            if (isTower) {
                Frame3 roof = _at;
                roof.origin = _at.At(x, 0, 0);
                _model.Drum(roof, top + 7, top + 13, 5.4f, 0.1f, 4, Wall(CityLayer::Roof, 16, 6), false);
                _model.Halo(roof.At(0, top + 5, -_half.y - 0.4f), 1.6f, Linear(0xFFD9A0), WorldLook::Lamp);
            }
        }
        constexpr float Inset = 0.2f;  // between the piers
        _model.Box(_at, {-_half.x, top - 4, Inset - _half.y}, {_half.x, top - Inset, _half.y - Inset},
                   Wall(CityLayer::Stone, 120, 4, Vec3(1.3f)), true);
        for (int k = 0; k < arches; ++k) {
            const float left = -_half.x + float(k) * width + 2, right = left + width - 4;
            const auto gate = CityModel::Of(Detail::Grating, Vec3(1.3f));
            _model.QuadBothSides(_at.At(left, _water + 3, 0), _at.At(right, _water + 3, 0), _at.At(right, top - 4, 0),
                                 _at.At(left, top - 4, 0), gate);
            for (const float z : {-1.0f, 1.0f})
                _model.QuadBothSides(_at.At(left, _water, z * 5), _at.At(right, _water, z * 5),
                                     _at.At(right, _water + 3, 0), _at.At(left, _water + 3, 0),
                                     CityModel::Lit(Vec3(0.16f, 0.22f, 0.32f)));
            _model.Halo(_at.At((left + right) / 2, _water + 2, -4), 5, Vec3(0.05f, 0.07f, 0.1f));
            _model.Halo(_at.At((left + right) / 2, top + 0.8f, -_half.y), 1, Linear(0xFFC48A), WorldLook::Lamp);
        }
    }

    void Baths() {
        // Pools on steps down the slope, light in the water, steam above.
        const int steps = 4;
        for (int k = 0; k < steps; ++k) {
            const float z = -_half.y + float(k) * _half.y * 2 / steps, deep = _half.y * 2 / steps,
                        top = 1.5f + float(k) * (_height - 4) / steps;
            _model.Box(_at, {-_half.x + float(k) * 4, -6, z}, {_half.x - float(k) * 4, top, z + deep},
                       Wall(CityLayer::Stone, 100, 8, Vec3(1.4f)));
            const float inset = 2.2f, wide = _half.x - float(k) * 4 - inset;
            for (int pool = -1; pool <= 1; ++pool) {
                const float x0 = -wide + float(pool + 1) * wide * 2 / 3 + 0.8f, x1 = x0 + wide * 2 / 3 - 1.6f;
                _model.Quad(_at.At(x0, top + 0.06f, z + inset), _at.At(x1, top + 0.06f, z + inset),
                            _at.At(x1, top + 0.06f, z + deep - inset), _at.At(x0, top + 0.06f, z + deep - inset),
                            CityModel::Lit(Shining(k % 2 ? 0x1FD8D6 : 0x3AA8E8) * 0.85f));
                for (int puff = 0; puff < 3; ++puff)
                    _model.Halo(
                        _at.At(glm::mix(x0, x1, 0.2f + 0.3f * float(puff)), top + 2.5f + float(puff), z + deep / 2), 5,
                        Vec3(0.035f, 0.06f, 0.065f));
            }
        }
        _model.Box(_at, {-14, 0, _half.y - 12}, {14, _height, _half.y + 0.2f},
                   Windows(CityLayer::Halls, 9, 3, Vec3(1.3f)));
        _model.Light(_at.At(0, 0, -_half.y - 6), Neon(2) * 0.8f, 30);
    }

    void CableHouse() {
        Hall({-_half.x, -5, -_half.y}, {_half.x, 12, _half.y}, Windows(CityLayer::Homes, 11, 4, Vec3(1.2f)));
        Gable({-_half.x, 0, -_half.y}, {_half.x, 12, _half.y}, _height - 12, Wall(CityLayer::Roof, 40, 18, Vec3(1.2f)),
              Wall(CityLayer::Plain, 2, 2, Linear(0xC9B79A) * 2.0f));
        // The wheel on the gable, its spokes lit.
        const float x = _half.x + 0.8f, y = 12.5f, radius = 5;
        for (int k = 0; k < 16; ++k) {
            const float a = float(k) * Turn / 16, b = float(k + 1) * Turn / 16;
            const auto rim = [&](float angle) {
                return _at.At(x, y + std::sin(angle) * radius, std::cos(angle) * radius);
            };
            _model.Beam(rim(a), rim(b), 0.3f, CityModel::Painted(0xC8452F, 1.3f));
            if (k % 2 == 0) _model.Beam(_at.At(x, y, 0), rim(a), 0.12f, CityModel::Painted(0xE0C090));
            _model.Halo(rim(a), 0.8f, Linear(0xFFC46B) * 0.9f, WorldLook::Lamp);
        }
        _model.Light(_at.At(_half.x + 6, 0, 0), Linear(0xFFB066), 22);
    }

    CityModel& _model;
    Frame3 _at;
    Vec2 _half;
    float _height;
    float _water;  // from the ground here
};

}  // namespace

void District::BuildLandmarks() {
    for (const auto& plan : _plan.Landmarks) {
        float ground = 1e9f;
        for (const auto& corner : {Vec2(-0.5f, -0.5f), {0.5f, -0.5f}, {0.5f, 0.5f}, {-0.5f, 0.5f}, {0, 0}})
            ground = std::min(ground, LandHeight(plan.Centre + corner * plan.Size));
        if (_shape.Sea(plan.Centre) > 0) ground = _plan.WaterHeight;
        if (plan.Kind == LandmarkKind::Observatory) ground = LandHeight(plan.Centre) + 8;  // on the rocks
        _model.GoTo(plan.Centre);
        LandmarkBuilder(_model, plan, ground, _plan.WaterHeight).Build(plan.Kind);
    }
}

}  // namespace cook
