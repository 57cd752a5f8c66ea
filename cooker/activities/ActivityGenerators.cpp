// Puts into each district what is there to play: "gameplay/brinehook" holds the gate of every race, every challenge and
// the cars that somebody lends. All of it is inactive until a cruise asks for it.
#include <boost/json.hpp>
#include <set>

#include "cooker/Generator.h"
#include "cooker/Named.h"
#include "cooker/activities/DriftTrials.h"
#include "cooker/activities/Signals.h"
#include "cooker/city/Courses.h"
#include "cooker/city/Route.h"
#include "engine/glyphs/VectorPicture.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Texture.h"
#include "gamedata/authoring/DefinitionDocument.h"

namespace cook {
namespace {

namespace json = boost::json;

// One field of all definitions of a type, by id.
std::map<std::string, std::string> FieldOfAll(Job& job, const std::string& document, const char* type,
                                              const char* field) {
    // FieldOfAll(job, "races", "RaceDefinition", "RaceType") reads
    // definitions/activities/races.json and gives the type of each race by its id. A type or field
    // that is not there makes at() throw, which ends the job rather than leaving a gap.
    const std::string path = "definitions/activities/" + document + ".json";
    const auto read = DefinitionDocument::Read(path, job.Read(path), DateTime{});
    std::map<std::string, std::string> values;
    for (const auto& [id, definition] : read.Json.at(type).as_object()) values[id] = definition.at(field).as_string();
    return values;
}

// Colours goes from a name to a value. The names become part of material keys and the names of
// child objects; the districts below ask for "Orange", "Blue" and "Pink", so those must stay among
// them.
struct SignalPlan {
    std::map<std::string, std::string> Colours;
    std::string EventColour, EventIcon;
    FIELDS(SignalPlan, Colours, EventColour, EventIcon)
};

// Road is a route as FollowRoute understands it. Car ends up both in the name of the placed object
// and as its CarDefinition.
struct EventCarPlan {
    std::string Car, Road;
    float Distance = 0;  // metres along it
    FIELDS(EventCarPlan, Car, Road, Distance)
};
struct ActivitiesPlan {
    std::string Name;
    std::vector<EventCarPlan> EventCars;
    FIELDS(ActivitiesPlan, Name, EventCars)
};

// ---------------------------------------------------------------------------------------------------------------------
// Signs

constexpr const char* SignalFolder = "gameplay/signals/";

// Makes the meshes, materials and icons of all signs, then the templates that put them together.
// These refer to each other by key only, so a name given to AddMesh or AddMaterial must be the
// same one that Shown gets.
class SignalWriter {
public:
    explicit SignalWriter(Job& job) : _job(job), _plan(job.Document<SignalPlan>()) {}

    void Write() {
        AddMesh("gate", MakeRaceGate());
        AddMesh("plate", MakeGatePlate());
        AddMesh("ring", MakeRing(7.4f));
        AddMesh("start", MakeStartLine());
        // A plain material for each colour, called just like it: gates, rings and start lines use
        // these.
        for (const auto& [name, colour] : _plan.Colours) AddMaterial(name, colour);
        std::set<std::string> icons;
        for (const auto& [type, sprite] : FieldOfAll(_job, "types", "RaceTypeDefinition", "Icon")) {
            // "ui/icons/drift" becomes "drift". Without a slash, rfind gives npos, and adding 1
            // wraps to 0, so the whole name stays.
            const auto icon = sprite.substr(sprite.rfind('/') + 1);
            // Without the set, two kinds with one icon would add the same texture and materials
            // twice.
            if (icons.insert(icon).second) {  // kinds may share one
                AddIcon(icon);
                for (const auto& [name, colour] : _plan.Colours) AddMaterial(icon + "_" + name, colour, icon);
            }
            // The template is called after the id of the race type, since ActivityWriter finds the
            // base of a race by putting "gameplay/" before its RaceType.
            AddTemplate(type, {{{"type", "RacePortal"}, {"VisualiserRoots", Roots()}}},
                        InAllColours([&](const auto& name) {
                            // Gate and ring take the plain colour. The plate needs the material
                            // that has the icon as well: "drift" in "Blue" is "drift_Blue".
                            return json::array{Shown("Gate", "gate", name), Shown("Plate", "plate", icon + "_" + name),
                                               Turning(Shown("Ring", "ring", name))};
                        }));
        }
        // No components of its own: the challenge that uses the line sits on the object above it
        // and switches the colours by their paths.
        AddTemplate("start_line", {}, InAllColours([](const auto& name) {
                        json::array things{Shown("Line", "start", name)};
                        // One flare at each end of the line, the same distance to the left and to
                        // the right of its middle.
                        for (const float side : {-1.0f, 1.0f})
                            things.push_back({{"name", "Flare"},
                                              {"base", "driving/way/Flare" + name},
                                              {"position", {side * StartHalfWidth, 0, 0}}});
                        return things;
                    }));
        AddIcon(_plan.EventIcon);
        AddMaterial("event", _plan.EventColour);
        AddMaterial("event_plate", _plan.EventColour, _plan.EventIcon);
        // Lent cars have one colour, so the ring and plate hang directly under the root, without a
        // child for each colour.
        AddTemplate("event_car", {{{"type", "AprilFoolsCarEnterZone"}}},
                    {Turning(Shown("Ring", "ring", "event")), Turning(Shown("Plate", "plate", "event_plate"))});
    }

private:
    // Takes bare names and puts the folder before them, as AddMesh and AddMaterial do.
    static json::object Shown(const std::string& name, const std::string& mesh, const std::string& material) {
        return {
            {"name", name},
            {"components",
             {{{"type", "MeshRenderer"}, {"Shape", SignalFolder + mesh}, {"Materials", {SignalFolder + material}}}}}};
    }
    // Once in 20 seconds.
    static json::object Turning(json::object object) {
        // 18 degrees a second make 360 in 20 seconds. The object must already have a list of
        // components, as those from Shown do; otherwise as_array throws.
        object["components"].as_array().push_back({{"type", "Spinner"}, {"SpinRate", 18}});
        return object;
    }
    json::object Roots() const {
        json::object roots;
        // "Blue" gives {"Blue": ["Blue"]}: the path is the name of the child that InAllColours
        // makes for that colour.
        for (const auto& [name, colour] : _plan.Colours) roots[name] = json::array{name};
        return roots;
    }
    template<class Make>
    json::array InAllColours(const Make& make) const {
        // Calls make once for each colour; what it returns becomes the children of an object with
        // the colour's name.
        json::array children;
        for (const auto& [name, colour] : _plan.Colours) children.push_back({{"name", name}, {"children", make(name)}});
        return children;
    }

