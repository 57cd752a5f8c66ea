/*
 * Plays by arrow keys or the gamepad's cross and checks that screens can be used that way. Choose
 * and ChooseButton both lead to ChooseControl, which walks the focus step by step to the wanted
 * control and submits it. The checks are functions that return a complaint, or an empty text if
 * they find none; ExpectNothing repeats them for a while before it throws. WatchScreens hangs the
 * same checks on the player's touches, so chapters played by finger test the keys along the way.
 */
#include "tools/chapters/KeyPlayer.h"

#include <SDL.h>
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <set>

#include "engine/controls/Focus.h"
#include "engine/controls/FocusWays.h"
#include "engine/controls/ScrollRect.h"
#include "engine/controls/Selectable.h"
#include "engine/controls/Slider.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/HitTest.h"
#include "ui/AnimatedScreen.h"
#include "ui/GlobalBack.h"
#include "ui/HotKey.h"

KeyPlayer::KeyPlayer(TestPlayer& player, bool hasGamepad) : _player(player), _hasGamepad(hasGamepad) {
    if (hasGamepad) Devices::SetPresent(DeviceKind::Gamepad, true, "Quayside Pad 2");
    player.SteersByGamepad = hasGamepad;
}

// For one frame: on a busy machine more of them are long enough for a held arrow to go on.
static void PressIn(TestPlayer& player, const std::string& key) {
    Devices::Write(key, 1);
    player.Live(1);
    Devices::Write(key, 0);
    // The focus gets time to move before the caller looks where it stands.
    player.Live(7);
}

void KeyPlayer::Press(const std::string& key, const std::string& button) {
    PressIn(_player, _hasGamepad ? button : key);
}

// Takes one step along one axis. Sideways wins if both are set, and up is positive: {0, -1}
// presses down.
void KeyPlayer::Move(Vec2 direction) {
    // After a move the focus may stand in the header by the player's own doing, so ChooseControl
    // then skips that check.
    _hasMoved = true;
    const std::string way = direction.x > 0 ? "right" : direction.x < 0 ? "left" : direction.y > 0 ? "up" : "down";
    Press("<Keyboard>/" + way + "Arrow", "<Gamepad>/dpad/" + way);
}

static std::string NameOf(const Selectable& control) {
    auto* label = control.Owner().GetInChildren<Label>();
    return control.Owner().Name() + (label ? " \"" + label->VisibleText() + "\"" : "");
}

// ------------------------------------------------------------------------------------------ what is wrong, if anything

static std::string BegunInHeader() {
    const auto* begun = Focus::Selected();
    const bool isInHeader = begun && Focus::IsShown() && begun->Owner().GetInParents<FocusAside>();
    return isInHeader ? "The keys begin in the header, on " + NameOf(*begun) : "";
}

static std::string BegunElsewhere() {
    // Complains if another control on the same canvas asks to be first, or is the chosen one while
    // this one is not. A start on a control that asks to be first is accepted, and so is one where
    // the better control cannot be reached.
    const auto* begun = Focus::Selected();
    if (!begun || !Focus::IsShown() || begun->TakesFocusFirst) return {};
    for (const auto* control : Canvas::Of(*begun)->Root().Owner().GetAllInChildren<Selectable>())
        if ((control->TakesFocusFirst || (FocusWays::IsChosen(*control) && !FocusWays::IsChosen(*begun))) &&
            control->TakesFocus && Focus::Reaches(*control))
            return fmt::format("The keys begin on {}, not on {}", NameOf(*begun), NameOf(*control));
    return {};
}

// Mouse and keys alike press what lies on top.
static std::string BelowHeader() {
    const auto isHeader = [](const SceneObject* object) {
        const auto* aside = object->GetInParents<FocusAside>();
        return aside && aside->IsHeader;
    };
    for (const auto* control : Scenes::FindAll<Selectable>()) {
        // Looks for the first hit that is not part of a header. With header, label and background
        // under the point, that is the label; if it belongs to this control, the header covers it.
        // If it is the very first hit, nothing lies over it.
        const auto hits = HitTest::All(TestPlayer::MiddleOf(control->Owner()));
        const auto below = std::ranges::find_if_not(hits, isHeader);
        if (below != hits.begin() && below != hits.end() && (*below)->IsChildOf(control->Owner()))
            return "The header lies over " + NameOf(*control);
    }
    return {};
}

