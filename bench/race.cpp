// What a race adds to a frame: the same drive with its flares, its line on the road and all displays, and without them.
#include "SetUp.h"
#include "app/QualityEffects.h"
#include "bench/Drive.h"
#include "driving/FlareDecorator.h"
#include "driving/RacePathLine.h"
#include "engine/assets/Pack.h"
#include "engine/window/Window.h"
#include "hud/GameplayHudScreen.h"
#include "hud/RaceHudScreen.h"

namespace {

// Lays out the course of a race for the first car: a path, a tracker of the car on it, and the
// flares and the line, which share both.
void ShowWay(const std::string& place, const std::string& course) {
    auto& root = SceneObject::Create("Way");
    auto& path = root.AddComponent<RacePath>();
    path.Follow(*Assets::LoadNow<CourseBook>("world/" + place + "/courses").Find(course));
    auto& tracker = root.AddComponent<RacePathEntityTracker>();
    tracker.Setup(&path, &CarManager::All().front()->Owner());
    auto& flares = root.AddComponent<RacePathFlareDecorator>();
    flares.Setup(&path, ContractColor::Blue);
    flares.BindRacePathEntityTracker(&tracker);
    auto& lineObject = SceneObject::Create("Line", &root);
    // The line stays inactive until it has its path and its tracker, so it never runs a frame
    // without them.
    lineObject.SetActive(false);
    auto& line = lineObject.AddComponent<RacePathLine>();
    line.RacePath = &path;
    line.BindRacePathEntityTracker(&tracker);
    lineObject.SetActive(true);
}

// The displays get functions instead of values. Time and distance both follow the clock, not the
// car, so they change from frame to frame however the car drives.
void ShowDisplays(const std::string& place, const std::string& course) {
    const Ref car = CarManager::All().front();
    GameplayHudScreenBuilder::Create(car).WithDistrict(GameDatabase::Lookup<DistrictDefinition>(place)).Instantiate();
    // A TimeSpan counts ten million ticks a second: 1.5 s become 15,000,000.
    const auto seconds = [] { return TimeSpan(std::int64_t(Time::Now() * 1e7)); };
    const auto row = [](const char* name, int place) {
        // The place is captured by value, since the function is called after row has returned.
        return RacePositionDisplayConfig::Visible(name, {}, [place] { return place; });
    };
    RaceHudScreenBuilder::Create(GameDatabase::Lookup<RaceDefinition>(course), car)
        .WithTimeInfoDisplay(seconds)
        .WithDistanceInfoDisplay([] { return float(Time::Now()); })
        .WithPositionDisplays({row("nightowl_ada", 0).WithYouBadge(), row("Tarnhook", 1)})
        .Instantiate();
}

// Each call builds a drive of its own with one other car, which fits the two rows of positions,
// and tears it down at the end.
double FrameOf(const std::string& place, const std::string& course, bool isRace) {
    const Drive drive(place, course, 1);
    if (isRace) ShowWay(place, course), ShowDisplays(place, course);
    // These frames are not counted, so that setting up the displays and the way does not weigh on
    // the result.
    App::Pump(10);
    std::vector<double> frames;
    for (int i = 0; i < 150; ++i) frames.push_back(Seconds([] { App::Pump(); }));
    // The median keeps a few slow frames out of the result.
    return Median(frames);
}

}  // namespace

int main() {
    App::Start(&SetUpGame);
    const Window window("Race", {1280, 720}, true);
    Assets::AddSource(Pack::Open("build/packs"));
    const QualityEffects low(true, false);
    Measures measures;
    for (const auto& [place, course] :
         std::map<std::string, std::string>{{"brinehook", "race_tidewall_dash"}, {"vesperfell", "race_parade_mile"}}) {
        FrameOf(place, course, false);  // the first drive is faster than all later ones
        double with = 1e9, without = 1e9;
        // Both kinds take turns, so a machine that slows down meanwhile hits them alike, and the
        // least of four drops the disturbed runs.
        for (int i = 0; i < 4; ++i) {
            without = std::min(without, FrameOf(place, course, false));
            with = std::min(with, FrameOf(place, course, true));
        }
        fmt::print("{}: {:.1f} ms a frame in a race, {:.1f} without\n", place, with * 1000, without * 1000);
        measures.Report(("a race in " + place + ", low").c_str(), 1.15, with / without);
    }
    App::Stop();
    return measures.Result();
}
