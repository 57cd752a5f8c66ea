// Somebody is always about: parked cars, people, signals, trees and palms. Few triangles each, and all of them baked.
#include "cooker/city/District.h"

namespace cook {
namespace {

using Look = CityModel::Look;

Look PartOf(Detail detail, Vec2 low, Vec2 high, Vec3 tint) {
    const Look whole = CityModel::Of(detail, tint);
    const Vec2 size = whole.uvHigh - whole.uvLow;
    return {whole.layer, tint, whole.uvLow + size * low, whole.uvLow + size * high};
}

struct CarLook {
    float front, bonnet, screen, roofEnd, glassFoot, rear;  // from the middle, forwards
    float nose, belt, boot, roof;                           // above the ground
    float width, roofWidth;                                 // half of them
    bool isVan;
};
constexpr CarLook CarLooks[] = {
    {1.95f, 0.95f, 0.25f, -1.3f, -1.82f, -1.95f, 0.7f, 0.9f, 0.92f, 1.42f, 0.86f, 0.64f, false},
    {2.2f, 0.95f, 0.2f, -0.95f, -1.6f, -2.2f, 0.68f, 0.86f, 0.9f, 1.34f, 0.88f, 0.62f, false},
    {2.2f, 1.55f, 1.0f, -2.1f, -2.18f, -2.2f, 0.95f, 1.1f, 1.1f, 1.9f, 0.9f, 0.8f, true}};

void AddCar(CityModel& model, const Frame3& at, std::uint32_t chance) {
    static const std::uint32_t paints[] = {0xE4DED6, 0x8FA0AC, 0x2E8C88, 0xA8302E, 0x31477E,
                                           0xD9A23A, 0x4A4654, 0xC8693A, 0x6E8A5A, 0xB7B0C4};
    const auto& car = CarLooks[chance % 8 < 4 ? 0 : chance % 8 < 7 ? 1 : 2];
    const Vec3 paint = Linear(paints[chance / 8 % 10]) * 2.0f;
    const Look plain{CityLayer::Plain, paint};
    const Look glass = PartOf(Detail::ParkedCar, {0.3f, 0.42f}, {0.42f, 0.6f}, Vec3(1));
    const float length = car.front - car.rear, middle = (car.bonnet - car.rear) / length;
    for (const float side : {-1.0f, 1.0f}) {
        const float x = side * car.width, top = side * car.roofWidth;
        // As seen from outside: the front lies to the right on the right side.
        const auto wall = [&](Vec3 rearLow, Vec3 frontLow, Vec3 frontHigh, Vec3 rearHigh, Vec2 low, Vec2 high,
                              Vec3 tint) {
            Look look = PartOf(Detail::ParkedCar, low, high, tint);
            if (side > 0) return model.Quad(rearLow, frontLow, frontHigh, rearHigh, look);
            std::swap(look.uvLow.x, look.uvHigh.x);
            model.Quad(frontLow, rearLow, rearHigh, frontHigh, look);
        };
        wall(at.At(x, 0, car.rear), at.At(x, 0, car.bonnet), at.At(x, car.belt, car.bonnet),
             at.At(x, car.boot, car.rear), {0, 0}, {middle, 0.37f}, paint);
        wall(at.At(x, 0, car.bonnet), at.At(x * 0.94f, 0, car.front), at.At(x * 0.9f, car.nose, car.front),
             at.At(x, car.belt, car.bonnet), {middle, 0}, {1, 0.37f}, paint);
        if (car.isVan)
            model.Quad(at.At(x, car.belt, side > 0 ? car.glassFoot : car.bonnet),
                       at.At(x, car.belt, side > 0 ? car.bonnet : car.glassFoot),
                       at.At(top, car.roof, side > 0 ? car.screen : car.roofEnd),
                       at.At(top, car.roof, side > 0 ? car.roofEnd : car.screen), plain);
        else
            wall(at.At(x, car.boot, car.glassFoot), at.At(x, car.belt, car.bonnet), at.At(top, car.roof, car.screen),
                 at.At(top, car.roof, car.roofEnd), {0, 0.38f}, {1, 0.62f}, Vec3(1));
    }
    // Across the car from its left to its right, from one end of the profile to the other.
    const auto across = [&](Vec3 low, Vec3 high, const Look& look, float direction) {
        model.Quad(at.At(-direction * low.x, low.y, low.z), at.At(direction * low.x, low.y, low.z),
                   at.At(direction * high.x, high.y, high.z), at.At(-direction * high.x, high.y, high.z), look);
    };
    const float w = car.width, t = car.roofWidth;
    across({w * 0.94f, 0, car.front}, {w * 0.9f, car.nose, car.front},
           PartOf(Detail::ParkedCar, {0, 0.64f}, {0.5f, 1}, paint), -1);
    across({w * 0.9f, car.nose, car.front}, {w, car.belt, car.bonnet}, plain, -1);
    across({w, car.belt, car.bonnet}, {t, car.roof, car.screen}, glass, -1);
    across({t, car.roof, car.screen}, {t, car.roof, car.roofEnd}, plain, -1);
    across({w, 0, car.rear}, {w, car.boot, car.rear}, PartOf(Detail::ParkedCar, {0.5f, 0.64f}, {1, 1}, paint), 1);
    across({w, car.boot, car.rear}, {w, car.boot, car.glassFoot}, plain, 1);
    across({w, car.boot, car.glassFoot}, {t, car.roof, car.roofEnd}, car.isVan ? plain : glass, 1);
    // The dark below it.
    model.Quad(at.At(-w - 0.1f, 0.03f, car.rear - 0.1f), at.At(w + 0.1f, 0.03f, car.rear - 0.1f),
               at.At(w + 0.1f, 0.03f, car.front + 0.1f), at.At(-w - 0.1f, 0.03f, car.front + 0.1f),
               CityModel::Painted(0x4E4656));
}

// Sides that meet in a tip, which may lie below.
void AddPoint(CityModel& model, const Frame3& at, float foot, float tip, float radius, int sides, const Look& look) {
    const auto rim = [&](int side) {
        const float angle = float(tip > foot ? side : -side) * 6.2831853f / float(sides);
        return at.At(std::cos(angle) * radius, foot, std::sin(angle) * radius);
    };
    for (int side = 0; side < sides; ++side) model.Triangle(rim(side), rim(side + 1), at.At(0, tip, 0), look);
}

void AddPerson(CityModel& model, const Frame3& at, std::uint32_t chance, bool isRaining) {
    static const std::uint32_t coats[] = {0xC8352E, 0xE8A020, 0x2E6A8A, 0x3E7A5A,
                                          0xD8D0C8, 0x6A4A8A, 0x2A2A38, 0xD86A8A};
    static const std::uint32_t skins[] = {0xE8B898, 0xB8805C, 0x7A5040, 0xD8A080};
    const float size = 0.93f + 0.012f * float(chance % 16), step = chance & 16 ? 0.14f : 0.0f;
    const Look coat = CityModel::Painted(coats[chance / 32 % 8], 1.2f), dark = CityModel::Painted(0x24222E);
    Frame3 legs = at;
    legs.origin = at.At(0, 0, -step);
    model.Drum(legs, 0, 0.8f * size, 0.09f, 0.14f, 3, dark, false);
    model.Drum(at, 0.62f * size, 1.3f * size, 0.26f, 0.18f, 4, coat, false);
    AddPoint(model, at, 1.3f * size, 1.52f * size, 0.18f, 4, coat);
    const Look skin = CityModel::Painted(skins[chance / 256 % 4], 1.1f);
    AddPoint(model, at, 1.6f * size, 1.42f * size, 0.13f, 4, skin);
    AddPoint(model, at, 1.6f * size, 1.78f * size, 0.13f, 4, chance & 1024 ? dark : coat);
    if (!isRaining || chance / 2048 % 4 > 0) return;
    const Vec3 top = at.At(0.16f, 2.2f, 0.06f);
    model.Cable(at.At(0.2f, 1.05f * size, 0.12f), top, 0.02f, dark, at.Way(1, 0, 0));
    Frame3 cover = at;
    cover.origin = top;
    AddPoint(model, cover, -0.3f, 0, 0.65f, 6, CityModel::Painted(NeonHex[chance / 16384 % 8], 1.1f));
}

void AddSignal(CityModel& model, const Frame3& at, const RoadsideThing& thing, float reach) {
    const auto steel = CityModel::Painted(0x3E3C4C);
    const float height = 5.9f;
    const Vec3 end = at.At(reach, height + 0.15f, 0);
    model.Beam(at.At(0, -0.3f, 0), at.At(0, height, 0), 0.09f, steel);
    model.Beam(at.At(0, height - 0.1f, 0), end, 0.06f, steel);
    const bool isGreen = thing.look != 0;
    const Vec3 light = Shining(isGreen ? 0x2EFFA0 : 0xFF2A2A);
    for (const Vec3& middle : {end - Vec3(0, 0.35f, 0), at.At(0.3f, 3.1f, 0)}) {
        const Frame3 head{middle, at.forward};
        model.Box(head, {-0.2f, -0.55f, -0.12f}, {0.2f, 0.55f, 0.12f}, CityModel::Painted(0x16151E), true);
        for (int lamp = 0; lamp < 3; ++lamp) {
            const float y = 0.35f - 0.35f * float(lamp);
            const bool isLit = lamp == (isGreen ? 2 : 0);
            model.Quad(head.At(0.12f, y - 0.12f, 0.13f), head.At(-0.12f, y - 0.12f, 0.13f),
                       head.At(-0.12f, y + 0.12f, 0.13f), head.At(0.12f, y + 0.12f, 0.13f),
                       isLit ? CityModel::Lit(light * 1.4f) : CityModel::Painted(0x2A2430));
            if (isLit) model.Halo(head.At(0, y, 0.15f), 0.75f, light * 0.5f, WorldLook::Lamp);
        }
    }
    model.Light(at.At(reach * 0.8f, 0, 3), light * 0.3f, 8);
}

// A counter with goods under a striped cloth, a lamp, and whoever sells.
void AddStall(CityModel& model, const Frame3& at, std::uint32_t chance) {
    const Look wood = CityModel::Of(Detail::Slats, Vec3(1.1f)), post = CityModel::Painted(0x5A4A50);
    model.Box(at, {-1.9f, 0, 0.2f}, {1.9f, 0.95f, 1.2f}, wood);
    for (int k = 0; k < 3; ++k) {
        const float x = -1.75f + 1.2f * float(k);
        model.Box(at, {x, 0.95f, 0.3f}, {x + 1.1f, 1.15f, 1.1f},
                  CityModel::Painted(NeonHex[(chance + std::uint32_t(k)) % 8], 0.8f));
    }
    for (const float x : {-1.95f, 1.95f})
        for (const float z : {-1.3f, 1.3f})
            model.Cable(at.At(x, 0, z), at.At(x, 2.4f, z), 0.05f, post, at.Way(0.7f, 0, 0.7f));
    const std::uint32_t cloth = NeonHex[chance / 8 % 4 * 2];
    for (int stripe = 0; stripe < 3; ++stripe) {
        const float x = -2.2f + 1.46f * float(stripe);
        const Look look = CityModel::Painted(stripe % 2 ? 0xF0E6DA : cloth, 1.1f);
        for (const float side : {-1.0f, 1.0f})
            model.QuadBothSides(at.At(x, 2.35f, side * 1.6f), at.At(x + 1.46f, 2.35f, side * 1.6f),
                                at.At(x + 1.46f, 3.05f, 0), at.At(x, 3.05f, 0), look);
    }
    const Vec3 light = Linear(0xFFB45E);
    model.Halo(at.At(0, 2.2f, 0.6f), 1.1f, light * 0.9f, WorldLook::Lamp);
    model.Light(at.At(0, 0, 1.8f), light * 0.9f, 7);
    Frame3 seller = at;
    seller.origin = at.At(0.7f, 0, -0.5f);
    AddPerson(model, seller, chance, false);
}

void AddTree(CityModel& model, Vec3 foot, Dice& dice) {
    const float height = dice.Between(4.8f, 6.6f);
    const Vec3 leaves = Linear(dice.Falls(0.5f) ? 0xE0668E : 0x4A8A6E);
    model.Beam(foot, foot + Vec3(0, height * 0.55f, 0), 0.11f, CityModel::Painted(0x6A5048));
    for (int k = 0; k < 3; ++k) {
        const Vec3 centre =
            foot + Vec3(dice.Between(-0.7f, 0.7f), height * (0.62f + 0.15f * float(k)), dice.Between(-0.7f, 0.7f));
        const float radius = height * (0.27f - 0.045f * float(k));
        model.Blob(centre, Vec3(radius, radius * 0.85f, radius), int(dice.Next() & 1023),
                   {CityLayer::Plain, leaves * 2.0f});
    }
}

void AddPalm(CityModel& model, Vec3 foot, Dice& dice) {
    const float height = dice.Between(6.5f, 9), lean = dice.Between(0, 6.28f);
    const Vec3 bend(std::cos(lean) * 0.7f, 0, std::sin(lean) * 0.7f);
    const Vec3 middle = foot + Vec3(0, height * 0.55f, 0) + bend * 0.3f, top = foot + Vec3(0, height, 0) + bend;
    const auto bark = CityModel::Painted(0x6A4A48, 1.1f);
    model.Beam(foot - Vec3(0, 0.3f, 0), middle, 0.17f, bark);
    model.Beam(middle, top, 0.13f, bark);
    constexpr int Leaves = 8;
    for (int k = 0; k < Leaves; ++k) {
        const float angle = lean + (float(k) + dice.Between(-0.25f, 0.25f)) * 6.2831853f / Leaves;
        const Vec3 out(std::cos(angle), 0, std::sin(angle)), aside(-out.z * 0.42f, 0, out.x * 0.42f);
        const float droop = dice.Between(0.7f, 1.5f);
        const Vec3 bow = top + out * 1.5f + Vec3(0, 0.45f, 0), tip = top + out * 2.9f - Vec3(0, droop, 0);
        const Look leaf = CityModel::Painted(k % 2 ? 0x2E7A62 : 0x3C8C6A, 1.1f);
        model.QuadBothSides(top - aside * 0.3f, top + aside * 0.3f, bow + aside, bow - aside, leaf);
        model.Triangle(bow - aside, bow + aside, tip, leaf), model.Triangle(bow + aside, bow - aside, tip, leaf);
    }
}

}  // namespace

void District::BuildStreetLife() {
    Dice dice(78);
    for (const auto& thing : _things) {
        const float pavement = _shape.Kerb(thing.place) > 0 ? _shape.PavementStep(thing.place) : 0;
        const Frame3 at{{thing.place.x, _shape.Height(thing.place) + pavement, thing.place.y}, thing.forward};
        _model.GoTo(thing.place);
        const bool isSmall =
            thing.kind == ThingKind::Car || thing.kind == ThingKind::Person || thing.kind == ThingKind::Stall;
        const CityModel::AsProps props(_model, isSmall ? Part::Life : Part::Props);
        switch (thing.kind) {
            case ThingKind::Car:
                AddCar(_model, at, thing.look);
                break;
            case ThingKind::Person:
                AddPerson(_model, at, thing.look, _plan.Light.WetAmount > 0.5f);
                break;
            case ThingKind::Signal:
                AddSignal(_model, at, thing, 3.6f + thing.arm);
                break;
            case ThingKind::Tree:
                AddTree(_model, at.origin, dice);
                break;
            case ThingKind::Palm: {
                Vec3 foot = at.origin;
                if (thing.arm > 0) {  // a round bastion of the sea wall carries it
                    constexpr float Wall = 0.95f;
                    _model.Drum(at, _plan.WaterHeight - 1 - at.origin.y, Wall, 1.5f, 1.3f, 8,
                                {CityLayer::Stone, Vec3(1.1f), {0, 0}, {1, 0.6f}});
                    foot.y += Wall;
                }
                AddPalm(_model, foot, dice);
                break;
            }
            case ThingKind::Stall:
                AddStall(_model, at, thing.look);
                break;
            case ThingKind::Planter:
                _model.Drum(at, 0, 0.7f, 1.1f, 1.2f, 8, {CityLayer::Stone, Vec3(1.2f), {0, 0}, {0.7f, 0.08f}});
                AddTree(_model, at.origin + Vec3(0, 0.6f, 0), dice);
                _model.Halo(at.At(0, 0.9f, 1.1f), 0.6f, _plan.Light.Lamps.Rgb() * 0.8f, WorldLook::Lamp);
                _model.Light(at.origin, _plan.Light.Lamps.Rgb() * 0.8f, 9);
                break;
            default:  // lamps and containers
                break;
        }
    }
}

// Cypresses on the slopes beside the mountain's roads: eight triangles each, seen from afar.
void District::BuildTrees() {
    if (_plan.Walls != WallStyle::Plaster) return;
    constexpr float Spacing = 13;
    Dice dice(515);
    const auto isBuilt = [&](Vec2 place) {
        return std::ranges::any_of(_model.footprints, [&](const auto& corners) {
            return glm::distance((corners[0] + corners[2]) * 0.5f, place) <
                   glm::distance(corners[0], corners[2]) / 2 + 2;
        });
    };
    for (float y = _roads.Low().y; y < _roads.High().y; y += Spacing)
        for (float x = _roads.Low().x; x < _roads.High().x; x += Spacing) {
            const Vec2 place(x + dice.Between(-5, 5), y + dice.Between(-5, 5));
            const float height = dice.Between(5, 10), wall = _shape.Wall(place);
            const bool isDark = dice.Falls(0.7f);
            const EdgeKind edge = _shape.EdgeAt(place).kind;
            const bool isRock = edge == EdgeKind::Rock;
            if (edge != EdgeKind::GuardRail && edge != EdgeKind::LowWall && !isRock) continue;
            if (wall < (isRock ? 19 : 4) || wall > 50 || _shape.Sea(place) > -5 || isBuilt(place)) continue;
            const Frame3 at{{place.x, LandHeight(place) - 0.6f, place.y}, {0, 1}};
            const Look leaves = CityModel::Painted(isDark ? 0x3E7A68 : 0x6A8A66, 1.1f);
            _model.GoTo(place);
            AddPoint(_model, at, height * 0.17f, 0, height * 0.14f, 4, leaves);
            AddPoint(_model, at, height * 0.17f, height, height * 0.14f, 4, leaves);
        }
}

}  // namespace cook
