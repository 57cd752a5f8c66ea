// The few settings that matter at the wheel, over the drive.
#pragma once
#include "foundation/Scopes.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"

class QuickSettingsScreen final : public AnimatedScreen {
public:
    static Task<> Show(CancelToken ct = {});  // until the player closes it

    Event<> OnClose;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(QuickSettingsScreen, AnimatedScreen, _closeButton)

private:
    void Setup();
    Ref<QvrButtonBase> _closeButton;
    Scope _backHandler;
};
