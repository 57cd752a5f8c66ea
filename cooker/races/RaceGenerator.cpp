// Turns content/races/*.race.json into the races' templates, and adds the ghosts that wait there for players.
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>

#include <filesystem>

#include "cooker/Generator.h"
#include "cooker/city/Courses.h"
#include "cooker/races/RacePlan.h"
#include "engine/assets/Asset.h"
#include "engine/assets/Assets.h"
#include "engine/services/Files.h"
#include "gamedata/json/JsonSerialisation.h"
#include "localserver/races/HouseGhosts.h"

namespace json = boost::json;

namespace cook {

namespace {

// Another run of this program, which writes its answer to a file, or what went wrong.
std::string AskCooker(const std::string& contentFolder, const std::string& race) {
    // An array that can be written to, since mkstemp puts the real name in place of the X's. The
    // file is closed at once because the other process opens it by name.
    char answer[] = "/tmp/ghosts-XXXXXX";
    close(mkstemp(answer));
    // Copies, as the argument list wants pointers to characters that are not const.
    std::string program = "/proc/self/exe", task = "drive", content = contentFolder, name = race;
    char* arguments[]{program.data(), task.data(), content.data(), name.data(), answer, nullptr};
    pid_t process = 0;
    // Holds the error of the start first and, if that went well, how the process ended. Anything
    // but 0 is a failure, be it no start, exit code 1 or a signal.
    int status = posix_spawn(&process, program.c_str(), nullptr, nullptr, arguments, environ);
    if (status == 0) waitpid(process, &status, 0);
    auto ghosts = Files::Read(answer);
    std::filesystem::remove(answer);
    // After a failure the file holds the message, or nothing if the process ended before it wrote
    // one.
    if (status != 0) throw std::runtime_error(ghosts.empty() ? "its ghosts were not driven" : ghosts);
    return ghosts;
}

Course CourseOf(Job& job, const std::string& race, const RacePlan& plan) {
    const auto path = "world/" + plan.District + ".district.json";
    const auto races = MakeCourses(job.Document<DistrictPlan>(path)).Races;
    const auto course = std::ranges::find(races, race, &Course::Id);
    if (course == races.end()) throw std::runtime_error("no route in " + path + " has the Id \"" + race + "\"");
    // A Circuit whose course is no loop is refused, and so is a loop for any type but these two. A
    // course without a way is not tested.
    const bool goesRound = plan.Type == "Circuit" || plan.Type == "DriftAttack";
    if (!course->Path.empty() && course->IsLoop != goesRound)
        throw std::runtime_error(
            fmt::format("the way of a {} must {}end where it begins", plan.Type, goesRound ? "" : "not "));
    return *course;
}

void CookRace(Job& job) {
    const auto plan = job.Document<RacePlan>();
    // "races/race_tidewall_dash" gives "race_tidewall_dash", which must be the Id of a course.
    const std::string name = job.Key().substr(job.Key().find('/') + 1);
    auto race = RaceTemplate(plan, CourseOf(job, name, plan));
    race["base"] = "races/" + plan.Type;
    job.Add(job.Key(), "template", json::serialize(race));

    // The texts are dropped. The drives happen in another process, so these reads are what ties
    // this job to the files that the ghosts depend on.
    for (const char* pattern :
         {"definitions/cars/*.json", "definitions/items/upgrades.json", "definitions/progression/tricks.json",
          "races/*.drivers.json", "driving/*.template.json"})
        for (const auto& file : job.Files(pattern)) job.Read(file);
    // Each ghost becomes an asset of its own, with a key made of race, driver and car.
    for (const auto& ghost : ParseJson(AskCooker(job.ContentFolder(), name)).as_array())
        job.Add(HouseGhost::KeyOf(name, ghost.at("driver").as_string(), ghost.at("carDefinitionId").as_string()),
                "ghost", json::serialize(ghost));
}

// Parses the drivers and adds nothing, so that a mistake in their file shows up with that file.
const bool KnowsDrivers =
    AddGenerator({"drivers", "races/*.drivers.json", [](Job& job) { job.Document<std::vector<HouseDriver>>(); }});
// The edition comes from the sources of Track.cpp, as the ghosts depend on how it drives and not
// on documents alone.
const bool KnowsRaces =
    AddGenerator({"races", "races/*.race.json", CookRace, true, SourcesOf("cooker/races/Track.cpp")});

// Only the game server reads them.
const bool KnowsGhosts = Assets::RegisterKind("ghost", [](const std::string& key, std::string text) -> Asset* {
    // Parsing and validating serve as a test; the asset returned carries nothing of the ghost.
    JsonSerialisation::Deserialize<HouseGhost>(text).Replay.Validate();
    return Object::New<Asset>();
});

}  // namespace
}  // namespace cook
