// What every view must keep, so that keys and gamepads get everywhere that fingers get.
#include "cooker/Checks.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/controls/Selectable.h"

namespace cook {
namespace {

// What is dragged over is a surface, not a control.
bool TakesClicks(const SceneObject& object) {
    return object.GetComponent<IPointerClickHandler>() && !object.GetComponent<IDragHandler>();
}

const bool Known = AddCheck([](Findings& findings) {
    for (const auto& key : Assets::HeldKeys()) {
        if (!key.starts_with("ui/")) continue;
        auto& asset = Assets::LoadNow<Asset>(key);
        if (const auto* view = dynamic_cast<const Template*>(&asset)) {
            view->Root().EachInHierarchy([&](const SceneObject& object) {
                if (TakesClicks(object) && !object.GetComponent<Selectable>())
                    findings.Add(key, "\"" + object.Path() + "\" takes clicks but no focus: give it a Selectable");
                const auto* control = object.GetComponent<Selectable>();
                if (control && control->TakesFocus && !control->TakesFocusFirst && control->ShownWhileFocused.empty())
                    findings.Add(key, "\"" + object.Path() + "\" does not show that it has the focus");
            });
        }
        Assets::Release(&asset);
    }
});

}  // namespace
}  // namespace cook
