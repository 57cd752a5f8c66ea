// Turns the plans in content/world into what the game loads: "world/brinehook" is the whole district.
#include "cooker/Named.h"
#include "cooker/city/CitySounds.h"
#include "cooker/city/Clock.h"
#include "cooker/city/CloseShapes.h"
#include "cooker/city/Courses.h"
#include "cooker/city/District.h"
#include "cooker/city/DistrictCollision.h"
#include "cooker/city/MapPicture.h"
#include "cooker/city/PlaceWriter.h"
#include "cooker/city/Props.h"
#include "cooker/city/Sights.h"
#include "cooker/city/Surroundings.h"
#include "engine/graphics/Mesh.h"
#include "engine/physics/CollisionMesh.h"
#include "world/CourseBook.h"

namespace cook {
namespace {

void AddCollider(PlaceWriter& writer, Job& job, const std::string& name, const CollisionPart& part, const char* layer) {
    job.Add(writer.KeyOf(name), "collision", CollisionMesh::Write(part.vertices, part.indices));
    auto& object = writer.AddObject(name, {{{"type", "MeshCollider"}, {"Mesh", writer.KeyOf(name)}}});
    object["layer"] = layer;
}

using boost::json::array;
using boost::json::object;

// Each kind is a template of its own, clad in the district's pictures.
class PropWriter {
public:
    PropWriter(PlaceWriter& writer, Job& job, const std::string& name, const PropPlan& plan)
        : _writer(writer), _job(job), _key(writer.KeyOf(name)), _plan(plan) {
        object prop{{"name", name}, {"layer", "Destructible"}};
        plan.Pieces.empty() ? WriteOne(prop) : WriteSeveral(prop);
        job.Add(_key, "template", boost::json::serialize(prop));
    }

private:
    void WriteOne(object& prop) {
        prop["components"] = {Shown(MakeProp(_plan.Shape, _plan.Size)), Touched(_plan.Size, true), Body(true)};
        AddBreaking(prop, {{"type", "SinglePartDestructible"}});
    }
    // The whole, and the pieces that take its place when it is hit.
    void WriteSeveral(object& prop) {
        array pieces;
        for (const auto& piece : _plan.Pieces) {
            pieces.push_back(object{
                {"name", "Piece" + std::to_string(pieces.size())},
                {"layer", "Destructible"},
                {"position", ToJsonList(piece.Place)},
                {"rotation", {0, piece.Heading, 0}},
                {"components", {Shown(MakeProp(piece.Shape, piece.Size)), Touched(piece.Size, false), Body(false)}}});
        }
        prop["children"] = {{{"name", "Whole"}, {"components", {Shown(MakeProp(_plan.Pieces))}}},
                            {{"name", "Pieces"}, {"active", false}, {"children", pieces}}};
        prop["components"] = array{Touched(_plan.Size, true)};
        AddBreaking(
            prop,
            {{"type", "MultiPartDestructible"}, {"UndestroyedObjects", {"Whole"}}, {"DestroyedObjects", {"Pieces"}}});
    }

    object Shown(const MeshData& mesh) {
        const std::string key = _key + "_mesh" + std::to_string(_meshes++);
        _job.Add(key, "mesh", Mesh::Write(mesh));
        return {{"type", "MeshRenderer"}, {"Shape", key}, {"Materials", {_writer.KeyOf("walls")}}, {"Reach", 160}};
    }
    static object Touched(Vec3 size, bool isTrigger) {
        return {{"type", "BoxCollider"},
                {"IsTrigger", isTrigger},
                {"Centre", {0, size.y / 2, 0}},
                {"Size", ToJsonList(size)}};
    }
    object Body(bool isStill) const { return {{"type", "RigidBody"}, {"Mass", _plan.Mass}, {"IsKinematic", isStill}}; }
    void AddBreaking(object& prop, object destructible) const {
        destructible["DestroyForceSettings"] = "world/forces/" + _plan.Force;
        destructible["DestroySound"] = "./";
        auto& components = prop["components"].as_array();
        components.push_back({{"type", "AudioSource"},
                              {"Volume", 1.2},
                              {"SpatialBlend", 1},
                              {"Mixer", "sounds/game"},
                              {"Group", "City"}});
        components.push_back({{"type", "AudioSourceRandomizer"},
                              {"Sounds", {{{"AudioClip", "sounds/" + _plan.Sound}}}},
                              {"PitchRandomization", 0.1},
                              {"Target", "./"}});
        components.push_back(std::move(destructible));
    }

