// The way of a course for tools/picture, as its driver sees it: "way/brinehook", "way/vesperfell/race_parade_mile",
// "way/brinehook/race_tidewall_dash/300/Pink" from 300 m on, in the colour of a contract.
#include <sstream>

#include "cars/spawning/CarFactory.h"
#include "driving/FlareDecorator.h"
#include "driving/RacePathLine.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/render/Camera.h"
#include "engine/showcase/Showcase.h"
#include "foundation/VectorUtility.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/CarDefinition.h"
#include "world/CourseBook.h"

static ContractColor ColorNamed(const std::string& name) {
    for (const auto& [each, number] : EnumNamesOf(ContractColor{}))
        if (each == name) return ContractColor(number);
    return ContractColor::Blue;
}

static const bool AreWaysShown = Showcase::Add("way/", [](this auto, std::string name, Pose) -> Task<> {
    std::string place, course, metres, color;
    std::istringstream words(name);
    std::getline(words, place, '/'), std::getline(words, course, '/');
    std::getline(words, metres, '/'), std::getline(words, color, '/');
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    InstantiateAsset("world/" + place);
    co_await NextPhysicsStep();
    auto& book = Assets::LoadNow<CourseBook>("world/" + place + "/courses");
    const auto* found = course.empty() ? &book.Courses.Races.front() : book.Find(course);
    if (!found || found->Path.empty()) throw std::runtime_error("There is no way \"" + course + "\"");

    auto& root = SceneObject::Create("Way");
    root.SetActive(false);
    const Ref path = &root.AddComponent<RacePath>();
    path->Follow(*found);
    auto& line = root.AddComponent<RacePathLine>();
    line.RacePath = path;
    line.SetColor(ColorNamed(color));
    auto& flares = root.AddComponent<RacePathFlareDecorator>();
    root.SetActive(true);
    flares.Setup(path, ColorNamed(color));

    const float along = metres.empty() ? 40 : std::stof(metres);
    const auto at = [path](float distance) {
        return path->SetOnGround(path->PrimarySpline()->Evaluate(distance / path->TotalLength()).position);
    };
    const Ref rider = &SceneObject::Create("Rider");
    rider->SetPosition(at(0));
    const Ref tracker = &root.AddComponent<RacePathEntityTracker>();
    tracker->Setup(path, rider);
    flares.BindRacePathEntityTracker(tracker);
    line.BindRacePathEntityTracker(tracker);
    for (float distance = 0; distance <= along; distance += 2) {
        rider->SetPosition(at(distance));
        co_await NextPhysicsStep();
    }

    const Vec3 here = at(along), ahead = VectorUtility::Normalised(at(along + 1) - here);
    const Ref<CarDefinition> car = GameDatabase::Lookup<CarDefinition>("rasuno");
    co_await CarFactory::Spawn(CarBuild::Stock(car), true, here + Up * 0.3f, LookRotation(ahead));
    auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    camera.Lens.FieldOfView = 50;
    camera.Owner().SetPose({here - ahead * 6.6f + Up * 2.4f, LookRotation(ahead * 10.0f - Up * 1.6f)});
});
