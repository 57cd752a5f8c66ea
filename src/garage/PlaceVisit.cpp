/*
 * Runs a visit to a place and ends it with the next request. ShowPlace wraps the visit in
 * blackout, sound, music and chat scopes; StayAtPlace repeats UntilCalledAway, which races the
 * screens against requests from outside.
 */
#include "garage/PlaceVisit.h"

#include "app/navigation/AppMinimizeReloadHandler.h"
#include "app/navigation/WorldMapTravelRequestHandler.h"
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
    // The closure is taken by value, so the captured visit and token live in the coroutine and
    // outlast this call.
    return WithScopes([=](this auto, AsyncScopes& scopes) -> Task<QvrNavigationRequestRef> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        const auto sound = SoundController::Instance()->ActivateScope(SoundChannels::Sfx);
        const auto music = TrackPresenter::PresentScope(ct);
        const auto chat = ChatHub::ShowBubbleScope();
        co_return co_await visit();
    });
}

Task<QvrNavigationRequestRef> UntilCalledAway(Ref<GameServerClient> gameServerClient, PlaceScreens screens,
                                              CancelToken ct) {
    const ProceedTcs proceed;
    const DisposeCallback nobodyWaits([&] { proceed.TryCancel(); });
    const auto maintenance = MaintenanceNavigationHandlerBuilder::Create(proceed, *gameServerClient).Instantiate();
    const auto links = CommonInboundLinkGameNavHandlerBuilder::Create(proceed, *gameServerClient).Build();
    const AppMinimizeReloadHandler absence(proceed);
    const WorldMapTravelRequestHandler travel(proceed);
    // Declared last and so destroyed first: the screens are cancelled before the handlers go, and
    // proceed is cancelled after them.
    const auto stay = CancelOnDisposeCts::Create(ct);
    co_return co_await AsyncTaskUtilities::FirstResult(screens(stay.Token()), proceed.Get());
}

Task<QvrNavigationRequestRef> StayAtPlace(Ref<GameServerClient> gameServerClient, PlaceScreens screens,
                                          CancelToken ct) {
    while (true) {
        const auto next = UntilCalledAway(gameServerClient, screens, ct);
        co_await next.Ended();
        if (!next.HasFailed()) co_return next.Result();
        next.MarkObserved();
        // Either throws on, which ends the stay, or returns, and the screens begin again with new
        // handlers and a new token.
        co_await UiHelper::TryHandleExceptionOrThrow(next.Failure());
    }
}

Task<> ShowMap(CancelToken ct) {
    // Subscribed before Open, so a close that follows at once is not missed.
    const auto closed = IWorldMap::Instance->OnClose.Next(std::move(ct));
    IWorldMap::Instance->Open();
    return closed;
}
