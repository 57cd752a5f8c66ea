#include "start/loop/CruiseProcess.h"

#include "app/navigation/AppMinimizeReloadHandler.h"
#include "app/navigation/WorldMapTravelRequestHandler.h"
#include "cars/input/GlobalInputSystemInputSource.h"
#include "cars/input/InputGenerators.h"
#include "engine/assets/Template.h"
#include "flows/QuickSettingsScreen.h"
#include "model/DistrictUtilities.h"
#include "shell/CommonInboundLinkGameNavHandler.h"
#include "shell/MaintenanceNavigationHandler.h"
#include "store/TrackPresenter.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/GlobalBack.h"
#include "world/cameras/DrivingCamera.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(CruiseProcess);

Task<QvrNavigationRequestRef> CruiseProcess::Run(Ref<SessionClients> sessionClients,
                                                 std::shared_ptr<const ICarProvider> carProvider,
                                                 Ref<DistrictDefinition> districtDefinition, CancelToken ct) {
    auto& process = InstancingStage::Instantiate(CommonTemplates::Processes().CruiseProcess.Get());
    process._sessionClients = sessionClients;
    process._carProvider = std::move(carProvider);
    process._district = districtDefinition;
    const auto ends = DisposeAtEnd(process);
    co_return co_await process.DoRun(ct);
}

bool CruiseProcess::CanPotentiallyHandleNavReqInPlace(const QvrNavigationRequestRef& navigationRequest,
                                                      const Ref<DistrictDefinition>& currentDistrict) {
    const auto inDistrict = RequestAs<BaseDistrictNavReq>(navigationRequest);
    if (!inDistrict) return false;
    const auto* specific = std::get_if<SpecificDistrict>(&inDistrict->TargetDistrict);
    return !specific || specific->DistrictDefinition == currentDistrict;
}

Task<QvrNavigationRequestRef> CruiseProcess::DoRun(CancelToken ct) {
    while (true) {
        const auto next = co_await DriveLeg(ct);
        const auto cruise = RequestAs<CruiseNavReq>(next);
        if (!cruise || !CanPotentiallyHandleNavReqInPlace(next, _district)) co_return next;
        if (cruise->FastTravelTarget)
            co_await DistrictUtilities::MoveCarToFastTravelPosition(Car(), cruise->FastTravelTarget, ct);
    }
}

static Task<> ShowQuickSettings(Ref<CarManager> car, CancelToken ct) {
    const auto brake =
        car->InputGeneratorManager().AddInputGeneratorScope(std::make_shared<ForceBrakeInputGenerator>());
    auto open = CancelOnDisposeCts::Create(ct);
    const auto closes = GlobalBack::BackHandlerScope([&open] { open.Cancel(); });
    co_await QuickSettingsScreen::Show(open.Token());
}

Task<QvrNavigationRequestRef> CruiseProcess::DriveLeg(CancelToken ct) {
    const ProceedTcs proceed;
    const auto controls =
        Car().InputGeneratorManager().AddInputGeneratorScope(std::make_shared<GlobalInputSystemInputSource>());
    const auto maintenance =
        MaintenanceNavigationHandlerBuilder::Create(proceed, GameServerClient()).WithCarManager(Car()).Instantiate();
    const auto links = CommonInboundLinkGameNavHandlerBuilder::Create(proceed, GameServerClient()).Build();
    const AppMinimizeReloadHandler absence(proceed);
    // Beside it there will be a button in the driving display.
    const auto leg = CancelOnDisposeCts::Create(ct);
    const auto settings =
        GlobalBack::BackHandlerScope([car = Ref(&Car()), ct = leg.Token()] { ShowQuickSettings(car, ct).Forget(); });
    const std::optional<WorldMapTravelRequestHandler> travel =
        IWorldMap::Instance ? std::optional<WorldMapTravelRequestHandler>(std::in_place, proceed) : std::nullopt;
    const Scoped camera(InstantiateAsset<GameplayCamera>("cameras/GameplayCamera"));
    camera->SetCarProvider(_carProvider);
    co_return co_await WithScopes([proceed, ct](this auto, AsyncScopes& scopes) -> Task<QvrNavigationRequestRef> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        const auto sound = SoundController::Instance()->ActivateScope(SoundChannels::Sfx);
        const auto music = TrackPresenter::PresentScope(ct);
        co_return co_await Attach(proceed.Get(), ct);
    });
}
