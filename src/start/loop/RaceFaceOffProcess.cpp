/*
 * Holds both cars still at their places, sets a camera on the process's own position and shows the
 * face-off screen, whose answer becomes the result. Brakes, hidden names and camera are scopes
 * local to Execute, so they end on return and on exception alike. The opponent may be missing; the
 * cars and the screen are then handled without it.
 */
#include "start/loop/RaceFaceOffProcess.h"

#include "cameras/BeautyCameraController.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/InstancingStage.h"
#include "map/PlayerNameOverlaySystem.h"
#include "model/CarSettling.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(RaceFaceOffProcess);

// It stands there until the scope ends.
static Scope Park(const ICarProvider& provider, const SceneObject& place) {
    // Without a car, as where no opponent was found, the scope is empty, so Execute needs no case
    // of its own.
    if (!provider.HasActiveCar()) return {};
    auto& car = provider.ActiveCar();
    car.ResetToLocation(place.Position(), place.Rotation());
    return car.HoldBrake();
}

Task<RaceFaceOffResult> RaceFaceOffProcess::Execute(RaceOpponent opponent, Ref<GameServerClient> gameServerClient,
                                                    Ref<ContractRace> contractRace, CarProvider playerCarProvider,
                                                    CarProvider opponentCarProvider, bool showInstructions,
                                                    CancelToken ct) {
    const auto noNames = PlayerNameOverlaySystem::Instance().SetVisibleFlagsScope(PlayerNameOverlayType::None);
    const auto playerStands = Park(*playerCarProvider, *_playerCarPlacement);
    const auto opponentStands = Park(*opponentCarProvider, *_opponentCarPlacement);
    co_await CarSettling::WaitForCarsToSettle(false, ct);
    const Scoped camera(InstancingStage::Instantiate(CommonTemplates::Cameras().RaceFaceOffCameraController.Get()));
    camera->FocusOn(PosAndRot(Owner()));

    const auto& account = gameServerClient->Account();
    auto screen = RaceFaceOffScreenBuilder::Create(gameServerClient, contractRace, camera.Get(), account.Username(),
                                                   account.Flair(), gameServerClient->GameData().ActiveCar()->Build());
    // Account and CarBuild are read only behind this check.
    if (opponent.OpponentFound)
        screen.WithOpponent(opponent.Account->Username(), opponent.Account->Flair(), *opponent.CarBuild);
    if (showInstructions) screen.AutoShowInstructions();
    // This comes before the cover is lifted, so the player does not see the game stall.
    co_await AsyncTaskUtilities::GcAndWaitForStableFrameRate(ct);
    co_return co_await WithScopes([screen, ct](this auto, AsyncScopes& scopes) -> Task<RaceFaceOffResult> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        // As a local of the inner coroutine, the sound scope ends before the cover's scope does.
        const auto sound = SoundController::Instance()->ActivateScope(SoundChannels::Sfx);
        co_return co_await screen.Show(ct);
    });
}
