#include "start/loop/CruiseProcess.h"

#include "app/navigation/AppMinimizeReloadHandler.h"
#include "cars/input/GlobalInputSystemInputSource.h"
#include "engine/assets/Template.h"
#include "foundation/InstancingStage.h"
#include "ui/BlackoutScreen.h"
#include "world/cameras/DrivingCamera.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(CruiseProcess);

Task<QvrNavigationRequestRef> CruiseProcess::Run(Ref<SessionClients> sessionClients,
                                                 std::shared_ptr<const ICarProvider> carProvider,
                                                 Ref<DistrictDefinition> districtDefinition, CancelToken ct) {
    auto& process = InstantiateAsset<CruiseProcess>("ui/start/Cruise");
    process._sessionClients = sessionClients;
    process._carProvider = std::move(carProvider);
    process._district = districtDefinition;
    const auto ends = DisposeAtEnd(process);
    co_return co_await process.DoRun(ct);
}

Task<QvrNavigationRequestRef> CruiseProcess::DoRun(CancelToken ct) { return DriveLeg(std::move(ct)); }

Task<QvrNavigationRequestRef> CruiseProcess::DriveLeg(CancelToken ct) {
    const ProceedTcs proceed;
    auto& car = _carProvider->ActiveCar();
    const auto controls =
        car.InputGeneratorManager().AddInputGeneratorScope(std::make_shared<GlobalInputSystemInputSource>());
    const AppMinimizeReloadHandler absence(proceed);
    const Scoped camera(InstantiateAsset<GameplayCamera>("cameras/GameplayCamera"));
    camera->SetCarProvider(_carProvider);
    co_return co_await WithScopes([proceed, ct](this auto, AsyncScopes& scopes) -> Task<QvrNavigationRequestRef> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        const auto sound = SoundController::Instance()->ActivateScope(SoundChannels::Sfx);
        co_return co_await Attach(proceed.Get(), ct);
    });
}
