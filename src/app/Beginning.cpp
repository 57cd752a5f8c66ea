/*
 * Starts a session from a few options, either as one template or as a drive in a place. For a
 * drive, BeginGame loads the game database first, because the car is looked up in it, then sets up
 * the place and a SceneTester that carries pose and car. StartOf supplies the pose, and an unknown
 * course or car ends the start with an exception.
 */
#include "app/Beginning.h"

#include <algorithm>

#include "app/SceneTester.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/CarDefinition.h"
#include "world/CourseBook.h"

Pose StartOf(const BeginningOptions& options) {
    const std::string key = "world/" + options.place + "/courses";
    if (!Assets::Exists(key)) return {};  // a room: on its floor, or the car would earn a landing
    const HeldAsset<CourseBook> book(key);
    if (options.course.empty()) return book->Courses.Spawn.ToPose();
    if (const auto* course = book->Find(options.course)) return course->Start.ToPose();
    throw std::runtime_error("There is no course \"" + options.course + "\" in " + options.place);
}

Task<> BeginGame(BeginningOptions options) {
    if (!options.view.empty()) {
        InstantiateAsset(options.view);
        co_return;
    }
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    InstantiateAsset("world/" + options.place);

    auto& tester = SceneObject::Create("SceneTester");
    // The object stays inactive until its pose and car build are set, so that the tester does not
    // start without them.
    tester.SetActive(false);
    tester.SetPose(StartOf(options));
    const Ref<CarDefinition> car = GameDatabase::Lookup<CarDefinition>(options.car);
    if (!car) throw std::runtime_error("There is no car \"" + options.car + "\"");
    const auto colour = std::ranges::find(car->StockColorOptions, true, &StockColorOption::IsDefault);
    auto& drive = tester.AddComponent<SceneTester>();
    drive._carBuild = CarBuild::StockWithColorOption(car, *colour);
    tester.SetActive(true);
    co_await drive.Begun();
}
