// What every view must keep: keys and gamepads get everywhere that fingers get, and a colour changes in one place.
#include "cooker/Checks.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Palette.h"
#include "engine/assets/Template.h"
#include "engine/controls/Selectable.h"
#include "engine/data/ContentStyle.h"

namespace cook {
namespace {

// What is dragged over is a surface, not a control.
bool TakesClicks(const SceneObject& object) {
    return object.GetComponent<IPointerClickHandler>() && !object.GetComponent<IDragHandler>();
}

// The palette's names by their colours, as templates would write these out: "#C8FF2E and perhaps a share after that.
std::map<std::string, std::string, std::greater<>> NamesOfColours() {
    std::map<std::string, std::string, std::greater<>> names;
    if (!Assets::Exists("ui/palette")) return names;  // content without an interface
    for (const auto& [name, colour] : HeldAsset<Palette>("ui/palette")->Colours) {
        auto written = ToJson(colour, ContentStyle::Instance());
        written.pop_back();
        auto& known = names[written];
        known += (known.empty() ? "" : "\" or \"") + name;
    }
    return names;
}

const bool Known = AddCheck([](Findings& findings) {
    const auto read = Assets::Reader();
    const auto names = NamesOfColours();
    for (const auto& key : Assets::HeldKeys()) {
        if (!key.starts_with("ui/")) continue;
        auto& asset = Assets::LoadNow<Asset>(key);
        if (const auto* view = dynamic_cast<const Template*>(&asset)) {
            const auto text = read(key).bytes;
            const auto named = std::ranges::find_if(names, [&](const auto& one) { return text.contains(one.first); });
            if (named != names.end())
                findings.Add(key, named->first + "\" has a name in ui/palette: \"" + named->second + "\"");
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
