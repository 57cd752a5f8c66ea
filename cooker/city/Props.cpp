#include "cooker/city/Props.h"

#include <set>

#include "cooker/city/Roadside.h"

namespace cook {

namespace {

void AddPiece(CityModel& model, const Frame3& frame, PropShape shape, Vec3 size) {
    const Vec3 half = size * 0.5f;
    const float height = size.y;
    switch (shape) {
        case PropShape::Crate:
            model.Box(frame, {-half.x, 0, -half.z}, {half.x, height, half.z}, CityModel::Of(Detail::Slats, Vec3(1.5f)),
                      true);
            break;
        case PropShape::Bollard:
            model.Drum(frame, 0, height * 0.9f, half.x, half.x * 0.8f, 8, CityModel::Painted(0xE8622E, 1.3f));
            model.Drum(frame, height * 0.62f, height * 0.78f, half.x * 0.9f, half.x * 0.87f, 8,
                       CityModel::Painted(0xF4F0E8, 1.6f), false);
            break;
        case PropShape::Table:
            model.Drum(frame, height - 0.05f, height, half.x, half.x, 12, CityModel::Painted(0xD8CBB8, 1.4f));
            model.Drum(frame, 0.04f, height - 0.05f, 0.04f, 0.04f, 6, CityModel::Painted(0x3A3640), false);
            model.Drum(frame, 0, 0.04f, 0.26f, 0.24f, 8, CityModel::Painted(0x3A3640));
            model.Drum(frame, height, height + 0.09f, 0.05f, 0.03f, 6, CityModel::Lit(Shining(0xFFC070) * 1.4f));
            break;
        case PropShape::Sign: {
            model.Drum(frame, 0, height, 0.04f, 0.04f, 6, CityModel::Painted(0x8A8690));
            constexpr int Sides = 12;
            const auto rim = [&](int side, float radius, float out) {
                const float angle = float(side) * 6.2831853f / Sides;
                return frame.At(std::cos(angle) * radius, height - half.x + std::sin(angle) * radius, out);
            };
            for (int side = 0; side < Sides; ++side)
                for (const float face : {-1.0f, 1.0f}) {
                    const auto ring = [&](float inner, float outer, float out, const CityModel::Look& look) {
                        model.QuadBothSides(rim(side, inner, out), rim(side, outer, out), rim(side + 1, outer, out),
                                            rim(side + 1, inner, out), look);
                    };
                    ring(half.x * 0.72f, half.x, face * 0.05f, CityModel::Painted(0xC8322E, 1.5f));
                    ring(0, half.x * 0.72f, face * 0.05f, CityModel::Painted(0xF4F0E8, 1.6f));
                }
            AddLimit(model, frame, half.x, height - half.x, CityModel::Painted(0x1A1820));
            break;
        }
        case PropShape::Bin:
            model.Drum(frame, 0, height * 0.92f, half.x * 0.88f, half.x, 10,
                       {CityLayer::Details, Vec3(0.5f, 0.9f, 0.85f), CityModel::Of(Detail::RollerDoor).uvLow,
                        CityModel::Of(Detail::RollerDoor).uvHigh},
                       false);
            model.Drum(frame, height * 0.92f, height, half.x * 1.04f, half.x * 0.7f, 10,
                       CityModel::Painted(0x2A3E44, 1.3f));
            break;
        case PropShape::Cone:
            model.Box(frame, {-half.x, 0, -half.z}, {half.x, 0.04f, half.z}, CityModel::Painted(0xE8522E, 1.4f));
            model.Drum(frame, 0.04f, height, half.x * 0.72f, 0.03f, 8, CityModel::Painted(0xF0622E, 1.5f));
            model.Drum(frame, height * 0.42f, height * 0.62f, half.x * 0.47f, half.x * 0.34f, 8,
                       CityModel::Painted(0xF4F0E8, 1.8f), false);
            break;
        case PropShape::Stool:
            model.Drum(frame, height - 0.07f, height, half.x, half.x * 0.94f, 8, CityModel::Painted(0x2E8C88, 1.3f));
            model.Drum(frame, 0, height - 0.07f, half.x * 0.7f, half.x * 0.5f, 5, CityModel::Painted(0x3A3640), false);
            break;
        case PropShape::Parasol: {
            model.Drum(frame, 0, height, 0.035f, 0.03f, 5, CityModel::Painted(0xC8C0B8), false);
            constexpr int Sides = 8;
            for (int side = 0; side < Sides; ++side) {
                const auto rim = [&](int at) {
                    const float angle = float(at) * 6.2831853f / Sides;
                    return frame.At(std::cos(angle) * half.x, height - 0.42f, std::sin(angle) * half.z);
                };
                const auto cloth = CityModel::Painted(side % 2 ? 0xF4EADC : 0xD8402E, 1.3f);
                model.Triangle(rim(side), rim(side + 1), frame.At(0, height, 0), cloth);
                model.Triangle(rim(side + 1), rim(side), frame.At(0, height, 0), cloth);
            }
            break;
        }
    }
}

MeshData Light(CityModel& model) {
    MeshData mesh = std::move(model.chunks.front().parts[std::size_t(Part::Walls)]);
    for (auto& vertex : mesh.vertices) {
        if (vertex.colour[3] == 0) continue;
        // A lamp above, the sky around.
        const float up = float(vertex.normal[1]) / 127, side = float(vertex.normal[0]) / 127;
        const Vec3 light =
            Vec3(0.34f, 0.27f, 0.3f) + Vec3(0.5f, 0.36f, 0.2f) * std::max(up, 0.0f) + Vec3(0.1f, 0.06f, 0.1f) * side;
        for (int k = 0; k < 3; ++k)
            vertex.colour[k] = WorldLook::PackLight(WorldLook::UnpackLight(vertex.colour[k]) * light[k]);
    }
    mesh.UpdateBounds();
    mesh.pieces.front().bounds = mesh.bounds;
    return mesh;
}

}  // namespace

MeshData MakeProp(PropShape shape, Vec3 size) { return MakeProp(std::vector{PropPiece{.Shape = shape, .Size = size}}); }

MeshData MakeProp(const std::vector<PropPiece>& pieces) {
    CityModel model({-1, -1}, {1, 1}, 2);
    const auto addAll = [&](const auto& addOne) {
        for (const auto& [shape, size, place, heading] : pieces) {
            const float angle = glm::radians(heading);
            addOne(model, Frame3{place, {std::sin(angle), std::cos(angle)}}, shape, size);
        }
    };
    {
        CityModel::AsThing thing(model, 0.014f);
        addAll(AddCloseProp);
        thing.StandIn();
        addAll(AddPiece);
    }
    return Light(model);
}

void PropsDocument::AfterRead() const {
    std::set<std::string> placed;
    for (const auto& [kind, wishes] : Along)
        for (const auto& wish : wishes) {
            if (!Props.contains(wish.Prop)) throw std::runtime_error("there is no prop \"" + wish.Prop + "\"");
            placed.insert(wish.Prop);
        }
    for (const auto& [name, prop] : Props)
        if (!placed.contains(name)) throw std::runtime_error("along no road stands \"" + name + "\"");
}

std::vector<PropPlace> PlaceProps(const GroundShape& shape, const PropsDocument& props) {
    const auto things = PlaceRoadside(shape);
    std::vector<PropPlace> places;
    Dice dice(611);
    const auto placeOne = [&](const auto& road, float start, const PropWish& wish) {
        const float along = start + dice.Between(0, std::min(100.0f, road.length - start));
        // The quay's sea side has no room for goods.
        const bool isRight = road.plan->Kind == RoadKind::Quay ? wish.Beyond < 0 : dice.Falls(0.5f);
        const Vec2 place = road.Beside(along, (road.HalfWidth() + wish.Beyond) * (isRight ? 1.0f : -1.0f));
        const bool isRoadByItself = std::abs(shape.Kerb(place) - wish.Beyond) <= 0.2f;
        const bool isTaken = std::ranges::any_of(things, [&](const RoadsideThing& thing) {
            return glm::distance(thing.place, place) < std::max(thing.half.x, thing.half.y) + 0.7f;
        });
        if (!isRoadByItself || isTaken) return;
        const float lift = wish.Beyond > 0 ? shape.PavementStep(place) : 0;
        const Vec2 way = road.At(along).direction;
        const float turn = props.Props.at(wish.Prop).FacesRoad ? 0 : dice.Between(0, 90);
        places.push_back(
            {wish.Prop, {place.x, shape.Height(place) + lift, place.y}, glm::degrees(std::atan2(way.x, way.y)) + turn});
    };
    for (const auto& road : shape.Roads().Roads()) {
        const auto wishes = props.Along.find(road.plan->Kind);
        if (wishes == props.Along.end()) continue;
        for (float start = 0; start + 60 < road.length; start += 100)
            for (const auto& wish : wishes->second)
                for (int i = 0; i < wish.Count; ++i) placeOne(road, start, wish);
    }
    return places;
}

}  // namespace cook
