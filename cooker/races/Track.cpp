/*
 * Drives cars through one race in the physics world and returns what they score, how long they
 * take and a recording. RaceToDrive gathers the inputs: plan, district, courses, ground and
 * definitions. Track's constructor starts the app, puts in the ground and instantiates the race;
 * its destructor stops the app again. Run and PlayBack each spawn a car, pump frames until the
 * runner has finished, then clear the car away for the next drive. RunWith repeats Run until the
 * result is close to a wanted strength.
 */
#include "cooker/races/Track.h"

#include <filesystem>

#include "SetUp.h"
#include "cars/drivers/Chassis.h"
#include "cars/input/InputGenerators.h"
#include "engine/assets/FolderSource.h"
#include "engine/assets/Template.h"
#include "engine/data/Hash.h"
#include "engine/frame/App.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "gamedata/authoring/GameDatabaseReader.h"
#include "model/RaceScore.h"
#include "races/DriftRaces.h"
#include "races/RaceWay.h"

namespace cook {

// A race has a document of its own. A trial has none, so the districts are searched for a
// challenge with that id, and the plan becomes a sprint there with the default laps and duration.
static RacePlan PlanOf(Job& job, const std::string& activity) {
    if (!job.Files(job.Path()).empty()) return job.Document<RacePlan>();
    for (const auto& file : job.Files("world/*.district.json")) {
        const auto district = job.Document<DistrictPlan>(file);
        // Two stems take off both endings: "world/docks.district.json" gives "docks".
        if (std::ranges::find(district.Challenges, activity, &ActivityPlan::Id) != district.Challenges.end())
            return {"Sprint", std::filesystem::path(file).stem().stem()};
    }
    throw std::runtime_error("nobody drives " + activity);
}

// Races are searched before challenges, so a race wins where both have the id. The result refers
// into the given courses, which must outlive it.
static const Course& FindCourse(const DistrictCourses& courses, const std::string& activity) {
    const auto race = std::ranges::find(courses.Races, activity, &Course::Id);
    return race != courses.Races.end() ? *race : *std::ranges::find(courses.Challenges, activity, &Course::Id);
}

// Members are initialised in the order of their declaration, and each of the later ones needs
// earlier ones: the plan names the district, the district gives courses and ground, and course
// refers into courses.
RaceToDrive::RaceToDrive(const std::string& contentFolder, const std::string& raceOrTrial)
    : job(contentFolder, "races/" + raceOrTrial + ".race.json"),
      plan(PlanOf(job, raceOrTrial)),
      district(job.Document<DistrictPlan>("world/" + plan.District + ".district.json")),
      courses(MakeCourses(district)),
      course(FindCourse(courses, raceOrTrial)),
      ground(MakeDistrictCollision(district)),
      definitions(GameDatabaseReader::Pack(GameDatabaseReader::DocumentsIn(contentFolder + "/definitions"))) {}

// Joins what a drive depends on into one text and hashes it: sources, race, collision meshes and
// the files that match the patterns. Whatever else comes to influence a drive has to be added
// here, or the hash stays the same when it changes.
std::string RaceToDrive::Hash() {
    std::string all = SourcesOf("cooker/races/Track.cpp") + boost::json::serialize(RaceTemplate(plan, course));
    for (const auto* part : {&ground.drivable, &ground.wall, &ground.things})
        all += CollisionMesh::Write(part->vertices, part->indices);
    for (const char* pattern : {"races/*.drivers.json", "definitions/cars/*.json", "definitions/items/upgrades.json",
                                "definitions/progression/tricks.json", "driving/Chassis.template.json"})
        for (const auto& file : job.Files(pattern)) all += job.Read(file);
    return HashOf(all);
}

Track::Track(const RaceToDrive& race)
    : _content(MakeFolderSource(race.job.ContentFolder())), _way(WayOf(race.course, race.courses.Roads)) {
    App::Start(&SetUpCars);
    Random::Seed(0);  // tricks are numbered by chance, and the same drives shall make the same pack
    Assets::AddSource(_content);
    _definitions.reset(GameDatabaseReader::UnpackForRules(race.definitions));
    // The lookup below and the race's own objects use the current database, so it is set before
    // either.
    GameDatabase::SetCurrent(_definitions.get());
    // Without a race definition under this id the score type stays Time.
    if (const auto* definition = dynamic_cast<const RaceDefinition*>(GameDatabase::Lookup(race.course.Id)))
        _scoreType = RaceScore::TypeOf(*definition);
    AddGround(race.ground.drivable, Layer::Drivable);
    AddGround(race.ground.wall, Layer::Wall);
    AddGround(race.ground.things, Layer::Wall);
    auto json = RaceTemplate(race.plan, race.course);
    json["components"] = {{{"type", "RacePath"}}};
    // RaceTemplate has already made the key for this type, so it can be opened as an object here.
    if (race.course.Markers.empty()) json[race.plan.Type + "GameplayProcess"].as_object()["RacePath"] = "";
    const Owned<Template> original(Template::Read(race.course.Id, boost::json::serialize(json)));
    _race = Instantiate(original->Root()).GetComponent<RaceKind>();
}

Track::~Track() {
    // The app stops first, while the source its objects may read from is still there.
    App::Stop();
    Assets::RemoveSource(_content.get());
}

void Track::AddGround(const CollisionPart& part, Layer layer) {
    const auto& mesh = _meshes.emplace_back(MakeOwned<CollisionMesh>(part.vertices, part.indices));
    auto& object = SceneObject::Create("Ground");
    object.SetLayer(layer);
    auto& collider = object.AddComponent<MeshCollider>();
    // The collider gets a plain pointer, so the mesh has to live as long as the collider does.
    // Refresh comes after it is set.
    collider.Mesh = mesh.get();
    collider.Refresh();
}

// On the left of the start line, settled on its springs.
CarManager& Track::Spawn(const CarBuild& build) const {
    constexpr float aside = 1.5f;  // metres
    const auto [place, rotation] = _race->GetSpawnPoint();
    // Starts a quarter of a metre above the ground and drops onto its wheels.
    auto& car = SpawnChassis(build, {place - rotation * Right * aside + Up * 0.25f, rotation});
    // The brake holds for as long as this local lives: through the 60 frames of settling, and it
    // is let go on return.
    const auto brake = car.InputGeneratorManager().AddInputGeneratorScope(std::make_shared<ForceBrakeInputGenerator>());
    App::Pump(60);
    return car;
}

// Drift runners get a driver that slides and reads its points from the runner while driving. The
// lambda keeps a plain pointer, so the runner must outlive the driver's use of it.
std::shared_ptr<WayDriver> Track::AtWheel(const CarManager& car, const RaceRunner& runner) const {
    const auto* drifter = dynamic_cast<const DriftRunner*>(&runner);
    if (!drifter) return std::make_shared<RacingDriver>(car, _way);
    const auto sliding = std::make_shared<SlidingDriver>(car, _way);
    sliding->Points = [drifter] { return drifter->Points(); };
    return sliding;
}

// Pumps one frame and stops the drive at a missed checkpoint, since it could not count any more.
// Runners that follow no course are only pumped.
static void PumpOnCourse(const RaceRunner& runner) {
    App::Pump();
    const auto* follower = dynamic_cast<const CourseRunner*>(&runner);
    if (follower && follower->RacePathEntityTracker()->TrackingProblem() == TrackingProblem::MissedCheckpoint)
        throw std::runtime_error(
            fmt::format("checkpoint {} is missed", follower->RacePathEntityTracker()->TargetCheckpointIndex()));
}

// Best and share go to the driver's HoldBack; with the defaults, an empty list and 1, there is no
// earlier drive to measure against.
Track::Drive Track::Run(const CarBuild& build, const std::vector<float>& best, float share) {
    auto& car = Spawn(build);
    const auto runner = _race->MakeRunner(car, nullptr);
    const auto driver = AtWheel(car, *runner);
    driver->HoldBack(best, share);
    car.InputGeneratorManager().AddInputGenerator(driver);
    runner->StartRace();
    constexpr int patience = 60 * 10;
    float farthest = 0;
    for (int still = 0; !runner->Finished(); ++still) {
        PumpOnCourse(*runner);
        // Both assignments belong to the condition: a new farthest point also starts the count of
        // idle frames again. More than 600 frames in a row without one count as stuck.
        if (driver->Along() > farthest) farthest = driver->Along(), still = 0;
        if (still > patience)
            throw std::runtime_error(fmt::format("the {} is stuck at {} m", build.CarDefinition->GetId(), farthest));
    }
    // Score, time and recording are taken before Dispose. The car goes after its runner, and one
    // more frame is pumped before anyone spawns the next.
    Drive drive{driver->Reached(), runner->ScoringValue(), TotalSeconds(runner->TimeTaken()), runner->GetRecording()};
    runner->Dispose();
    Destroy(&car.Owner());
    App::Pump();
    return drive;
}

// Who misses it tries again, a little bolder or calmer.
Track::Drive Track::RunWith(float strength, const CarBuild& build, const Drive& best) {
    const float wanted = RaceScore::Of(_scoreType, strength, best.ScoringValue);
    const bool isForTime = _scoreType == ScoreType::Time;
    // First guess: for time the strength itself, otherwise the wanted value as a part of the best
    // one.
    float share = isForTime ? strength : wanted / best.ScoringValue;
    Drive nearest;
    float miss = 1e9f;
    for (int tries = 0; tries < 6 && miss > 0.02f; ++tries) {
        auto drive = Run(build, best.Reached, share);
        // This is 1 when the drive has just the wanted strength and above 1 when it was too
        // strong. For time, a share of 0.9 with reached at 1.05 becomes about 0.857. Other scores
        // are corrected by the cube: at 1.1 the share is divided by 1.331.
        const float reached = RaceScore::StrengthOf(_scoreType, drive.ScoringValue, best.ScoringValue) / strength;
        share /= isForTime ? reached : reached * reached * reached;
        // The share is corrected even after a worse try, but only a closer drive replaces the
        // nearest. The first one always does, as miss starts huge. Within 2 percent, or after six
        // tries, the loop ends.
        if (std::abs(reached - 1) >= miss) continue;
        miss = std::abs(reached - 1);
        nearest = std::move(drive);
    }
    return nearest;
}

// Replays a ghost's recording on the real course, so that missed checkpoints show here too. It may
// take 60 frames more than it has recorded before it counts as not finishing. The result has
// neither Reached nor a recording.
Track::Drive Track::PlayBack(const HouseGhost& ghost) {
    auto& car = Spawn(ghost.Build());
    const auto runner = _race->MakeRunner(car, std::make_shared<CarReplay>(ghost.Replay));
    runner->StartRace();
    for (int i = 0; i < ghost.Replay.Frames() + 60 && !runner->Finished(); ++i) PumpOnCourse(*runner);
    if (!runner->Finished()) throw std::runtime_error(ghost.Driver + " never finishes");
    const Drive drive{{}, runner->ScoringValue(), TotalSeconds(runner->TimeTaken()), nullptr};
    runner->Dispose();
    Destroy(&car.Owner());
    App::Pump();
    return drive;
}

}  // namespace cook
