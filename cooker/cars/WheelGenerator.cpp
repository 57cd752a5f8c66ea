// Cooks wheels: "wheels/fork" is the template of one. Their meshes, and those of the makers' badges, lie beside them.
#include "cooker/Generator.h"
#include "cooker/cars/Coarser.h"
#include "cooker/cars/DetailLevels.h"
#include "cooker/cars/Fittings.h"
#include "cooker/cars/MeshPacking.h"
#include "cooker/cars/Occlusion.h"
#include "cooker/cars/Pictures.h"
#include "cooker/cars/TemplateText.h"
#include "cooker/cars/Wheels.h"
#include "engine/graphics/Mesh.h"

namespace cook {
namespace {

constexpr const char* Material = "cars/materials/Wheel";
constexpr float Tolerance = 0.006f;  // metres; wheels turn, and nobody sees their small parts

void AddMesh(Job& job, const std::string& key, const CarMesh& mesh) {
    Occlusion occlusion;
    occlusion.Add(mesh), occlusion.Prepare();
    job.Add(key, "mesh", Mesh::Write(Pack(mesh, occlusion.Of(mesh), {}, Material)));
}

TemplateObject ShowWheelPart(Job& job, const std::string& name, const std::string& key,
                             const std::function<CarMesh(int)>& build) {
    boost::json::array coarser;
    for (int level = 0; level < Levels; ++level) {
        auto mesh = build(level);
        if (mesh.faces.empty()) continue;
        if (level > 0) mesh = Coarser(mesh, Tolerance);
        const auto levelKey = key + (level > 0 ? "_" + std::to_string(level) : "");
        AddMesh(job, levelKey, mesh);
        if (level > 0) coarser.emplace_back(levelKey);
    }
    TemplateObject part(name);
    part.With("MeshRenderer", {{"Shape", key}, {"CoarserShapes", coarser}, {"Materials", {Material}}});
    return part;
}

void CookWheels(Job& job) {
    const auto tyre =
        ShowWheelPart(job, "Tyre", "wheels/meshes/tyre", [](int level) { return BuildTyre(0.22f, level); });
    // The calliper's frame is upside down.
    const auto brake = ShowWheelPart(job, "Brake", "wheels/meshes/brake", BuildBrake).At(Vec3{0}, {0, 0, 180});
    for (const auto& document : job.Document<std::vector<WheelDocument>>()) {
        PhotographWheel(job, document);
        const auto key = "wheels/meshes/" + document.Name;
        TemplateObject size("RimSize"), wheel(document.Name);
        boost::json::object fields{{"ShaderMetadata", "car_shaders"},
                                   {"RimSizeBone", "RimOffset/RimSize"},
                                   {"RimOffsetBone", "RimOffset"},
                                   {"RimOffsetNegative", -0.18f},
                                   {"RimOffsetPositive", 0.35f}};
        std::vector<std::string> renderers{"Tyre", "Caliper/Brake", "RimOffset/RimSize/Rim"};
        size.Add(ShowWheelPart(job, "Rim", key, [&](int level) {
            auto parts = BuildWheel(document, level);
            if (!document.IsSpinner) parts.rim.Add(parts.spokes);
            return parts.rim;
        }));
        if (document.IsSpinner) {
            size.Add(TemplateObject("Spinner").Add(ShowWheelPart(
                job, "Spokes", key + "_spokes", [&](int level) { return BuildWheel(document, level).spokes; })));
            fields["SpinnerBone"] = "RimOffset/RimSize/Spinner";
            renderers.push_back("RimOffset/RimSize/Spinner/Spokes");
        }
        wheel.With("Wheel", fields);
        AddLevels(wheel, renderers);
        wheel.Add(tyre).Add(TemplateObject("RimOffset").Add(std::move(size)));
        wheel.Add(TemplateObject("Caliper").With("Caliper").Add(brake));
        job.Add("wheels/" + document.Name, "template", wheel.Text());
    }
    for (const char* shape : {"gull", "wave", "bolt"})
        AddMesh(job, std::string("cars/badges/") + shape, BuildBadge(shape));
}

const bool KnowsWheels = AddGenerator({"wheels", "cars/*.wheels.json", CookWheels});

}  // namespace
}  // namespace cook
