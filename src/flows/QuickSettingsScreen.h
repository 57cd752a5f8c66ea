// The few settings that matter at the wheel, over the drive.
#pragma once
#include "foundation/Scopes.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"

class CarManager;

class QuickSettingsScreen final : public AnimatedScreen {
public:
    static Task<> Show(CancelToken ct = {});                               // until the player closes it
    static Task<> ShowToDriver(Ref<CarManager> car, CancelToken ct = {});  // which brakes meanwhile

    // The back key opens it while the player drives.
    static Scope ByBackKey(Ref<CarManager> car, CancelToken ct);

    Event<> OnClose;
    FIELDS_OF_DERIVED(QuickSettingsScreen, AnimatedScreen, _closeButton)

private:
    void Setup();
    Ref<QvrButtonBase> _closeButton;
};
