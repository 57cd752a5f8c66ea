#include "app/Beginning.h"

#include <algorithm>

#include "app/SceneTester.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/CarDefinition.h"
#include "world/CourseBook.h"

Pose StartOf(const BeginningOptions& options) {
    const std::string key = "world/" + options.place + "/courses";
    if (!Assets::Exists(key)) return {};  // a room: on its floor, or the car would earn a landing
    auto& book = Assets::LoadNow<CourseBook>(key);
    const auto* course = book.Find(options.course);
    const Pose start = (course ? course->Start : book.Courses.Spawn).ToPose();
    Assets::Release(&book);
    return start;
}

void BeginGame(const BeginningOptions& options) {
    if (!options.view.empty()) {
        Instantiate(Assets::LoadNow<Template>(options.view).Root());
        return;
    }
    [](this auto, BeginningOptions options) -> Task<> {
        co_await GameDatabase::LoadDatabaseFromContentPacks({});
        auto& place = Assets::LoadNow<Template>("world/" + options.place);
        Instantiate(place.Root());

        auto& tester = SceneObject::Create("SceneTester");
        tester.SetActive(false);
        tester.SetPose(StartOf(options));
        const Ref<CarDefinition> car = GameDatabase::Lookup<CarDefinition>(options.car);
        if (!car) throw std::runtime_error("There is no car \"" + options.car + "\"");
        const auto colour = std::ranges::find(car->StockColorOptions, true, &StockColorOption::IsDefault);
        tester.AddComponent<SceneTester>()._carBuild = CarBuild::StockWithColorOption(car, *colour);
        tester.SetActive(true);
    }(options)
                                                   .Forget();
}
