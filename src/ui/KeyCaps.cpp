#include "ui/KeyCaps.h"

#include <sstream>

#include "engine/assets/Template.h"
#include "engine/ui/Label.h"

REGISTER_TYPE(KeyCaps);

void KeyCaps::Show(const std::string& names) {
    _names = names;
    for (auto* cap : std::vector(Owner().Children().begin(), Owner().Children().end())) Destroy(cap);
    std::istringstream words(names);
    for (std::string name; words >> name;) {
        const auto own = "ui/kit/caps/" + name;
        const bool hasOwn = Assets::Exists(own);
        auto& cap = InstantiateAsset(hasOwn ? own : "ui/kit/KeyCap", &Owner());
        if (!hasOwn) cap.GetInChildren<Label>(true)->SetText(Label::Literal(name));
    }
}

float KeyCaps::Preferred(int axis) {
    return Owner().GetComponent<LinearLayoutGroup>()->Preferred(axis) * Owner().LocalScale()[axis];
}