    PlaceWriter& _writer;
    Job& _job;
    std::string _key;
    const PropPlan& _plan;
    int _meshes = 0;
};

void AddProps(PlaceWriter& writer, Job& job, const GroundShape& shape) {
    const auto props = job.Document<PropsDocument>("world/props.props.json");
    for (const auto& [name, plan] : props.Props) PropWriter(writer, job, name, plan);
    int number = 0;
    for (const auto& [name, position, heading] : PlaceProps(shape, props)) {
        auto& object = writer.AddObject("Prop" + std::to_string(number++), {});
        object.erase("components");
        object["base"] = writer.KeyOf(name);
        object["position"] = ToJsonList(position);
        object["rotation"] = ToJsonList({0, heading, 0});
    }
}

void AddClocks(PlaceWriter& writer, Job& job, const GroundShape& shape) {
    for (const auto& thing : PlaceRoadside(shape))
        if (thing.kind == ThingKind::Clock) AddClockDigits(writer, job, shape, thing);
}

void AddSounds(PlaceWriter& writer, const GroundShape& shape) {
    for (const auto& [kind, place] : PlaceCitySounds(shape)) {
        auto& object = writer.AddObject(kind, {});
        object.erase("components");
        object["base"] = "sounds/city/" + kind;
        object["position"] = ToJsonList(place);
    }
    for (const auto& [snapshot, centre, size] : PlaceEchoes(shape)) writer.AddEcho(snapshot, centre, size);
}

// Two beams sweep round from the top of a lighthouse.
void AddBeams(PlaceWriter& writer, Job& job, const DistrictPlan& plan) {
    for (const auto& landmark : plan.Landmarks) {
        if (landmark.Kind != LandmarkKind::Lighthouse) continue;
        CityModel model({-1, -1}, {1, 1}, 2);
        for (const float side : {-1.0f, 1.0f})
            for (float out = 5, radius; out < 420; out += radius * 0.7f) {
                radius = 2.5f + out * 0.06f;
                model.Halo({0, 0, side * out}, radius, Vec3(0.13f, 0.107f, 0.072f) * std::exp(-out / 110));
            }
        job.Add(writer.KeyOf("Beams"), "mesh", Mesh::Write(model.chunks.front().parts[std::size_t(Part::Halos)]));
        auto& beams = writer.AddObject(
            "Beams",
            {{{"type", "MeshRenderer"}, {"Shape", writer.KeyOf("Beams")}, {"Materials", {writer.KeyOf("halos")}}},
             {{"type", "Spinner"}, {"SpinRate", 22}}});
        beams["position"] =
            ToJsonList({landmark.Centre.x, plan.WaterHeight + landmark.Height - 4.6f, landmark.Centre.y});
    }
}

void CookDistrict(Job& job) {
    const auto plan = job.Document<DistrictPlan>();
    const District district(plan);
    PlaceWriter writer(job);
    writer.AddSky(plan.Light);
    const auto fronts = PaintCityLayers(plan.Town);
    writer.AddArray("fronts", fronts);
    writer.AddArray("roads", PaintRoadLayers(plan.Town.Walls));
    writer.AddLightMap(district.LightMap(), District::LightMapSize);
    const Canvas map = PaintMap(district);
    writer.AddPicture("map", map);
    writer.AddMask("roads_map", PaintMapRoads(district));
    writer.AddMask("shore_map", PaintMapShore(map));
    writer.AddCloseShapes();
    writer.AddModel(district.Model());
    writer.AddSights(
        *FindSights(district.Model(), district.Shape().Roads().Low(), district.Shape().Roads().High(), [&](Vec2 place) {
            const auto& shape = district.Shape();
            return shape.Wall(place) < 0 ? std::optional(shape.Height(place)) : std::nullopt;
        }));
    const auto collision = MakeDistrictCollision(district.Shape(), MakeGroundPlan(district.Shape(), {}));
    AddCollider(writer, job, "Drivable", collision.drivable, "Drivable");
    AddCollider(writer, job, "Wall", collision.wall, "Wall");
    AddCollider(writer, job, "Things", collision.things, "Wall");
    for (const auto& point : plan.Probes) {
        const Vec3 eye = Named(plan.Points, point, "point") + Up * 6.0f;
        writer.AddProbe("Probe_" + point, eye, SeeAround(district, fronts, eye));
    }
    AddBeams(writer, job, plan);
    AddProps(writer, job, district.Shape());
    AddClocks(writer, job, district.Shape());
    AddSounds(writer, district.Shape());
    job.Add(writer.KeyOf("courses"), "courses", CourseBook::Write(MakeCourses(district.Shape())));
    writer.Finish(plan.Light, 2048, 1);
}

// Districts read them, and share what stands in their streets for good.
void CookStreets(Job& job) {
    job.Document<PropsDocument>();
    for (std::size_t number = 0; const auto& shape : MakeCloseShapes())
        job.Add(CloseShapeKey(number++), "mesh", Mesh::Write(shape));
}

const bool KnowsProps = AddGenerator({"props", "world/*.props.json", CookStreets});
const bool KnowsDistricts = AddGenerator({"districts", "world/*.district.json", CookDistrict, true});

}  // namespace
}  // namespace cook
