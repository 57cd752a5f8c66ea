// Who made the game, and its music.
#pragma once
#include "engine/ui/Label.h"
#include "foundation/Scopes.h"
#include "ui/AnimatedScreen.h"

class SettingsCreditsScreen final : public AnimatedScreen {
public:
    // Ends when OnBack is raised; there is no result to hand over.
    static Task<> Show(CancelToken ct);

    Event<> OnBack;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(SettingsCreditsScreen, AnimatedScreen, _musicCredits)

private:
    void Setup();
    Ref<Label> _musicCredits;
    // Held from Setup until the base class has finished its part of the teardown.
    Scope _headerShowRequest;
};
