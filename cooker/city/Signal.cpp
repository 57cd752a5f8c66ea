#include "cooker/city/Signal.h"

#include "cooker/city/CloseShapes.h"
#include "cooker/city/near/Posts.h"

namespace cook {

void AddSignal(CityModel& model, const Frame3& at, const RoadsideThing& thing, float reach) {
    const auto steel = CityModel::Painted(0x3E3C4C);
    const float height = 5.9f;
    const Vec3 end = at.At(reach, height + 0.15f, 0);
    {
        CityModel::AsThing post(model, height);
        const Frame3 ground = model.OnDrawnGround(at, {0.1f, 0.1f});
        post.SeenNear({.shape = CloseShapeNumber(CloseKind::Post, SignalPost),
                       .place = ground.origin,
                       .forward = at.forward,
                       .size = (at.origin.y + height - ground.origin.y) / height,
                       .detail = 0.012f,
                       .slope = ground.slope});
        model.Beam(at.At(0, -0.3f, 0), at.At(0, height, 0), 0.09f, steel);
    }
    model.Beam(at.At(0, height - 0.1f, 0), end, 0.06f, steel);
    const bool isGreen = thing.look != 0;
    const Vec3 light = Shining(isGreen ? 0x2EFFA0 : 0xFF2A2A);
    for (const Vec3& middle : {end - Vec3(0, 0.35f, 0), at.At(0.3f, 3.1f, 0)}) {
        const Frame3 head{middle, at.forward};
        CityModel::AsThing box(model, 1.1f);
        box.SeenNear({.shape = CloseShapeNumber(CloseKind::SignalHead, isGreen),
                      .place = middle,
                      .forward = at.forward,
                      .detail = 0.012f});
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

}  // namespace cook
