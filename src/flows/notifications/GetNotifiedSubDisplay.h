// What the banner shows in one of its states. A panel need not have all buttons.
#pragma once
#include "foundation/Scopes.h"
#include "foundation/ui/TextLocalizer.h"
#include "ui/QvrButton.h"

class GetNotifiedSubDisplay final : public Component {
public:
    Event<> EnableClicked, DismissClicked, AppSettingsClicked;

    void SetLocalizedString(const Ref<LocalizedString>& text) { _primaryTextLocalizer->SetLocalizedString(text.Get()); }
    void SetDismissable(bool dismissable) { Set(_dismissable, dismissable); }
    void SetAppSettingsButtonVisible(bool isVisible) { Set(_appSettingsButtonVisible, isVisible); }
    RuntimeSetupCleanUpScope LoadingScope();

    void Awake() override;
    FIELDS(GetNotifiedSubDisplay, _enableButton, _dismissButton, _appSettingsButton, _loadingRoot,
           _primaryTextLocalizer)

private:
    void Set(bool& state, bool value);
    void Refresh();
    Ref<QvrButton> _enableButton, _dismissButton, _appSettingsButton;
    Ref<SceneObject> _loadingRoot;
    Ref<TextLocalizer> _primaryTextLocalizer;
    bool _loading = false, _dismissable = false, _appSettingsButtonVisible = false;
};
