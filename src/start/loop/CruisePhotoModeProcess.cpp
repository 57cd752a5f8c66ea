/*
 * Brings the car to a halt and runs a photo shoot around it. Run holds the brake, lets the physics
 * settle and only then creates the process from its template; DoRun does the shoot and returns the
 * request that leads back to driving. The scopes in Run keep the street in this state until the
 * shoot is over.
 */
#include "start/loop/CruisePhotoModeProcess.h"

#include "app/navigation/DistrictNavReqs.h"
#include "cars/input/InputGenerators.h"
#include "engine/core/Waits.h"
#include "foundation/InstancingStage.h"
#include "garage/PhotoShoot.h"
#include "garage/PlaceVisit.h"
#include "model/CarSettling.h"
#include "realtime/ChatHub.h"
#include "shell/HeaderBar.h"
#include "store/TrackPresenter.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(CruisePhotoModeProcess);

// Or a second later as it stands.
static Task<> ComeToRest(Ref<CarManager> car, CancelToken ct) {
    const double deadline = Time::Now() + 1;
    return WaitUntil(
        [car, deadline] {
            // The speed is taken away again at each check, so that motion added by the physics in
            // between cannot build up.
            car->Rigidbody().SetVelocity(Vec3{0});
            return car->Rigidbody().IsSleeping() || Time::Now() > deadline;
        },
        std::move(ct));
}

Task<QvrNavigationRequestRef> CruisePhotoModeProcess::Run(Ref<CarManager> carManager,
                                                          Ref<GameServerClient> gameServerClient, CancelToken ct) {
    // These three last until Run returns, so the car stays braked while the camera is out.
    const auto header = HeaderBar::Instance()->HideScope();
    const auto brake = carManager->HoldBrake();
    const auto turn =
        carManager->InputGeneratorManager().AddInputGeneratorScope(std::make_shared<ForceTurnInputGenerator>());
    co_await carManager->ResetInPlaceAsync(ct);
    co_await CarSettling::WaitForCarsToSettle(false, ct);
    co_await ComeToRest(carManager, ct);

    // The callback hands over the client and places the camera in front of the car, both of which
    // DoRun relies on.
    const Ref process = &InstancingStage::Instantiate(
        CommonTemplates::Processes().CruisePhotoModeProcess.Get(), [&](CruisePhotoModeProcess& process) {
            process._gameServerClient = gameServerClient;
            process._photoModeCameraController->StandBefore(carManager->Owner());
        });
    const auto ends = DisposeAtEnd(*process);
    co_return co_await WithScopes(
        [process, gameServerClient, ct](this auto, AsyncScopes& scopes) -> Task<QvrNavigationRequestRef> {
            scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync(false, true));
            const auto music = TrackPresenter::PresentScope(ct);
            const auto chat = ChatHub::ShowBubbleScope();
            co_return co_await UntilCalledAway(
                gameServerClient, [process](CancelToken photos) { return process->DoRun(std::move(photos)); }, ct);
        });
}

Task<QvrNavigationRequestRef> CruisePhotoModeProcess::DoRun(CancelToken ct) {
    const PhotoShoot shoot{.Camera = _photoModeCameraController, .GameServerClient = _gameServerClient};
    co_await shoot.Run(ct);
    // The shoot yields no request of its own. A cruise in the active district names no other
    // place, so CruiseProcess answers it with a new leg.
    co_return CruiseNavReq::InActiveDistrict();
}
