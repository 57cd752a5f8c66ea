// The cameras for tools/picture: "orbit/nibbet" and "orbit/nibbet/slot_hood" look as the garage does; "photocamera/"
// and the same with "blur", "locked", "manual", "film" or "hidden" show the photo camera's screen; "raceintro/0.5" and
// "districtintro/0.5" are half through a cutscene. They want a place: in=brinehook.
#include "app/TempCarProvider.h"
#include "cameras/BeautyCameraController.h"
#include "cameras/Cutscenes.h"
#include "cameras/PhotoModeCameraSystem.h"
#include "cars/spawning/CarFactory.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/showcase/Showcase.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/CarDefinition.h"
#include "ui/CommonTemplates.h"

namespace {

// Loads the game database if that has not happened yet, and throws for a name it does not know.
// Name and spot are taken by value because both are used after an await.
Task<Ref<CarManager>> SpawnCar(std::string name, Pose spot) {
    if (!GameDatabase::IsDatabaseLoaded()) co_await GameDatabase::LoadDatabaseFromContentPacks({});
    const Ref<CarDefinition> model = GameDatabase::Lookup<CarDefinition>(name);
    if (!model) throw std::runtime_error("There is no car \"" + name + "\"");
    const auto colour = std::ranges::find(model->StockColorOptions, true, &StockColorOption::IsDefault);
    const auto build = CarBuild::StockWithColorOption(model, *colour);
    // It starts 0.2 above the spot and drops, which is why it needs the time to settle.
    const auto car = co_await CarFactory::Spawn(build, true, spot.position + Up * 0.2f, spot.rotation);
    co_await Delay(1);  // until it has settled
    co_return car;
}

const bool IsOrbitShown = Showcase::Add("orbit/", [](this auto, std::string rest, Pose spot) -> Task<> {
    // "nibbet/slot_hood" has its slash at 6, which gives the car "nibbet" and the slot
    // "slot_hood". Without a slash the position is npos, and substr then takes the whole rest as
    // the car's name.
    const auto end = rest.find('/');
    const auto car = co_await SpawnCar(rest.substr(0, end), spot);
    auto& orbit = InstantiateAsset<BeautyCameraController>("cameras/GarageCameraController");
    if (end == rest.npos)
        orbit.FocusOn(car);
    else
        orbit.FocusOn(car, GameDatabase::Lookup<SlotDefinition>(rest.substr(end + 1)));
    co_await Delay(1);
});

// "plain" matches none of the tests below, so it shows the screen with nothing pressed.
const std::vector<std::string> States{"plain", "blur", "locked", "manual", "film", "hidden"};
const bool IsPhotoCameraShown =
    Showcase::Add({"photocamera/", States}, [](this auto, std::string rest, Pose spot) -> Task<> {
        const auto car = co_await SpawnCar("yorune", spot);
        const auto& original = Assets::LoadNow<Template>("ui/cameras/PhotoMode");
        auto& camera = *original.Root().GetComponent<PhotoModeCameraSystem>();
        // The callback is the moment to place the copy, as StandBefore has to come before the
        // camera starts.
        auto& shown =
            InstancingStage::Instantiate(camera, [&](PhotoModeCameraSystem& copy) { copy.StandBefore(car->Owner()); });
        // Buttons get their listeners in Start, as in DofControls; a press before that would go
        // unheard.
        co_await Delay(2);
        const SceneObject& controls = *shown.Owner().FindChild("Interface/Controls/Safe");
        const auto press = [&](const char* button) {
            controls.FindChild(button)->GetComponent<Button>()->OnClick.Raise();
        };
        // The presses add up, since DofControls steps from auto to locked to manual: "locked"
        // needs Blur and one Mode, "manual" needs Blur and two.
        if (rest == "blur" || rest == "locked" || rest == "manual") press("Focus/Buttons/Blur");
        if (rest == "locked" || rest == "manual") press("Focus/Buttons/Mode");
        if (rest == "manual") press("Focus/Buttons/Mode");
        if (rest == "hidden") press("Top/Hide");
        if (rest == "film") {
            press("Top/Director");
            // The order makes the film: two places, a cut, then a third place after it.
            for (const char* button : {"AddPlace", "AddPlace", "AddCut", "AddPlace"})
                press((std::string("Centre/Film/Tools/") + button).c_str());
        }
        co_await Delay(1);
    });

// How far through it the picture is taken: 0 to 1.
const bool IsRaceIntroShown = Showcase::Add("raceintro/", [](this auto, std::string share, Pose spot) -> Task<> {
    // One car is spawned after the other. The opponent's offset is in the spot's own space, so it
    // stands 4 m along the spot's x axis however the spot is turned.
    const auto player = co_await SpawnCar("yorune", spot),
               opponent = co_await SpawnCar("drovarr", spot * Pose{{4, 0, 0}, NoRotation});
    auto& cutscene = InstancingStage::Instantiate(CommonTemplates::Cameras().RaceIntroCutscene.Get());
    cutscene.Owner().SetPose(spot);
    // Both cars must be handed over and the setup awaited before Play.
    co_await cutscene.PrePlaySetup(std::make_shared<TempCarProvider>(*player),
                                   std::make_shared<TempCarProvider>(*opponent), {});
    const auto operation = cutscene.Play({});
    // With "0.5" the wait ends at the first check that finds half or more. Progress may step past
    // the exact share, so a test for equality could wait for ever.
    co_await WaitUntil([=] { return operation.Progress().Value0To1() >= std::stof(share); });
});

}  // namespace