    void AddMesh(const std::string& name, const MeshData& mesh) {
        _job.Add(SignalFolder + name, "mesh", Mesh::Write(mesh));
    }
    // Draws an icon from its vector picture into a square texture. Only the coverage is kept, as
    // alpha; the colour is in the material, so one texture serves all colours.
    void AddIcon(const std::string& name) {
        constexpr int size = 128;
        const auto picture = VectorPicture::FromSvg(_job.Read("ui/icons/" + name + ".svg"));
        Vec2 offset;
        const auto icon = picture.DrawIcon(size, {0, size}, offset);
        const auto texture = MakeOwned<Texture>(TextureShape{.width = size, .height = size, .hasMips = true});
        for (int y = 0; y < icon.height; ++y)
            for (int x = 0; x < icon.width; ++x) {
                // The picture may be smaller than the square and lies at an offset, whose y counts
                // down from size: at offset.y = 120 its first line lands in row 8.
                const int column = x + int(offset.x), row = y + size - int(offset.y);
                // Without this, a pixel beyond the side would land in a neighbouring row, and one
                // above or below outside the texture.
                if (column < 0 || row < 0 || column >= size || row >= size) continue;
                // Four bytes a pixel, alpha last: row 2, column 5 is at (2 * 128 + 5) * 4 + 3 =
                // 1047.
                texture->Pixels()[std::size_t(row * size + column) * 4 + 3] =
                    icon.coverage[std::size_t(y * icon.width + x)];
            }
        _job.Add(SignalFolder + name + "Icon", "texture", texture->Write());
    }
    void AddMaterial(const std::string& name, const std::string& colour, const std::string& icon = "") {
        json::object material{{"shader", "gameplay/Signal"}, {"values", {{"_Colour", colour}}}};
        // Only plates have an icon. The keyword and the texture go together, and the ending "Icon"
        // must match the one in AddIcon.
        if (!icon.empty()) {
            material["keywords"] = json::array{"_PLATE"};
            material["values"].as_object()["_Icon"] = SignalFolder + icon + "Icon";
        }
        _job.Add(SignalFolder + name, "material", json::serialize(material));
    }
    void AddTemplate(const std::string& name, json::array components, json::array children) {
        // What components and children hold is moved into the root, so callers hand over
        // temporaries or lists they no longer need.
        const json::object root{
            {"name", name}, {"components", std::move(components)}, {"children", std::move(children)}};
        _job.Add("gameplay/" + name, "template", json::serialize(root));
    }

    Job& _job;
    const SignalPlan _plan;
};

// ---------------------------------------------------------------------------------------------------------------------
// Districts

template<class T>
json::value ToContent(const T& value) {
    // Goes by way of text: ToJson writes the value in the style of content, and parsing that gives
    // a json value that fits into a larger object.
    return json::parse(ToJson(value, ContentStyle::Instance()));
}

// Gathers the objects of one district in _children and writes them as one template at the end.
// Barrier meshes and the runners of sprint trials become assets of their own on the way. Write
// moves the children out, so a writer is good for one district.
class ActivityWriter {
public:
    ActivityWriter(Job& job, const GroundShape& shape) : _job(job), _shape(shape) {}

