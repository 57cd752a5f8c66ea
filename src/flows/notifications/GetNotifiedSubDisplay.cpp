#include "flows/notifications/GetNotifiedSubDisplay.h"

REGISTER_TYPE(GetNotifiedSubDisplay);

void GetNotifiedSubDisplay::Awake() {
    const auto bind = [this](const Ref<QvrButton>& button, Event<>& clicked) {
        if (button) button->OnClick().Add(this, [&clicked] { clicked(); });
    };
    bind(_enableButton, EnableClicked);
    bind(_dismissButton, DismissClicked);
    bind(_appSettingsButton, AppSettingsClicked);
    Refresh();
}

RuntimeSetupCleanUpScope GetNotifiedSubDisplay::LoadingScope() {
    return RuntimeSetupCleanUpScope([this] { Set(_loading, true); },
                                    [panel = Ref(this)] {
                                        if (panel) panel->Set(panel->_loading, false);
                                    });
}

void GetNotifiedSubDisplay::Set(bool& state, bool value) {
    if (std::exchange(state, value) != value) Refresh();
}

void GetNotifiedSubDisplay::Refresh() {
    if (_loadingRoot) _loadingRoot->SetActive(_loading);
    if (_dismissButton) _dismissButton->Owner().SetActive(_dismissable);
    if (_appSettingsButton) _appSettingsButton->Owner().SetActive(_appSettingsButtonVisible);
}
