// The garage's screens for tools/picture, in the boat shed with the sample player's cars: "garage", "garage/rank"
// after work on the car, "garage/clean" without a screen, "garage/change", "garage/levels", "garage/lobby",
// "garage/lobby/code", "garage/build" and "garage/copy".
#include "app/GameplaySettings.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/graphics/RenderQuality.h"
#include "engine/services/Folders.h"
#include "engine/showcase/Showcase.h"
#include "gamedata/GameDatabase.h"
#include "garage/GarageExhibit.h"
#include "garage/GarageWays.h"
#include "garage/builds/BuildViewScreen.h"
#include "garage/builds/CopyBuildScreen.h"
#include "garage/home/ChangeCarScreen.h"
#include "garage/home/GarageHomeScreen.h"
#include "garage/home/LevelRoadScreen.h"
#include "garage/lobby/CruiseLobbyButton.h"
#include "garage/lobby/EditCruiseLobbyCodeDialog.h"
#include "garage/lobby/SelectCruiseLobbyTypeScreen.h"
#include "model/CarUtilities.h"
#include "shell/HeaderBar.h"
#include "shell/exhibits/SampleClient.h"
#include "world/sound/SoundController.h"

// Sets the game up for a picture at the render quality that is already in force, with its settings
// stored in the temporary cache.
void SetUpExhibitSettings() {
    const bool isLow = RenderQuality::IsLow();
    // Read before the settings are touched, so that it can be put back below.
    const float scale = RenderQuality::Scale();
    GameplaySettings::Setup(LocalJsonStorage(Folders::TemporaryCache()));
    GameplaySettings::SetLowQuality(isLow);
    if (!isLow) RenderQuality::SetScale(scale);  // photos are finer than any setting
}

// Registers one picture. The garage is the same for each; show adds the screen, and may change the
// car.
bool AddGarageExhibit(std::string name, ShowInGarage show) {
    // Taking the closure by value copies show into the coroutine, which can then use it after a
    // wait even if the original lambda is gone.
    return Showcase::Add(std::move(name), [show](this auto, std::string, Pose) -> Task<> {
        co_await GameDatabase::LoadDatabaseFromContentPacks({});
        SetUpExhibitSettings();
        const auto client = SampleClient();
        // The ways to customisation and photo mode finish at once, so a screen that takes one does
        // not leave the garage.
        GarageWays::All() = {.Customisation = [](auto, auto, auto) { return Finished(); },
                             .PhotoMode = [](auto, auto, auto) { return Finished(); }};
        InstantiateAsset(GameDatabase::First<GarageDefinition>().GarageScene.Key);
        // Made the first time through and never deleted here, so the garage and its car still
        // stand when the task has ended.
        static auto& state = *new Owned<GarageState>(
            MakeOwned<GarageState>(client->GameData().ActiveCar()->Build(), client, CancelToken()));
        co_await state->WaitUntilCarSpawned();
        show(client, state.get());
        // Waits again because show may have called SetCar, as "garage/build" and "garage/copy" do.
        co_await state->WaitUntilCarSpawned();
        // Jumps to the offset that the screen has set, so the picture does not catch the camera on
        // its way.
        state->CameraController().SnapToTargetOffset();
        co_await Delay(1.5, Clock::Unscaled);
    });
}

