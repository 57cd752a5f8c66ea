// Keys and buttons side by side, by their names: "A D Or Left Right". Those in content/ui/kit/caps have a look of their
// own, any other name is written on a plain key. A scaled row takes as much room as is seen of it.
#pragma once
#include <string>

#include "engine/ui/LayoutGroup.h"

// One key. A single letter stands for the place where American keyboards have it: the cap says what is printed there.
class KeyCap final : public Component {
public:
    void SetKey(std::string key);  // none: the label has a text of its own
    const std::string& Key() const { return _key; }
    void OnEnable() override;
    void OnDisable() override { _onKeysChanged.End(); }
    FIELDS(KeyCap, _key)

private:
    void Show();
    std::string _key;
    Subscription _onKeysChanged;
};

class KeyCaps final : public Component, public ILayoutElement {
public:
    void Awake() override { Show(_names); }
    void Show(const std::string& names);  // in place of those before

    float Min(int axis) override { return Preferred(axis); }
    float Preferred(int axis) override;
    int Priority() override { return 2; }  // before the row itself
    FIELDS(KeyCaps, _names)

private:
    std::string _names;
};
