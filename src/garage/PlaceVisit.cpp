#include "garage/PlaceVisit.h"

#include "app/navigation/AppMinimizeReloadHandler.h"
#include "app/navigation/IWorldMap.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/CancelOnDisposeCts.h"
#include "realtime/ChatHub.h"
#include "shell/CommonInboundLinkGameNavHandler.h"
#include "shell/MaintenanceNavigationHandler.h"
#include "shell/UiHelper.h"
#include "store/TrackPresenter.h"
#include "ui/BlackoutScreen.h"
#include "world/sound/SoundController.h"

Task<QvrNavigationRequestRef> ShowPlace(std::function<Task<QvrNavigationRequestRef>()> visit, CancelToken ct) {
    return WithScopes([=](this auto, AsyncScopes& scopes) -> Task<QvrNavigationRequestRef> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        const auto sound = SoundController::Instance()->ActivateScope(SoundChannels::Sfx);
        const auto music = TrackPresenter::PresentScope(ct);
        const auto chat = ChatHub::ShowBubbleScope();
        co_return co_await visit();
    });
}

using Screens = std::function<Task<QvrNavigationRequestRef>(CancelToken)>;

static Task<QvrNavigationRequestRef> NextPlace(Ref<GameServerClient> client, Screens screens, CancelToken ct) {
    const ProceedTcs proceed;
    const DisposeCallback nobodyWaits([&] { proceed.TryCancel(); });
    const auto maintenance = MaintenanceNavigationHandlerBuilder::Create(proceed, *client).Instantiate();
    const auto links = CommonInboundLinkGameNavHandlerBuilder::Create(proceed, *client).Build();
    const AppMinimizeReloadHandler absence(proceed);
    const auto stay = CancelOnDisposeCts::Create(ct);
    co_return co_await AsyncTaskUtilities::FirstResult(screens(stay.Token()), proceed.Get());
}

Task<QvrNavigationRequestRef> StayAtPlace(Ref<GameServerClient> gameServerClient, Screens screens, CancelToken ct) {
    while (true) {
        const auto next = NextPlace(gameServerClient, screens, ct);
        co_await next.Ended();
        if (!next.HasFailed()) co_return next.Result();
        next.MarkObserved();
        co_await UiHelper::TryHandleExceptionOrThrow(next.Failure());
    }
}

Task<QvrNavigationRequestRef> ChooseOnMap(CancelToken ct) {
    const Ref map = IWorldMap::Instance;
    const auto open = CancelOnDisposeCts::Create(ct);
    const auto chosen = map->OnNavRequestGenerated.Next(open.Token());
    const auto closed = map->OnClose.Next(open.Token());
    map->Open();
    if (co_await WhenAny(chosen, closed) == 1) {
        co_await closed;
        co_return nullptr;
    }
    auto request = co_await chosen;
    const auto black = co_await BlackoutScreen::Instance()->ShowScopeAsync();
    if (map) map->Close(true);
    black.DisposeAsync().Forget();
    co_return request;
}