namespace {

// The header is tied to the returned scope: a caller that wants to keep it has to release or hold
// that scope.
Scope ShowHeader() { return HeaderBarShowRequestBuilder::Create().WithStoreButton().WithMailButton().ShowScope(); }

BuildShareDto SomebodysBuild(const char* car) {
    BuildShareDto share;
    share.SharedBy.Username = "Saffi_9";
    share.ViewCount = 1204;
    // Counted back from now, so the build is three days old whenever the picture is taken.
    share.CreatedAt = QvrTime::UtcNow() - std::chrono::days(3);
    share.CarBuild = CarBuild::Stock(GameDatabase::Lookup<CarDefinition>(car));
    share.CarBuild.BasePaint.Color = Colour::FromHex(0xD8203C);
    share.CarBuild.Neons.NeonLayoutDefinition = GameDatabase::Lookup<NeonLayoutDefinition>("neon_full");
    return share;
}

void UseLobbyCodes() {
    // Set one after the other, which makes GULL-42 the last.
    for (const char* code : {"ROPE-OFF", "K7-DRIFT", "EELPIE", "9BELLS", "OILSKIN", "GULL-42"})
        GameplaySettings::SetLobbyCode(code);
    GameplaySettings::SetUseLobbyCode(true);
}

// Initialising this constant registers the exhibits from top to bottom. Since they are joined with
// &&, an Add that returns false keeps those after it from being registered.
const bool AreShown =
    AddGarageExhibit("garage",
                     [](auto client, auto state) {
                         // Without Release the scope would end with this statement and take the
                         // header along.
                         ShowHeader().Release();
                         GarageHomeScreen::Instantiate(client, state, {});
                     }) &&
    AddGarageExhibit("garage/rank",
                     [](auto client, auto state) {
                         SoundController::Setup(LocalJsonStorage(Folders::TemporaryCache()));
                         ShowHeader().Release();
                         // Runs on after the outer lambda has returned. It captures nothing and
                         // takes the screen as a parameter, which the coroutine keeps as its own
                         // copy.
                         [](this auto, Ref<GarageHomeScreen> screen) -> Task<> {
                             // The rank starts to run half a second in, so the closing delay of
                             // 1.5 s leaves it about 1 s before the task ends.
                             co_await Delay(0.5, Clock::Unscaled);
                             screen->RunRankFrom(450);
                         }(Ref(&GarageHomeScreen::Instantiate(client, state, {})))
                                                                            .Forget();
                     }) &&
    AddGarageExhibit("garage/clean", [](auto, auto) {}) &&
    AddGarageExhibit("garage/change", [](auto client, auto state) { ChangeCarScreen::Instantiate(client, state); }) &&
    AddGarageExhibit("garage/levels",
                     [](auto client, auto) {
                         // Not awaited, since show returns nothing and the picture is taken with
                         // the screen still open.
                         LevelRoadScreen::Show(&client->GameData(), client->GameData().ActiveCar(), {}).Forget();
                     }) &&
    AddGarageExhibit("garage/lobby",
                     [](auto client, auto state) {
                         UseLobbyCodes();
                         auto& home = GarageHomeScreen::Instantiate(client, state, {});
                         // Calls the click event directly, as a press on the button would. The
                         // word template is needed because the type of home depends on the
                         // lambda's auto parameters.
                         home.Owner().template GetInChildren<CruiseLobbyButton>()->OnClick()();
                     }) &&
    AddGarageExhibit("garage/lobby/code",
                     [](auto client, auto) {
                         UseLobbyCodes();
                         SelectCruiseLobbyTypeScreen::Show(client, {}, {}).Forget();
                         // Shown second, so that the dialog opens after the screen it belongs
                         // with.
                         EditCruiseLobbyCodeDialog::Show({}).Forget();
                     }) &&
    AddGarageExhibit("garage/build",
                     [](auto, auto state) {
                         const auto share = SomebodysBuild("rasuno");
                         // The garage gets the same build that the screen presents, so the car and
                         // the text agree.
                         state->SetCar(share.CarBuild);
                         BuildViewScreen::Show(share, state, {}).Forget();
                     }) &&
    AddGarageExhibit("garage/copy", [](auto client, auto state) {
        auto& screen = CopyBuildScreen::Instantiate(SomebodysBuild("rasuno").CarBuild, client, state);
        // Asks the screen which build it has selected, so it can only come after Instantiate.
        state->SetCar(screen.Selection());
    });

}  // namespace
