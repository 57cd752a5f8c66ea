/*
 * Remembers under each hub's name which control was selected when the hub was taken down, and
 * marks that control as the focus choice when a hub of that name awakes.
 */
#include "customisation/HubScreen.h"

#include "engine/controls/Focus.h"
#include "engine/core/PerRun.h"

namespace {

class LastWay final : public Component, public IFocusChoice {
    bool IsChosen() const override { return true; }
};

PerRun<std::map<std::string, std::string>> LastWays;  // in each hub, the path of a control

}  // namespace

void HubScreen::Awake() {
    const auto last = LastWays->find(Owner().Name());
    if (last == LastWays->end()) return;
    if (auto* control = Owner().FindChild(last->second)) control->AddComponent<LastWay>();
}

Task<> HubScreen::PreDisposeDestroyAsync() {
    const auto* selected = Focus::Selected();
    // The path is kept relative to the hub, and the 1 skips the slash: under "A/Hub",
    // "A/Hub/List/Tyres" becomes "List/Tyres".
    if (selected && selected->Owner().IsChildOf(Owner()))
        (*LastWays)[Owner().Name()] = selected->Owner().Path().substr(Owner().Path().size() + 1);
    return CustomisationScreen::PreDisposeDestroyAsync();
}
