// Tells the player which music begins: a card that comes and goes by itself. Flows hold a scope of it while they run.
#pragma once
#include "foundation/Scopes.h"

struct Track;

class TrackPresenter {
public:
    // The track of now at once, unless it was shown before, then each that starts.
    static Scope PresentScope(CancelToken ct);
    static Scope SuppressScope();  // the card goes; what starts meanwhile is not shown later, either

private:
    static void Present(const Track* track, const CancelToken& ct);
};