    void Write(const ActivitiesPlan& plan) {
        const auto races = FieldOfAll(_job, "races", "RaceDefinition", "RaceType");
        const auto challenges = FieldOfAll(_job, "challenges", "ChallengeDefinition", "ChallengeType");
        const auto courses = MakeCourses(_shape);
        // Named stops the job where a course has no definition. The base is the gate that
        // SignalWriter made for this race type; the entry "RacePortal" then sets fields of the
        // component of that type on it.
        for (const auto& course : courses.Races)
            Place(course.Id, course.Start,
                  "gameplay/" + Named(races, course.Id, "race in definitions/activities/races.json"))["RacePortal"] = {
                {"RaceDefinition", course.Id}, {"ActivationRange", course.PortalRange}};
        for (const auto& course : courses.Challenges)
            PlaceChallenge(course, Named(challenges, course.Id, "challenge in definitions/activities/challenges.json"));
        CloseRoads(courses);
        // Place makes everything inactive, so the intro has to be switched on again.
        Place("intro", courses.Spawn, "cameras/DistrictIntroCutscene")["active"] = true;
        for (const auto& lent : plan.EventCars) {
            const Spline road = FollowRoute(_shape.Roads(), lent.Road);
            // Evaluate wants a fraction of the road: 150 metres along one of 600 is 0.25.
            const auto [position, tangent, up] = road.Evaluate(lent.Distance / road.Length());
            // Heading counts from +z towards +x: a road along z gives 0 degrees, one along x gives
            // 90.
            const CoursePose pose{position, glm::degrees(std::atan2(tangent.x, tangent.z))};
            Place("lent_" + lent.Car, pose,
                  "gameplay/event_car")["AprilFoolsCarEnterZone"] = {{"CarDefinition", lent.Car}};
        }
        const json::object root{{"name", plan.Name}, {"children", std::move(_children)}};
        _job.Add(_job.Key(), "template", json::serialize(root));
    }

private:
    static constexpr const char* Settings = "gameplay/ChallengeSettings";
    static constexpr float ZoneWidth = 16, BetweenFlares = 12;

    // Standing upright on the slope of its road.
    json::object& Place(const std::string& name, const CoursePose& pose, const std::string& base) {
        constexpr float reach = 5;
        const Vec3 ahead = pose.ToPose().rotation * Forward * reach;
        // The ground 5 metres ahead for a side of 1, and as far behind for -1.
        const auto height = [&](float side) { return _shape.Height(OnGround(pose.Position + ahead * side)); };
        // Ground that rises ahead gives a negative pitch: 1 metre over the 10 between both points
        // is about -5.7 degrees.
        const float pitch = -glm::degrees(std::atan2(height(1) - height(-1), 2 * reach));
        json::object object{{"name", name},
                            {"active", false},
                            {"position", ToContent(pose.Position)},
                            {"rotation", {pitch, pose.Heading, 0}}};
        // Without a base, the caller fills in components and children itself, as PlaceChallenge
        // does.
        if (!base.empty()) object["base"] = base;
        _children.push_back(std::move(object));
        // The reference lasts only until something else is added to _children, which may move its
        // elements. Finish with it before the next Place.
        return _children.back().as_object();
    }

    // Makes a drift zone or a sprint trial for their two types, and a drift trial for any other.
    void PlaceChallenge(const Course& course, const std::string& type) {
        if (type == "type_driftzone") {
            // Its flares have places of their own.
            _children.push_back({{"name", course.Id},
                                 {"active", false},
                                 {"components",
                                  {{{"type", "DriftZoneArea"},
                                    {"FlareDecoratorSettings", "driving/way/Flares"},
                                    {"DistanceBetweenFlares", BetweenFlares},
                                    {"MaxWidth", ZoneWidth},
                                    {"Splines", ToContent(std::vector{course.ToSpline()})}},
                                   {{"type", "DriftZoneGameplayProcess"},
                                    {"ChallengeDefinition", course.Id},
                                    {"CommonChallengeSettings", Settings},
                                    {"Area", "./"}}}}});
            // A zone has no start line and no pose: its object gets neither position nor rotation,
            // and the whole course goes in as a spline.
            return;
        }
        const bool isSprint = type == "type_sprinttrial";
        // The paths lead to the child "Start", added at the end of this method, and to the
        // children of "gameplay/start_line", which are called after the colours. Renaming one side
        // alone would break the link.
        json::object process{{"type", isSprint ? "SprintTrialGameplayProcess" : "DriftTrialGameplayProcess"},
                             {"ChallengeDefinition", course.Id},
                             {"StartLocation", "./"},
                             {"ActivationRange", course.PortalRange},
                             {"StartVisualiserRoots", json::array{"./Start"}},
                             {"VisualiserRoots",
                              {{"Orange", json::array{"./Start/Orange"}},
                               {"Blue", json::array{"./Start/Blue"}},
                               {"Pink", json::array{"./Start/Pink"}}}}};
        if (isSprint) {
            // RunnerOf gives the key both for writing the runner and for naming it here, so the
            // two cannot differ.
            AddRunner(course);
            process["AttemptRunnerTemplate"] = "asset:" + RunnerOf(course);
        } else {
            // A drift trial has no runner; it takes the shared settings and a fixed time instead.
            process["Settings"] = Settings;
            process["Time"] = DriftTrialSeconds;
        }
        auto& object = Place(course.Id, course.Start, "");
        object["components"] = json::array{std::move(process)};
        // The line hangs below the placed object, so it takes on its position, heading and slope.
        object["children"] = json::array{{{"name", "Start"}, {"base", "gameplay/start_line"}}};
    }

