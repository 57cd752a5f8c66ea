/*
 * Shows the page of one tab and marks its toggle, starting with the tab chosen last. If that one
 * is not available, the available tab whose toggle stands first among its siblings takes its
 * place.
 */
#include "flows/settings/SettingsTabManager.h"

REGISTER_TYPE(SettingsTabManager);

void SettingsTabManager::Awake() {
    for (const auto& tab : _tabs) tab.Toggle->OnClick.Add(this, [this, key = tab.Key()] { Select(key); });
    Select(_lastSelectedKey);
}

void SettingsTabManager::Select(std::string key) {
    // Stored before the fallback below, so a tab that is missing only this time is still the one
    // remembered.
    _lastSelectedKey = key;
    const auto isThere = [&](const SettingsTab& tab) { return tab.Available() && tab.Key() == key; };
    if (std::ranges::none_of(_tabs, isThere)) {
        const SettingsTab* first = nullptr;
        for (const auto& tab : _tabs)
            if (tab.Available() &&
                (!first || tab.Toggle->Owner().SiblingIndex() < first->Toggle->Owner().SiblingIndex()))
                first = &tab;
        key = first ? first->Key() : "";
    }
    for (const auto& tab : _tabs) {
        tab.Toggle->SetState(tab.Key() == key, false);
        tab.Page->SetActive(tab.Key() == key);
    }
}