// Its list stands as it does once the focus is there.
static Scope Reveal(const Selectable& control) {
    const auto* list = control.Owner().GetInParents<ScrollRect>();
    if (!list || !list->Content) return {};
    const Rect view = list->View().GetRect(), area = RectTransform::Of(control).RectIn(list->View());
    const Vec2 before = list->Content->AnchoredPosition();
    // How far the control sticks out at either end. With a view from 0 to 100 and a control from
    // 120 to 150, the first part is 0 and the second -50, so the content moves by -50.
    const Vec2 way = glm::max(view.Min() - area.Min(), Vec2{0}) + glm::min(view.Max() - area.Max(), Vec2{0});
    // The two flags act as 0 or 1 and hold still an axis that the list does not scroll.
    list->Content->SetAnchoredPosition(before + way * Vec2{list->Horizontal, list->Vertical});
    return Scope([content = list->Content, before] { content->SetAnchoredPosition(before); });
}

// Follows the ways from control to control without pressing anything, so the focus stays where it
// is. The set of those found also ends the walk where arrows lead in circles.
static std::set<const Selectable*> LedToByArrows() {
    std::set<const Selectable*> found;
    for (std::vector ahead{Focus::Selected()}; !ahead.empty();) {
        auto* from = ahead.back();
        ahead.pop_back();
        // Null stands for no selection or no neighbour and is dropped here, once for both.
        if (!from || !found.insert(from).second) continue;
        // Must last until the neighbours have been asked for, since they depend on where the list
        // stands.
        const Scope revealed = Reveal(*from);
        const auto* slider = dynamic_cast<const Slider*>(from);  // takes the arrows along it for itself
        // Relies on the order of the enum, in which the sideways directions come first.
        const bool isAcross = slider && slider->Towards <= Slider::Direction::RightToLeft;
        // For a sideways slider only up and down are followed, for an upright one only left and
        // right.
        for (const Vec2& way : {Vec2{-1, 0}, {1, 0}, {0, -1}, {0, 1}})
            if (!slider || (way.x != 0) != isAcross) ahead.push_back(FocusWays::Next(*from, way));
    }
    return found;
}

// Of all that a finger can press. Where no arrow leads, the control has a key of its own or names the one that does the
// same.
static std::string OutOfReach() {
    const auto led = LedToByArrows();
    // An empty name is accepted as it stands; a given one must belong to a control that the arrows
    // do reach.
    const auto isPressedElsewhere = [&](const FocusElsewhere& elsewhere) {
        return elsewhere.Control.empty() ||
               std::ranges::any_of(led, [&](const auto* each) { return each->Owner().Name() == elsewhere.Control; });
    };
    const auto isReached = [&](const Selectable* control) {
        const auto* elsewhere = control->Owner().GetComponent<FocusElsewhere>();
        return led.contains(control) || control->Owner().GetComponent<HotKey>() ||
               (elsewhere && isPressedElsewhere(*elsewhere));
    };
    std::string missing;
    // Gathers them all instead of stopping at the first, one line each with its path, so that one
    // run shows the whole gap.
    for (const auto* control : Scenes::FindAll<Selectable>())
        if (Focus::Reaches(*control) && !isReached(control))
            missing += fmt::format("\n  {}: {}", control->Owner().Path(), NameOf(*control));
    return missing.empty() ? missing : "The arrows never lead to" + missing;
}

static std::string NoWayBack() {
    // Names of the objects, compared in full; a button with a longer name is not looked at.
    static constexpr std::array names{"Back", "Close", "Leave"};
    for (const auto* control : Scenes::FindAll<Selectable>())
        if (std::ranges::count(names, control->Owner().Name()) && Focus::Reaches(*control) &&
            !GlobalBack::LeadsAnywhere())
            return "The back key does nothing beside " + NameOf(*control);
    return {};
}

// What is on its way just now may still arrive.
static void ExpectNothing(TestPlayer& player, const std::function<std::string()>& find) {
    std::string found = find();
    // Looks once at once and then up to five times more, 12 frames apart, so a complaint must last
    // 60 frames to count.
    for (int looks = 0; !found.empty() && looks < 5; ++looks) player.Live(12), found = find();
    if (!found.empty()) throw TestPlayer::GaveUp(found);
}

void KeyPlayer::ExpectGoodBeginning(TestPlayer& player) {
    for (const auto& find : {&BegunInHeader, &BegunElsewhere, &BelowHeader}) ExpectNothing(player, find);
}

void KeyPlayer::ExpectWholeReach(TestPlayer& player) {
    // Screens already checked, shared by the whole run. A screen is known by the paths of its
    // reachable controls, so one that gains a button is checked again. It is never deleted, which
    // spares it the order of destruction at the end of the program.
    static auto& known = *new std::set<std::string>;
    std::string screen;
    for (const auto* control : Scenes::FindAll<Selectable>())
        if (Focus::Reaches(*control)) screen += control->Owner().Path() + "\n";
    // Keys are asked about first: otherwise a screen seen without them would be noted as known and
    // never checked.
    if (!Focus::HasKeys() || !known.insert(screen).second) return;
    // The walk begins at the selected control, so the focus has to be shown before it.
    if (!Focus::IsShown()) PressIn(player, "<Keyboard>/leftArrow");
    player.Live(12);  // the focus looks for new views now and then
    ExpectNothing(player, &OutOfReach);
    ExpectNothing(player, &NoWayBack);
}

