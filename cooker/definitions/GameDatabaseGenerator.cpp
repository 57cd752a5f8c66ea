// The game database: one asset made of all documents in content/definitions.
#include <boost/json.hpp>

#include "cooker/Generator.h"
#include "cooker/activities/DriftTrials.h"
#include "cooker/city/Courses.h"
#include "cooker/races/RacePlan.h"
#include "gamedata/activities/ActivityUiData.h"
#include "gamedata/authoring/GameDatabaseReader.h"

namespace cook {
namespace {

// The map is flat, so it takes x and z and drops the height. RacePath stays unset for a course
// without a way, which may still have markers.
ActivityUiData UiDataOf(const Course& course) {
    const auto onMap = [](const CoursePose& pose) { return Vec2(pose.Position.x, pose.Position.z); };
    ActivityUiData data{course.Start.Position, {onMap(course.Start), course.Start.Heading}};
    if (!course.Path.empty()) data.RacePath = ActivityUiData::RacePathData::Generate(course.ToSpline());
    data.Markers.HasMarkers = !course.Markers.empty();
    for (const auto& marker : course.Markers) data.Markers.MarkerPositions.push_back(onMap(marker));
    return data;
}

// Goes through text in the content style, so that a computed value looks to the reader like one
// from a definition file.
template<class T>
JsonValue ToContent(const T& value) {
    return ParseJson(ToJson(value, ContentStyle::Instance()));
}

using Courses = std::map<std::string, Course, std::less<>>;  // by activity

Courses AllCourses(Job& job) {
    Courses courses;
    for (const auto& path : job.Files("world/*.district.json")) {
        const auto made = MakeCourses(job.Document<DistrictPlan>(path));
        // Where an Id comes twice the later course wins: challenges replace races of the same
        // district, and later files replace earlier ones.
        for (const auto* list : {&made.Races, &made.Challenges})
            for (const auto& course : *list) courses[course.Id] = course;
    }
    return courses;
}

// To get every marker one comes from another place, at best from the nearest one.
float ShortestWay(const Course& course) {
    // Without markers the way itself must be driven, so its length counts.
    if (course.Markers.empty()) return course.Length;
    float way = 0;
    for (const auto& marker : course.Markers) {
        // The sum never exceeds the real way. With the start at 0 and markers at 10 and 13 metres
        // on a line, each marker adds 3: that gives 6, while the drive takes 13.
        float nearest = glm::distance(marker.Position, course.Start.Position);
        for (const auto& other : course.Markers)
            if (&other != &marker) nearest = std::min(nearest, glm::distance(marker.Position, other.Position));
        way += nearest;
    }
    return way;
}

// Asking for the files under the exact name tests whether the race has a plan. Other activities
// get a default plan that lasts as long as a drift trial.
RacePlan PlanOf(Job& job, const Course& course) {
    const auto race = "races/" + course.Id + ".race.json";
    return job.Files(race).empty() ? RacePlan{.Duration = DriftTrialSeconds} : job.Document<RacePlan>(race);
}
int LapsOf(const RacePlan& plan) { return plan.Type == "Circuit" ? plan.Laps : 1; }

// A lower bound, not an estimate. A Circuit of 3000 metres without markers and with 2 laps gives
// 3000 * 2 / 100 = 60 seconds. A DriftAttack of 120 seconds gives 120 * 0.9 = 108.
float LeastSeconds(const RacePlan& plan, const Course& course) {
    constexpr float fastest = 100;  // metres a second, which no car reaches
    constexpr float clocksApart = 0.9f;
    // With neither a way nor markers there is no distance to judge by, so the duration counts as
    // it does for a DriftAttack.
    const bool takesItsTime = plan.Type == "DriftAttack" || (course.Path.empty() && course.Markers.empty());
    if (takesItsTime) return plan.Duration * clocksApart;
    return ShortestWay(course) * float(LapsOf(plan)) / fastest;
}

// Builds a document in memory that is packed like the ones read from files, with one DriveTime
// named "time_" plus the Id for each course.
DefinitionDocument DriveTimes(Job& job, const Courses& courses) {
    boost::json::object times;
    for (const auto& [id, course] : courses) {
        const auto plan = PlanOf(job, course);
        times["time_" + id] = {{"Activity", id}, {"Seconds", LeastSeconds(plan, course)}, {"Laps", LapsOf(plan)}};
    }
    return {"drive times", boost::json::object{{"DriveTime", std::move(times)}}};
}

// Maps show activities where the districts have them.
void PlaceActivities(const Courses& courses, std::vector<DefinitionDocument>& documents) {
    for (auto& document : documents)
        for (auto& type : document.Json.get_object())
            for (auto& definition : type.value().get_object()) {
                // The key alone decides, whatever the type of the definition. Both fields are
                // overwritten if the document already has them.
                const auto course = courses.find(std::string_view(definition.key()));
                if (course == courses.end()) continue;
                auto& fields = definition.value().get_object();
                fields["WorldLocation"] = ToContent(course->second.Start.Position);
                fields["UiData"] = ToContent(UiDataOf(course->second));
            }
}

// Places and drive times both come from the courses, and both must be in the documents before Pack
// turns them into the one asset.
void GatherDatabase(Job& job) {
    std::vector<DefinitionDocument> documents;
    for (const auto& path : job.Files("definitions/*.json"))
        documents.push_back(DefinitionDocument::Read(path, job.Read(path), DeviceUtcNow()));
    const auto courses = AllCourses(job);
    PlaceActivities(courses, documents);
    documents.push_back(DriveTimes(job, courses));
    job.Add(GameDatabase::ContentKey, "definitions", GameDatabaseReader::Pack(documents));
}

// Definitions count days from the one on which they are cooked: every day they are cooked anew.
const auto Today = std::to_string(std::chrono::floor<std::chrono::days>(DeviceUtcNow()).time_since_epoch().count());
// Reads Today while the program starts, so Today must stay above it: within one file such
// constants are initialised from top to bottom.
const bool KnowsDatabase = AddGenerator({.name = "game database",
                                         .pattern = "definitions/database.json",
                                         .run = GatherDatabase,
                                         .isChecked = true,
                                         .edition = Today});
// Does no work for the single documents, as GatherDatabase reads them all.
const bool KnowsItsParts = AddGenerator({"definitions", "definitions/*.json", [](Job&) {}});

}  // namespace
}  // namespace cook
