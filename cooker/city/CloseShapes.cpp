#include "cooker/city/CloseShapes.h"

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
    for (std::uint32_t i = 0; i < CloseCounts[std::size_t(CloseKind::Car)]; ++i)
        shapes.push_back(MakeCloseShape(
            [&](CityModel& model) { model.Box({}, {-0.9f, 0, -2}, {0.9f, 1.5f, 2}, CityModel::Given(1)); }));
    return shapes;
}

}  // namespace cook
