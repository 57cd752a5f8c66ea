#include "garage/photo/GaragePhotoModeProcess.h"

#include "foundation/InstancingStage.h"
#include "garage/GarageWays.h"
#include "garage/PhotoShoot.h"
#include "shell/HeaderBar.h"
#include "shell/UiHelper.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(GaragePhotoModeProcess);

static const bool IsKnown = (GarageWays::All().PhotoMode =
                                 [](Ref<GameServerClient> client, Ref<GarageState> state, CancelToken ct) {
                                     return GaragePhotoModeProcess::Run(state, client, std::move(ct));
                                 },
                             true);

Task<> GaragePhotoModeProcess::Run(Ref<GarageState> garageState, Ref<GameServerClient> gameServerClient,
                                   CancelToken ct) {
    auto& process = InstancingStage::Instantiate(
        CommonTemplates::Processes().GaragePhotoModeProcess.Get(),
        [&](GaragePhotoModeProcess& process) { process.Setup(garageState, gameServerClient); });
    const auto ends = DisposeAtEnd(process);
    co_await process.DoRun(ct);
}

void GaragePhotoModeProcess::Setup(const Ref<GarageState>& garageState, const Ref<GameServerClient>& gameServerClient) {
    _garageState = garageState;
    _gameServerClient = gameServerClient;
    _photoModeCameraController->Owner().SetActive(false);
    _photoModeCameraController->StandBefore(garageState->PlaceOfCar());
}

Task<> GaragePhotoModeProcess::DoRun(CancelToken ct) {
    const auto header = HeaderBar::Instance()->HideScope();
    co_await WithScopes([this, ct](this auto, AsyncScopes& covered) -> Task<> {
        covered.Add(co_await BlackoutScreen::Instance()->ShowScopeAsync(true, false));
        const RuntimeDisableSceneObjectScope orbit(_garageState->CameraController());
        const RuntimeEnableSceneObjectScope camera(*_photoModeCameraController);
        co_await WithScopes([this, ct](this auto, AsyncScopes& seen) -> Task<> {
            seen.Add(co_await BlackoutScreen::Instance()->HideScopeAsync(false, true));
            const PhotoShoot shoot{
                .Camera = _photoModeCameraController,
                .GameServerClient = _gameServerClient,
                .SharedBuild = [this] { return std::optional(_gameServerClient->GameData().ActiveCar()->Build()); },
                .MayTake = [this](CancelToken ct) { return IsCarInPicture(std::move(ct)); }};
            co_await shoot.Run(ct);
            _photoModeCameraController->ReverseIntroAnim();
        });
    });
}

Task<bool> GaragePhotoModeProcess::IsCarInPicture(CancelToken ct) const {
    const auto car = _garageState->GetCar();
    if (car && _photoModeCameraController->IsCarInFrame(*car)) co_return true;
    co_await UiHelper::ShowInfo({.Title = "", .Body = TextOf(_carMustBeInFrameError)}, UiHelper::DialogTheme::Warning,
                                ct);
    co_return false;
}
