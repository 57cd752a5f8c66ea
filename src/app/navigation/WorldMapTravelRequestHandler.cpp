/*
 * Turns a choice on the world map into the end of the current place. The constructor listens to
 * the map, and each choice starts a task that blackens the screen and then completes the place's
 * pending way out.
 */
#include "app/navigation/WorldMapTravelRequestHandler.h"

#include "engine/frame/App.h"
#include "ui/BlackoutScreen.h"

WorldMapTravelRequestHandler::WorldMapTravelRequestHandler(ProceedTcs completionSource) {
    if (!IWorldMap::Instance) return;
    // The lambda copies the completion and not this: the handler can be gone with its place while
    // the task still runs.
    _subscription = IWorldMap::Instance->OnNavRequestGenerated.Subscribe(
        [completionSource](const QvrNavigationRequestRef& request) { Travel(completionSource, request).Forget(); });
}

WorldMapTravelRequestHandler::~WorldMapTravelRequestHandler() {
    if (App::IsPlaying() && IWorldMap::Instance) IWorldMap::Instance->Close(true);
}

Task<> WorldMapTravelRequestHandler::Travel(ProceedTcs completionSource, QvrNavigationRequestRef travelRequest) {
    co_await WithScopes([=](this auto, AsyncScopes& scopes) -> Task<> {
        scopes.Add(co_await BlackoutScreen::Instance()->ShowScopeAsync());
        completionSource.TrySet(travelRequest);  // the place ends within this call, while the cover is black
    });
}
