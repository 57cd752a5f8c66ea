#include "cooker/city/CloseShapes.h"

#include "cooker/city/near/Cars.h"
#include "cooker/city/near/Greenery.h"
#include "cooker/city/near/People.h"
#include "cooker/city/near/Posts.h"
#include "cooker/city/near/Stalls.h"

namespace cook {

MeshData MakeCloseShape(const std::function<void(CityModel&)>& add) {
    CityModel model({-1, -1}, {1, 1}, 2);
    add(model);
    auto& parts = model.chunks.front().parts;
    MeshData mesh = std::move(parts[std::size_t(Part::Walls)]);
    mesh.pieces.clear();
    const MeshData& shade = parts[std::size_t(Part::Ground)];
    if (!shade.indices.empty()) {
        const auto whole = std::uint32_t(mesh.indices.size()), first = std::uint32_t(mesh.vertices.size());
        mesh.subMeshes = {{"", 0, whole}, {"", whole, std::uint32_t(shade.indices.size())}};
        mesh.vertices.insert(mesh.vertices.end(), shade.vertices.begin(), shade.vertices.end());
        for (const auto index : shade.indices) mesh.indices.push_back(first + index);
    }
    mesh.UpdateBounds();
    return mesh;
}

void AddSoftShade(CityModel& model, Vec2 half, float soft, float strength) {
    const CityModel::AsProps onGround(model, Part::Ground);
    constexpr int Sides = 24;
    std::vector<CityModel::Corner> corners;
    // A flat ring seen from above: its edge first.
    struct Row {
        float inner, outer, share;  // of the size itself, and of what is soft around it
    };
    for (const auto& [inner, outer, share] :
         {Row{1, 1, 0}, {1, 0.6f, 0.2f}, {1, 0.2f, 0.58f}, {0.86f, 0, 0.88f}, {0.6f, 0, 1}})
        for (int side = 0; side < Sides; ++side) {
            const float angle = float(side) * 6.2831853f / Sides;
            const Vec2 way(std::cos(angle), std::sin(angle));
            // Round corners, straight sides.
            const Vec2 place =
                glm::sign(way) * glm::pow(glm::abs(way), Vec2(0.55f)) * half * inner + way * (soft * outer);
            corners.push_back({{place.x, 0, place.y}, Vec3(share * strength)});
        }
    for (int side = 0; side < Sides; ++side) corners.push_back({Vec3(0), Vec3(strength)});
    model.Sheet(corners, Sides, true, CityModel::Lit(Vec3(1)));
}

std::vector<MeshData> MakeCloseShapes() {
    std::vector<MeshData> shapes;
    const auto addAll = [&](CloseKind kind, const std::function<void(CityModel&, std::uint32_t which)>& add) {
        for (std::uint32_t which = 0; which < CloseCounts[std::size_t(kind)]; ++which)
            shapes.push_back(MakeCloseShape([&](CityModel& model) { add(model, which); }));
    };
    addAll(CloseKind::Car, [](CityModel& model, std::uint32_t which) {
        const auto& outline = ParkedCars[which];
        AddCar(model, outline);
        AddSoftShade(model, {outline.width * 1.08f, outline.front * 1.06f}, 0.28f, 1);
    });
    for (const auto& [kind, doing] : {std::pair{CloseKind::Talker, Doing::Talks},
                                      {CloseKind::Passerby, Doing::Waits},
                                      {CloseKind::UmbrellaHolder, Doing::HoldsUmbrella}})
        addAll(kind, [&](CityModel& model, std::uint32_t which) {
            AddPerson(model, doing, which);
            AddSoftShade(model, {0.15f, 0.1f}, 0.2f, 0.62f);
        });
    addAll(CloseKind::Post, [](CityModel& model, std::uint32_t which) {
        AddPost(model, PostHeights[which]);
        AddSoftShade(model, {0.1f, 0.1f}, 0.16f, 0.6f);
    });
    addAll(CloseKind::SignalHead, [](CityModel& model, std::uint32_t which) { AddSignalHead(model, which == 1); });
    addAll(CloseKind::Tree, AddCloseTree);
    addAll(CloseKind::Palm, AddClosePalm);
    addAll(CloseKind::Planter, [](CityModel& model, std::uint32_t) { AddClosePlanter(model); });
    addAll(CloseKind::Stall, [](CityModel& model, std::uint32_t) { AddCloseStall(model); });
    return shapes;
}

}  // namespace cook