    // Lessons close some. Barriers of one width share a mesh.
    void CloseRoads(const DistrictCourses& courses) {
        constexpr float height = 3, depth = 0.6f;
        // A district without barriers gets no "Barriers" object at all.
        if (courses.Barriers.empty()) return;
        json::array sets;
        std::set<float> widths;
        for (const auto& [id, barriers] : courses.Barriers) {
            json::array closed;
            for (const auto& barrier : barriers) {
                const std::string mesh = _job.Key() + "/barrier_" + std::to_string(int(barrier.Width));
                if (widths.insert(barrier.Width).second)
                    _job.Add(mesh, "mesh", Mesh::Write(MakeBarrier(barrier.Width)));
                // The box reaches from the ground up to 3 metres, which is why its centre is at
                // half the height, 1.5.
                closed.push_back(
                    {{"name", "Barrier"},
                     {"layer", "Wall"},
                     {"position", ToContent(barrier.Place.Position)},
                     {"rotation", {0, barrier.Place.Heading, 0}},
                     {"components",
                      {{{"type", "MeshRenderer"}, {"Shape", mesh}, {"Materials", {"gameplay/signals/Orange"}}},
                       {{"type", "BoxCollider"},
                        {"Centre", {0, height / 2, 0}},
                        {"Size", {barrier.Width, height, depth}}}}}});
            }
            // The id becomes the name of the set, by which the component below finds it.
            sets.push_back({{"name", id}, {"children", std::move(closed)}});
        }
        // Each list names one set by path, so the ids in courses.Barriers must be "common",
        // "driving", "nitro" and "sprint". A set with another id would be placed but belong to no
        // list.
        _children.push_back({{"name", "Barriers"},
                             {"components",
                              {{{"type", "TutorialBarriers"},
                                {"CommonBarriers", json::array{"./common"}},
                                {"DrivingTutorialBarriers", json::array{"./driving"}},
                                {"NitroTutorialBarriers", json::array{"./nitro"}},
                                {"SprintTutorialBarriers", json::array{"./sprint"}}}}},
                             {"children", std::move(sets)}});
    }

    // Below the key of the district, so courses of different districts do not collide:
    // "gameplay/brinehook/" and the id.
    std::string RunnerOf(const Course& course) const { return _job.Key() + "/" + course.Id; }
    void AddRunner(const Course& course) {
        // Only the course differs from one runner to the next; the rest comes from the base.
        const json::object runner{{"name", course.Id},
                                  {"base", "gameplay/SprintTrialRun"},
                                  {"SprintTrialAttemptRunner", {{"Course", ToContent(course)}}}};
        _job.Add(RunnerOf(course), "template", json::serialize(runner));
    }

    Job& _job;
    // Only a reference: the shape must outlive the writer, as it does in CookActivities.
    const GroundShape& _shape;
    json::array _children;
};

void CookActivities(Job& job) {
    // "gameplay/brinehook" takes its roads from "world/brinehook.district.json", so both documents
    // must share the last part of their names.
    const auto plan =
        job.Document<DistrictPlan>("world/" + job.Key().substr(job.Key().rfind('/') + 1) + ".district.json");
    const RoadMap roads(plan);
    const GroundShape shape(roads);
    ActivityWriter(job, shape).Write(job.Document<ActivitiesPlan>());
}

// The two generators meet only in keys written as text: the districts name gates, start lines and
// materials but do not read them here.
const bool KnowsSignals =
    AddGenerator({"signals", "gameplay/*.signals.json", [](Job& job) { SignalWriter(job).Write(); }, true});
const bool KnowsActivities = AddGenerator({"activities", "gameplay/*.activities.json", CookActivities, true});

}  // namespace
}  // namespace cook
