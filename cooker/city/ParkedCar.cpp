#include "cooker/city/ParkedCar.h"

#include "cooker/city/CloseShapes.h"
#include "cooker/city/near/Cars.h"

namespace cook {
namespace {

using Look = CityModel::Look;

constexpr float Sill = 0.2f, Wheel = 0.31f;

// A part of the picture of sides, which is two details wide, or of the one of ends.
Look PartOf(Detail detail, Vec2 low, Vec2 high, Vec3 tint) {
    const Look whole = CityModel::Of(detail, tint);
    const Vec2 size = (whole.uvHigh - whole.uvLow) * Vec2(detail == Detail::CarSide ? 2.016f : 1.0f, 1);
    return {whole.layer, tint, whole.uvLow + size * low, whole.uvLow + size * high};
}
Look EndPart(Vec2 corner, float low, float high, Vec3 tint) {
    return PartOf(Detail::CarEnds, corner + Vec2(0.005f, 0.005f + low * 0.49f), corner + Vec2(0.495f, high * 0.495f),
                  tint);
}

// Where the body bends, seen from above. All of it lies within the shape that stands there for who is near: nothing of
// it shows around that one while they change.
struct Rib {
    float z, width, top;
    // Three to each side: sill, waist and shoulder.
    Vec3 At(int row) const {
        constexpr float Widths[] = {0.94f, 0.99f, 0.9f};
        return {width * Widths[row], glm::mix(Sill, top, float(row) / 2), z};
    }
};

}  // namespace

void AddParkedCar(CityModel& model, const Frame3& at, std::uint32_t chance) {
    static const std::uint32_t paints[] = {0xE4DED6, 0x8FA0AC, 0x2E8C88, 0xA8302E, 0x31477E,
                                           0xD9A23A, 0x4A4654, 0xC8693A, 0x6E8A5A, 0xB7B0C4};
    const std::uint32_t which = chance % 8 < 4 ? 0 : chance % 8 < 7 ? 1 : 2, colour = paints[chance / 8 % 10];
    const auto& car = ParkedCars[which];
    const Vec3 paint = Linear(colour) * 2.0f;
    const Look plain{CityLayer::Plain, paint}, shade = CityModel::Painted(0x16141E);
    const Look tyre = PartOf(Detail::CarEnds, {0.01f, 0.51f}, {0.02f, 0.52f}, Vec3(1));
    const float length = car.front - car.rear, w = car.width, cabin = w * (car.isVan ? 0.92f : 0.88f);
    const float roof = car.roof - 0.02f, t = car.roofWidth * 0.9f, screenFoot = car.bonnet - 0.1f,
                rearFoot = car.glassFoot + 0.08f;
    const Rib ribs[] = {{car.rear + 0.1f, w * 0.78f, car.boot},
                        {car.rear + 0.3f, w, car.boot},
                        {car.bonnet, w, car.belt},
                        {car.front - 0.4f, w * 0.97f, glm::mix(car.belt, car.nose, 0.6f)},
                        {car.front - 0.1f, w * 0.7f, car.nose}};

    // Corners of the right side, as seen from there: its front lies to the right.
    const auto wallOf = [&](float side) {
        return [&, side](Vec3 rearLow, Vec3 frontLow, Vec3 frontHigh, Vec3 rearHigh, Look look) {
            const auto place = [&](Vec3 corner) { return at.At(corner.x * side, corner.y, corner.z); };
            if (side > 0) return model.Quad(place(rearLow), place(frontLow), place(frontHigh), place(rearHigh), look);
            std::swap(look.uvLow.x, look.uvHigh.x);
            model.Quad(place(frontLow), place(rearLow), place(rearHigh), place(frontHigh), look);
        };
    };
    CityModel::AsThing thing(model, 0.1f);
    thing.SeenNear({.shape = CloseShapeNumber(CloseKind::Car, which),
                    .place = at.origin,
                    .forward = at.forward,
                    .detail = 0.012f,
                    .paints = {colour},
                    .slope = at.slope});
    for (const float side : {-1.0f, 1.0f}) {
        const auto wall = wallOf(side);
        for (std::size_t k = 0; k < 4; ++k)
            for (const int row : {0, 1}) {
                const Rib &rear = ribs[k], &front = ribs[k + 1];
                wall(rear.At(row), front.At(row), front.At(row + 1), rear.At(row + 1),
                     PartOf(Detail::CarSide, {(rear.z - car.rear) / length, float(row) * 0.245f},
                            {(front.z - car.rear) / length, float(row + 1) * 0.245f}, paint));
            }
        // Vans have a window in front only.
        const float foot = car.isVan ? 0.3f : rearFoot, top = car.isVan ? 0.3f : car.roofEnd;
        wall({cabin, car.boot, foot}, {cabin, car.belt, screenFoot}, {t, roof, car.screen}, {t, roof, top},
             PartOf(Detail::CarSide, {car.isVan ? 0.5f : 0, 0.505f}, {1, 1}, Vec3(1)));
        if (car.isVan)
            wall({cabin, car.boot, rearFoot}, {cabin, car.boot, foot}, {t, roof, top}, {t, roof, car.roofEnd}, plain);
        for (const float along : {0.186f, 0.8f}) {
            const float x = w * 0.995f, middle = car.rear + length * along;
            const auto across = [&](Vec2 low, Vec2 high, const Look& look, float out = 0) {
                wall({x + out, Wheel + low.y, middle - low.x}, {x + out, Wheel + low.y, middle + low.x},
                     {x + out, Wheel + high.y, middle + high.x}, {x + out, Wheel + high.y, middle - high.x}, look);
            };
            constexpr float Rim = Wheel * 0.64f;
            across({Wheel * 0.42f, -Wheel * 0.92f}, {Wheel, 0}, tyre);
            across({Wheel, 0}, {Wheel * 0.42f, Wheel * 0.92f}, tyre);
            across({Rim, -Rim}, {Rim, Rim}, EndPart({0, 0.5f}, 0, 1, Vec3(1)), 0.008f);
        }
    }

    // Across the car from its left to its right, from one end of the profile to the other.
    const auto across = [&](Vec3 low, Vec3 high, const Look& look, float direction) {
        model.Quad(at.At(-direction * low.x, low.y, low.z), at.At(direction * low.x, low.y, low.z),
                   at.At(direction * high.x, high.y, high.z), at.At(-direction * high.x, high.y, high.z), look);
    };
    for (const int row : {0, 1}) {
        const float low = float(row) / 2, high = low + 0.5f;
        across(ribs[4].At(row), ribs[4].At(row + 1), EndPart({0, 0}, low, high, paint), -1);
        across(ribs[0].At(row), ribs[0].At(row + 1), EndPart({0.5f, 0}, low, high, paint), 1);
    }
    for (const int k : {0, 1}) {
        across(ribs[k].At(2), ribs[k + 1].At(2), plain, 1);
        across(ribs[4 - k].At(2), ribs[3 - k].At(2), plain, -1);
    }
    const Look glass = EndPart({0.5f, 0.5f}, 0, 1, Vec3(1));
    across({cabin, car.belt, screenFoot}, {t, roof, car.screen}, glass, -1);
    across({t, roof, car.screen}, {t, roof, car.roofEnd}, plain, -1);
    across({cabin, car.boot, rearFoot}, {t, roof, car.roofEnd}, car.isVan ? plain : glass, 1);
    // The dark below it.
    const float tailShade = car.rear + 0.3f, noseShade = car.front - 0.35f;
    model.Box(at, {-w * 0.74f, 0, tailShade}, {w * 0.74f, Sill + 0.1f, noseShade}, shade);
    model.Quad(at.At(-w * 0.84f, 0.02f, tailShade), at.At(w * 0.84f, 0.02f, tailShade),
               at.At(w * 0.84f, 0.02f, noseShade), at.At(-w * 0.84f, 0.02f, noseShade), shade);

    thing.StandIn();
    const Rib &tail = ribs[0], &nose = ribs[4];
    for (const float side : {-1.0f, 1.0f}) {
        const auto wall = wallOf(side);
        wall(tail.At(0), nose.At(0), nose.At(2), tail.At(2), PartOf(Detail::CarSide, {0, 0}, {1, 0.49f}, paint));
        wall({cabin, car.boot, rearFoot}, {cabin, car.belt, screenFoot}, {t, roof, car.screen}, {t, roof, car.roofEnd},
             car.isVan ? plain : PartOf(Detail::CarSide, {0, 0.505f}, {1, 1}, Vec3(1)));
        for (const float along : {0.186f, 0.8f}) {
            const float middle = car.rear + length * along, radius = Wheel * 0.85f;
            wall({w, 0, middle - radius}, {w, 0, middle + radius}, {w, Wheel * 2, middle + radius},
                 {w, Wheel * 2, middle - radius}, tyre);
        }
    }
    across(nose.At(0), nose.At(2), EndPart({0, 0}, 0, 1, paint), -1);
    across(tail.At(0), tail.At(2), EndPart({0.5f, 0}, 0, 1, paint), 1);
    across(nose.At(2), ribs[2].At(2), plain, -1);
    across(tail.At(2), {cabin, car.boot, rearFoot}, plain, 1);
    across({cabin, car.belt, screenFoot}, {t, roof, car.screen}, glass, -1);
    across({t, roof, car.screen}, {t, roof, car.roofEnd}, plain, -1);
    across({cabin, car.boot, rearFoot}, {t, roof, car.roofEnd}, car.isVan ? plain : glass, 1);
    model.Quad(at.At(-w, 0.02f, car.rear), at.At(w, 0.02f, car.rear), at.At(w, 0.02f, car.front),
               at.At(-w, 0.02f, car.front), shade);
}

}  // namespace cook