void KeyPlayer::WatchScreens(TestPlayer& player) {
    player.BeforeTouch = [&player, known = std::vector<Ref<AnimatedScreen>>()]() mutable {
        const auto isKnown = [&](const AnimatedScreen* screen) {
            return std::ranges::any_of(known, [&](const auto& each) { return each.Get() == screen; });
        };
        if (!Focus::HasKeys()) return;
        ExpectWholeReach(player);
        const auto screens = Scenes::FindAll<AnimatedScreen>();
        // As long as nothing new shows, the old list stays: after A with B, a moment of A alone
        // does not make B new again.
        if (std::ranges::all_of(screens, isKnown)) return;
        // Noted before the checks run. Screens that are gone by now drop out and count as new if
        // they return.
        known.assign(screens.begin(), screens.end());
        if (!Focus::IsShown()) PressIn(player, "<Keyboard>/leftArrow");
        player.Live(12);
        ExpectGoodBeginning(player);
    };
}

// Submits whatever the focus began on. The text only shows that the screen has come, so this suits
// screens whose first control is the right one.
void KeyPlayer::GoOn(const std::string& text) {
    _player.Read(text);
    _player.Live(60);
    ExpectGoodBeginning(_player);
    ExpectWholeReach(_player);
    Submit();
}

void KeyPlayer::Choose(const std::string& text) {
    _player.Read(text);
    ChooseControl("\"" + text + "\"", [&](const Selectable& control) {
        // Searched for anew at every look, as a label may be replaced while the focus travels.
        const auto* label = _player.Find(text);
        return label && label->Owner().IsChildOf(control.Owner());
    });
}

void KeyPlayer::ChooseButton(const std::string& name) {
    ChooseControl("button " + name, [&](const Selectable& control) { return control.Owner().Name() == name; });
}

// Steers by where the controls stand on the screen, not by a known path, and gives up after 60
// steps or when no untried way is left.
void KeyPlayer::ChooseControl(const std::string& what, const std::function<bool(const Selectable&)>& isIt) {
    _player.Live(60);
    if (!std::exchange(_hasMoved, false)) ExpectNothing(_player, &BegunInHeader);
    Ref<const Selectable> wanted;  // screens may make it anew on the way
    const auto look = [&] {
        for (const auto* control : Scenes::FindAll<Selectable>())
            if (isIt(*control) && control->TakesFocus && Focus::Reaches(*control)) wanted = control;
        if (!wanted) throw TestPlayer::GaveUp("No key reaches " + what);
    };
    look();
    if (!Focus::IsShown()) Move({0, -1});  // which only shows where it is
    ExpectWholeReach(_player);
    // Pairs of a control and a direction already taken from it, so the walk cannot go round in
    // circles.
    std::set<std::pair<const Selectable*, int>> tried;
    for (int steps = 0; steps < 60; ++steps) {
        const auto* now = Focus::Selected();
        if (now && isIt(*now)) return Submit();
        if (!now) throw TestPlayer::GaveUp("The keys are nowhere on the way to " + what);
        // The control was replaced on the way, so its successor is looked for; look throws if
        // there is none.
        if (!wanted) look();
        const Vec2 way = TestPlayer::MiddleOf(wanted->Owner()) - TestPlayer::MiddleOf(now->Owner());
        const Vec2 across{way.x > 0 ? 1 : -1, 0}, along{0, way.y > 0 ? 1 : -1};
        const bool isAcross = std::abs(way.x) > std::abs(way.y);
        // Best direction first, its opposite last. For a target 30 to the right and 80 below, the
        // order is down, right, left, up.
        const std::array ways{isAcross ? across : along, isAcross ? along : across, isAcross ? -along : -across,
                              isAcross ? -across : -along};
        // Inserting also tells whether the pair is new. Right becomes 2, left -2, up 1 and down
        // -1, so no two directions share a number.
        const auto untried = std::ranges::find_if(
            ways, [&](const Vec2& each) { return tried.emplace(now, int(each.x) * 2 + int(each.y)).second; });
        if (untried == ways.end()) break;
        Move(*untried);
    }
    throw TestPlayer::GaveUp(fmt::format("The arrows do not lead to {}, only to {}", what,
                                         Focus::Selected() ? NameOf(*Focus::Selected()) : "nothing"));
}

void KeyPlayer::Write(const std::string& text) {
    // Text needs an open field to go to, so nothing is written before there is a writing area.
    _player.WaitFor("cursor", [] { return Devices::WritingArea().has_value(); });
    _player.Live(1);
    _player.Write(text);
}
