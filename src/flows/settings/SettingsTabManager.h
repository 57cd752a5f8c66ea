// Which page of the settings shows. The next ones open where the player left the last.
#pragma once
#include "ui/QvrToggle.h"

class SettingsTabManager final : public Component {
public:
    // Its key is the name of the toggle's object. A tab whose toggle is inactive is not to be had.
    struct SettingsTab {
        Ref<QvrToggle> Toggle;
        Ref<SceneObject> Page;
        const std::string& Key() const { return Toggle->Owner().Name(); }
        bool Available() const { return Toggle->Owner().ActiveSelf(); }
        FIELDS(SettingsTab, Toggle, Page)
    };
    void Awake() override;
    FIELDS(SettingsTabManager, _tabs)

private:
    void Select(std::string key);
    static inline std::string _lastSelectedKey;  // also of the last run of the game
    std::vector<SettingsTab> _tabs;
};
