#include "cooker/city/Stall.h"

#include "cooker/city/CloseShapes.h"
#include "cooker/city/near/Stalls.h"

namespace cook {

using Look = CityModel::Look;

void AddStall(CityModel& model, const Frame3& at, std::uint32_t chance) {
    const std::uint32_t cloth = NeonHex[chance / 8 % 4 * 2];
    const auto goods = [&](int k) { return NeonHex[(chance + std::uint32_t(k)) % 8]; };
    const Look wood = CityModel::Of(Detail::Slats, Vec3(0.7f)), post = CityModel::Painted(0x5A4A50);
    CityModel::AsThing thing(model, 0.22f);  // without its posts the cloth hangs in the air
    thing.SeenNear({.shape = CloseShapeNumber(CloseKind::Stall, 0),
                    .place = at.origin,
                    .forward = at.forward,
                    .detail = 0.018f,
                    .paints = {cloth, goods(0), goods(1), goods(2)}});
    const auto addCloth = [&] {
        for (int stripe = 0; stripe < 3; ++stripe) {
            const float x = -2.2f + 1.46f * float(stripe);
            const Look look = CityModel::Painted(stripe % 2 ? CreamCloth : cloth, 1.1f);
            for (const float side : {-1.0f, 1.0f})
                model.QuadBothSides(at.At(x, 2.35f, side * 1.6f), at.At(x + 1.46f, 2.35f, side * 1.6f),
                                    at.At(x + 1.46f, 3.05f, 0), at.At(x, 3.05f, 0), look);
        }
    };
    model.Box(at, {-1.9f, 0, 0.2f}, {1.9f, 0.95f, 1.2f}, wood);
    for (int k = 0; k < 3; ++k) {
        const float x = -1.75f + 1.2f * float(k);
        model.Box(at, {x, 0.95f, 0.3f}, {x + 1.1f, 1.15f, 1.1f}, CityModel::Painted(goods(k), 0.8f));
    }
    for (const float x : {-1.95f, 1.95f})
        for (const float z : {-1.3f, 1.3f})
            model.Cable(at.At(x, 0, z), at.At(x, 2.4f, z), 0.05f, post, at.Way(0.7f, 0, 0.7f));
    addCloth();
    thing.StandIn();
    model.Box(at, {-1.9f, 0, 0.2f}, {1.9f, 1.1f, 1.2f}, wood);
    addCloth();

    const Vec3 light = Linear(0xFFB45E);
    model.Halo(at.At(0, 2.2f, 0.6f), 1.1f, light * 0.9f, WorldLook::Lamp);
    model.Light(at.At(0, 0, 1.8f), light * 0.9f, 7);
}

}  // namespace cook
