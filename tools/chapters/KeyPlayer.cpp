#include "tools/chapters/KeyPlayer.h"

#include <SDL.h>
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <set>

#include "engine/controls/Focus.h"
#include "engine/controls/Selectable.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/HitTest.h"
#include "ui/AnimatedScreen.h"

KeyPlayer::KeyPlayer(TestPlayer& player, bool hasGamepad) : _player(player), _hasGamepad(hasGamepad) {
    if (hasGamepad) Devices::SetPresent(DeviceKind::Gamepad, true, "Quayside Pad 2");
    player.SteersByGamepad = hasGamepad;
}

// For one frame: on a busy machine more of them are long enough for a held arrow to go on.
static void PressIn(TestPlayer& player, const std::string& key) {
    Devices::Write(key, 1);
    player.Live(1);
    Devices::Write(key, 0);
    player.Live(7);
}

void KeyPlayer::Press(const std::string& key, const std::string& button) {
    PressIn(_player, _hasGamepad ? button : key);
}

void KeyPlayer::Move(Vec2 direction) {
    _hasMoved = true;
    const std::string way = direction.x > 0 ? "right" : direction.x < 0 ? "left" : direction.y > 0 ? "up" : "down";
    Press("<Keyboard>/" + way + "Arrow", "<Gamepad>/dpad/" + way);
}

static std::string NameOf(const Selectable& control) {
    auto* label = control.Owner().GetInChildren<Label>();
    return control.Owner().Name() + (label ? " \"" + label->VisibleText() + "\"" : "");
}

static void ExpectBesideHeader() {
    const auto* begun = Focus::Selected();
    if (begun && Focus::IsShown() && begun->Owner().GetInParents<FocusAside>())
        throw TestPlayer::GaveUp("The keys begin in the header, on " + NameOf(*begun));
}

// Mouse and keys alike press what lies on top.
static void ExpectClearOfHeader() {
    const auto isHeader = [](const SceneObject* object) {
        const auto* aside = object->GetInParents<FocusAside>();
        return aside && aside->IsHeader;
    };
    for (const auto* control : Scenes::FindAll<Selectable>()) {
        const auto hits = HitTest::All(TestPlayer::MiddleOf(control->Owner()));
        const auto below = std::ranges::find_if_not(hits, isHeader);
        if (below != hits.begin() && below != hits.end() && (*below)->IsChildOf(control->Owner()))
            throw TestPlayer::GaveUp("The header lies over " + NameOf(*control));
    }
}

static bool IsChosen(const Selectable& control) {
    return std::ranges::any_of(control.Owner().Components(), [](const Component* component) {
        const auto* choice = component->As<IFocusChoice>();
        return choice && choice->IsChosen();
    });
}

void KeyPlayer::ExpectGoodBeginning() {
    ExpectBesideHeader();
    ExpectClearOfHeader();
    const auto* begun = Focus::Selected();
    if (!begun || !Focus::IsShown() || begun->TakesFocusFirst) return;
    for (const auto* control : Canvas::Of(*begun)->Root().Owner().GetAllInChildren<Selectable>())
        if ((control->TakesFocusFirst || (IsChosen(*control) && !IsChosen(*begun))) && Focus::Reaches(*control))
            throw TestPlayer::GaveUp(fmt::format("The keys begin on {}, not on {}", NameOf(*begun), NameOf(*control)));
}

void KeyPlayer::WatchBeginnings(TestPlayer& player) {
    player.BeforeTouch = [&player, known = std::vector<Ref<AnimatedScreen>>()]() mutable {
        const auto isKnown = [&](const AnimatedScreen* screen) {
            return std::ranges::any_of(known, [&](const auto& each) { return each.Get() == screen; });
        };
        const auto screens = Scenes::FindAll<AnimatedScreen>();
        if (!Focus::HasKeys() || std::ranges::all_of(screens, isKnown)) return;
        known.assign(screens.begin(), screens.end());
        if (!Focus::IsShown()) PressIn(player, "<Keyboard>/leftArrow");
        player.Live(12);  // the focus looks for new views now and then
        ExpectGoodBeginning();
    };
}

void KeyPlayer::GoOn(const std::string& text) {
    _player.Read(text);
    _player.Live(60);
    ExpectGoodBeginning();
    Submit();
}

void KeyPlayer::Choose(const std::string& text) {
    _player.Read(text);
    ChooseControl("\"" + text + "\"", [&](const Selectable& control) {
        const auto* label = _player.Find(text);
        return label && label->Owner().IsChildOf(control.Owner());
    });
}

void KeyPlayer::ChooseButton(const std::string& name) {
    ChooseControl("button " + name, [&](const Selectable& control) { return control.Owner().Name() == name; });
}

void KeyPlayer::ChooseControl(const std::string& what, const std::function<bool(const Selectable&)>& isIt) {
    _player.Live(60);
    if (!std::exchange(_hasMoved, false)) ExpectBesideHeader();
    Ref<const Selectable> wanted;  // screens may make it anew on the way
    const auto look = [&] {
        for (const auto* control : Scenes::FindAll<Selectable>())
            if (isIt(*control) && Focus::Reaches(*control)) wanted = control;
        if (!wanted) throw TestPlayer::GaveUp("No key reaches " + what);
    };
    look();
    if (!Focus::IsShown()) Move({0, -1});  // which only shows where it is
    std::set<std::pair<const Selectable*, int>> tried;
    for (int steps = 0; steps < 60; ++steps) {
        const auto* now = Focus::Selected();
        if (now && isIt(*now)) return Submit();
        if (!now) throw TestPlayer::GaveUp("The keys are nowhere on the way to " + what);
        if (!wanted) look();
        const Vec2 way = TestPlayer::MiddleOf(wanted->Owner()) - TestPlayer::MiddleOf(now->Owner());
        const Vec2 across{way.x > 0 ? 1 : -1, 0}, along{0, way.y > 0 ? 1 : -1};
        const bool isAcross = std::abs(way.x) > std::abs(way.y);
        const std::array ways{isAcross ? across : along, isAcross ? along : across, isAcross ? -along : -across,
                              isAcross ? -across : -along};
        const auto untried = std::ranges::find_if(
            ways, [&](const Vec2& each) { return tried.emplace(now, int(each.x) * 2 + int(each.y)).second; });
        if (untried == ways.end()) break;
        Move(*untried);
    }
    throw TestPlayer::GaveUp(fmt::format("The arrows do not lead to {}, only to {}", what,
                                         Focus::Selected() ? NameOf(*Focus::Selected()) : "nothing"));
}

void KeyPlayer::Write(const std::string& text) {
    _player.WaitFor("cursor", [] { return Devices::WritingArea().has_value(); });
    _player.Live(1);
    _player.Write(text);
}
