/*
 * Builds a row of key caps from a string of names. KeyCaps::Show makes one child per word, and
 * each plain KeyCap writes its own label again whenever the key names change.
 */
#include "ui/KeyCaps.h"

#include <sstream>

#include "engine/assets/Template.h"
#include "engine/input/KeyNames.h"
#include "engine/ui/Label.h"

REGISTER_TYPE(KeyCap);
REGISTER_TYPE(KeyCaps);

void KeyCap::OnEnable() {
    _onKeysChanged = KeyNames::OnChanged.Subscribe([this] { Show(); });
    Show();
}

void KeyCap::SetKey(std::string key) {
    _key = std::move(key);
    Show();
}

void KeyCap::Show() {
    if (_key.empty()) return;
    // Only single characters are translated; a name such as "Left" is written as it stands.
    const auto name = _key.size() == 1 ? KeyNames::Of(_key[0]) : _key;
    Owner().GetInChildren<Label>(true)->SetText(Label::Literal(name));
}

void KeyCaps::Show(const std::string& names) {
    _names = names;
    // Loops over a copy of the children, so destroying them can't disturb the iteration.
    for (auto* cap : std::vector(Owner().Children().begin(), Owner().Children().end())) Destroy(cap);
    std::istringstream words(names);
    for (std::string name; words >> name;) {
        const auto own = "ui/kit/caps/" + name;
        const bool hasOwn = Assets::Exists(own);
        if (hasOwn)
            InstantiateAsset(own, &Owner());
        else
            InstantiateAsset<KeyCap>("ui/kit/KeyCap", &Owner()).SetKey(name);
    }
}

float KeyCaps::Preferred(int axis) {
    // A preferred width of 200 at scale 0.5 asks for 100.
    return Owner().GetComponent<LinearLayoutGroup>()->Preferred(axis) * Owner().LocalScale()[axis];
}
