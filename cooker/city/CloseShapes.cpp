#include "cooker/city/CloseShapes.h"

#include "cooker/city/near/People.h"

namespace cook {

MeshData MakeCloseShape(const std::function<void(CityModel&)>& add) {
    CityModel model({-1, -1}, {1, 1}, 2);
    add(model);
    MeshData mesh = std::move(model.chunks.front().parts[std::size_t(Part::Walls)]);
    mesh.pieces.clear();
    mesh.UpdateBounds();
    return mesh;
}

std::vector<MeshData> MakeCloseShapes() {
    std::vector<MeshData> shapes;
    const auto addAll = [&](CloseKind kind, const std::function<void(CityModel&, std::uint32_t which)>& add) {
        for (std::uint32_t which = 0; which < CloseCounts[std::size_t(kind)]; ++which)
            shapes.push_back(MakeCloseShape([&](CityModel& model) { add(model, which); }));
    };
    addAll(CloseKind::Car, [](CityModel& model, std::uint32_t) {
        model.Box({}, {-0.9f, 0, -2}, {0.9f, 1.5f, 2}, CityModel::Given(1));
    });
    for (const auto& [kind, doing] : {std::pair{CloseKind::Talker, Doing::Talks},
                                      {CloseKind::Passerby, Doing::Waits},
                                      {CloseKind::UmbrellaHolder, Doing::HoldsUmbrella}})
        addAll(kind, [&](CityModel& model, std::uint32_t which) { AddPerson(model, doing, which); });
    return shapes;
}

}  // namespace cook
