#include "engine/controls/Focus.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <ranges>

#include "engine/controls/FocusWays.h"
#include "engine/controls/PressShield.h"
#include "engine/controls/ScrollRect.h"
#include "engine/controls/Selectable.h"
#include "engine/core/Time.h"
#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/HitTest.h"

REGISTER_TYPE(FocusArea);
REGISTER_TYPE(FocusAside);
REGISTER_TYPE(FocusElsewhere);

namespace {

struct State {
    Ref<Selectable> selected;
    Ref<Canvas> view;                      // the highest one with something to press
    Ref<Selectable> main;                  // its main button
    double pressedAt = -INFINITY;          // by a key, the last time
    double nextLook = 0;                   // whether there is another view
    bool isMoved = false;                  // the arrows led the focus where it is
    std::vector<Ref<Selectable>> earlier;  // where the focus was in the views below; the latest last
    Owned<PointerEvent> key;               // that is held
    Ref<Selectable> pressed;               // by it
    Ref<Selectable> last;                  // that a key pressed
    bool keysLead = false;
    bool tookKey = false;
    double nextStep = 0;  // when a held direction goes on
    Vec2 direction{0};
    bool isRepeating = false;
    std::vector<SteeringScope*> steering;
    std::vector<const FocusArea*> areas;  // that are on
};
constexpr double PauseBetweenLooks = 0.1;  // seconds

State& Now() {
    static auto& state = *new State;
    return state;
}

Vec2 ScreenCentre(const Selectable& control) {
    const auto& rectangle = RectTransform::Of(control);
    return rectangle.LocalToScreen(rectangle.GetRect().Centre());
}

// Whether the keys are the interface's there, though the player may be steering.
bool IsOpen(const FocusArea* area) {
    const auto& steering = Now().steering;
    return steering.empty() || (area && area->IsActiveAndEnabled() &&
                                (!area->WaitsForStandstill || std::ranges::all_of(steering, &SteeringScope::IsStill)));
}
bool IsOpen(const Selectable& control) {
    return Now().steering.empty() || IsOpen(control.Owner().GetInParents<FocusArea>());
}
bool ShowsOn(const Selectable& control) { return Now().keysLead && IsOpen(control); }
bool IsAnyOpen() {
    return Now().steering.empty() ||
           std::ranges::any_of(Now().areas, [](const FocusArea* area) { return IsOpen(area); });
}

// Whether a pointer would reach it, once the lists around it have scrolled there: dialogs and covers keep what is under
// them from the focus too.
bool IsReachable(const Selectable& control) {
    if (!control.IsActiveAndEnabled() || !control.IsInteractable() || !IsOpen(control)) return false;
    if (std::isinf(PressShield::TimeLeft(control.Owner()))) return false;
    Vec2 point = ScreenCentre(control);
    const SceneObject* seen = &control.Owner();
    for (const auto* object = &control.Owner(); object; object = object->Parent()) {
        const auto* list = object->GetComponent<ScrollRect>();
        if (!list || !list->IsActiveAndEnabled()) continue;
        const auto& view = list->View();
        const Rect area = view.OnScreen(view.GetRect());
        const Vec2 nearest = glm::clamp(point, area.Min() + Vec2{1}, area.Max() - Vec2{1});
        if (nearest != point) point = nearest, seen = &view.Owner();
    }
    // Beyond the edge of the screen nothing covers anything.
    const Rect screen{0, 0, Devices::ScreenSize().x, Devices::ScreenSize().y};
    const auto isHit = [&](Vec2 place) {
        const auto* hit = screen.Contains(place) ? HitTest::Topmost(place) : nullptr;
        return hit && hit->IsChildOf(*seen);
    };
    if (isHit(point)) return true;
    // What another view hides, or the screen's edge, is out of sight though a corner shows.
    const auto* canvas = Canvas::Of(control);
    const auto* cover = HitTest::Topmost(point);
    if (!canvas || !screen.Contains(point) || (cover && !cover->IsChildOf(canvas->Root().Owner()))) return false;
    // Of several that lie over each other a finger finds the corner that shows.
    const auto& rectangle = RectTransform::Of(control);
    const Vec2 aside = 0.35f * rectangle.Size();
    return seen == &control.Owner() &&
           std::ranges::any_of(
               std::array{aside, -aside, Vec2{aside.x, -aside.y}, Vec2{-aside.x, aside.y}},
               [&](Vec2 corner) { return isHit(rectangle.LocalToScreen(rectangle.GetRect().Centre() + corner)); });
}

bool MayTakeFocus(const Selectable& control) { return control.TakesFocus && IsReachable(control); }

std::vector<Selectable*> ReachableOn(const Canvas& view) {
    auto controls = view.Owner().GetAllInChildren<Selectable>();
    std::erase_if(controls, [](const auto* control) { return !MayTakeFocus(*control); });
    return controls;
}

Canvas* ViewOf(const Selectable& control) {
    auto* canvas = Canvas::Of(control);
    return canvas ? &canvas->Root() : nullptr;
}

// The highest view with something to press.
Canvas* HighestView() {
    for (auto* canvas : Canvas::All() | std::views::reverse) {
        if (canvas->Outer() || canvas->Owner().GetComponent<FocusAside>()) continue;
        const auto controls = canvas->Owner().GetAllInChildren<Selectable>();
        if (std::ranges::any_of(controls, [](const auto* control) { return MayTakeFocus(*control); })) return canvas;
    }
    return nullptr;
}

// Of several, e.g. tabs, the chosen one.
Selectable* MainButton(const Canvas& view) {
    Selectable* main = nullptr;
    for (auto* control : view.Owner().GetAllInChildren<Selectable>()) {
        if (!control->TakesFocusFirst || (main && !FocusWays::IsChosen(*control)) || !MayTakeFocus(*control)) continue;
        if (FocusWays::IsChosen(*control)) return control;
        main = control;
    }
    return main;
}

// Where a view without a main button begins: on what is chosen, or else next to the top left corner.
Selectable* FirstOf(std::vector<Selectable*> controls) {
    std::erase_if(controls, [](const auto* control) { return control->Owner().template GetInParents<FocusAside>(); });
    if (const auto chosen =
            std::ranges::find_if(controls, [](const auto* control) { return FocusWays::IsChosen(*control); });
        chosen != controls.end())
        return *chosen;
    const Vec2 corner{0, Devices::ScreenSize().y};
    const auto first = std::ranges::min_element(
        controls, {}, [&](const auto* control) { return glm::distance(corner, ScreenCentre(*control)); });
    return first == controls.end() ? nullptr : *first;
}

Rect OnScreen(const RectTransform& rectangle) { return rectangle.OnScreen(rectangle.GetRect()); }

// Whether it begins where the other one ends, or farther on.
bool IsBeyond(const Rect& area, const Rect& from, Vec2 direction) {
    const float slack = 1;  // pixels
    return glm::dot(direction.x + direction.y > 0 ? area.Min() - from.Max() : area.Max() - from.Min(), direction) >=
           -slack;
}

bool IsStraightAhead(const Rect& area, const Rect& from, Vec2 direction) {
    const int across = direction.x != 0 ? 1 : 0;
    return IsBeyond(area, from, direction) && area.Min()[across] < from.Max()[across] &&
           area.Max()[across] > from.Min()[across];
}

// Where the control lies around the views, not in one.
const FocusAside* AsideOf(const Selectable* control) {
    const auto* view = control ? ViewOf(*control) : nullptr;
    return view ? view->Owner().GetComponent<FocusAside>() : nullptr;
}

// Hidden by a list that the focus is not in.
bool IsScrolledAway(const Selectable& control, const Selectable* from) {
    const auto* list = control.Owner().GetInParents<ScrollRect>();
    if (!list || !list->IsActiveAndEnabled() || (from && from->Owner().IsChildOf(list->Owner()))) return false;
    const Rect area = OnScreen(RectTransform::Of(control)), view = OnScreen(list->View());
    return glm::any(glm::lessThan(area.Max(), view.Min())) || glm::any(glm::greaterThan(area.Min(), view.Max()));
}

// The control that lies best in a direction: near ones and straight ones first, then any that lies wholly beyond. A
// wide one straight ahead is not passed over because its middle lies aside, and left and right stay in a row. What
// stands aside in a view comes after all else that it has there, and what lies around the views after that; what a
// list hides comes last, unless the focus is in it. Left and right lead around the views only where something stands
// right beside, never into the header, and out of that only where it has nothing more.
Selectable* Next(const Selectable* from, const Rect& place, Vec2 direction) {
    struct Candidate {
        int rank;  // the first ones go first
        bool isFarAside;
        float score;
        Selectable* control;
    };
    std::vector<Candidate> candidates;
    const auto* home = AsideOf(from);
    const bool isAside = from && from->Owner().GetInParents<FocusAside>();
    for (auto* canvas : Canvas::All()) {
        for (auto* control : canvas->Owner().GetAllInChildren<Selectable>()) {
            if (control == from || !control->TakesFocus) continue;
            const Vec2 way = ScreenCentre(*control) - place.Centre();
            const float distance = glm::length(way), along = glm::dot(way, direction);
            const bool isFarAside = along <= 0.2f * distance;
            if (isFarAside && !IsBeyond(OnScreen(RectTransform::Of(*control)), place, direction)) continue;
            const auto* aside = AsideOf(control);
            if (!home && aside && direction.x != 0 &&
                (aside->IsHeader || !IsStraightAhead(OnScreen(RectTransform::Of(*control)), place, direction)))
                continue;
            const bool leaves = home ? home->IsHeader && direction.x != 0 && aside != home : aside != nullptr;
            const int rank = IsScrolledAway(*control, from)                            ? 3
                             : leaves                                                  ? 2
                             : !isAside && control->Owner().GetInParents<FocusAside>() ? 1
                                                                                       : 0;
            candidates.emplace_back(rank, isFarAside, -along / std::max(1.0f, distance * distance), control);
        }
    }
    std::ranges::stable_sort(candidates, {},
                             [](const Candidate& each) { return std::tuple(each.rank, each.isFarAside, each.score); });
    const Candidate* next = nullptr;
    const auto isBeforeNext = [&](const Candidate& each) {
        const Rect area = OnScreen(RectTransform::Of(*each.control));
        const Rect other = OnScreen(RectTransform::Of(*next->control));
        const bool leavesRow = direction.x != 0 && !IsStraightAhead(other, place, direction);
        return each.rank == next->rank && IsStraightAhead(area, place, direction) &&
               (leavesRow || IsBeyond(other, area, direction));
    };
    for (const auto& each : candidates)
        if ((!next || isBeforeNext(each)) && IsReachable(*each.control)) next = &each;
    return next ? next->control : nullptr;
}

Selectable& EntryAt(Selectable& next, const Selectable* from) {
    const auto* list = next.Owner().GetInParents<FocusEntry>();
    return list && !(from && from->Owner().IsChildOf(list->Owner())) ? list->EntryNear(next) : next;
}

// Those that only show something, e.g. a bill: the focus takes the others along.
std::vector<ScrollRect*> ListsToRead() {
    std::vector<ScrollRect*> lists;
    for (const auto* canvas : Canvas::All())
        if (!canvas->Outer() && !canvas->Owner().GetComponent<FocusAside>())
            std::ranges::copy(canvas->Owner().GetAllInChildren<ScrollRect>(), std::back_inserter(lists));
    std::erase_if(lists, [](const ScrollRect* list) {
        if (!list->IsActiveAndEnabled() || !list->Content || std::isinf(PressShield::TimeLeft(list->Owner())) ||
            !IsOpen(list->Owner().GetInParents<FocusArea>()))
            return true;
        const auto* hit = HitTest::Topmost(OnScreen(list->View()).Centre());
        return !hit || !hit->IsChildOf(list->Owner()) ||
               std::ranges::any_of(list->Content->Owner().GetAllInChildren<Selectable>(),
                                   [](const auto* control) { return control->TakesFocus; });
    });
    return lists;
}

// One that trembles at the border of a direction stays with the one that it had: otherwise each time would count.
Vec2 StickDirection(Vec2 before) {
    constexpr float least = 0.6f, hold = 0.2f;
    const Vec2 stick{Devices::Value("<Gamepad>/leftStick/x"), Devices::Value("<Gamepad>/leftStick/y")};
    const Vec2 pull = glm::abs(stick) + hold * glm::max(glm::sign(stick) * before, Vec2{0});
    if (std::max(pull.x, pull.y) < least) return Vec2{0};
    return pull.x > pull.y ? Vec2{std::copysign(1.0f, stick.x), 0} : Vec2{0, std::copysign(1.0f, stick.y)};
}

Vec2 HeldDirection(Vec2 before) {
    const auto isHeld = [](std::initializer_list<std::string_view> paths) {
        return std::ranges::any_of(paths, &Devices::IsPressed);
    };
    const Vec2 direction{float(isHeld({"<Keyboard>/rightArrow", "<Gamepad>/dpad/right"})) -
                             float(isHeld({"<Keyboard>/leftArrow", "<Gamepad>/dpad/left"})),
                         float(isHeld({"<Keyboard>/upArrow", "<Gamepad>/dpad/up"})) -
                             float(isHeld({"<Keyboard>/downArrow", "<Gamepad>/dpad/down"}))};
    return direction != Vec2{0} ? direction : StickDirection(before);
}

}  // namespace

Selectable* FocusWays::Next(const Selectable& from, Vec2 direction) {
    auto* next = ::Next(&from, OnScreen(RectTransform::Of(from)), direction);
    return next ? &EntryAt(*next, &from) : nullptr;
}
Vec2 FocusWays::Held() { return Now().direction; }
bool FocusWays::IsChosen(const Selectable& control) {
    return std::ranges::any_of(control.Owner().Components(), [](const Component* component) {
        const auto* choice = component->As<IFocusChoice>();
        return choice && choice->IsChosen();
    });
}

SteeringScope::SteeringScope() { Now().steering.push_back(this); }
SteeringScope::~SteeringScope() { std::erase(Now().steering, this); }

Selectable* Focus::Selected() {
    auto& selected = Now().selected;
    if (selected && !selected->HasFocus()) selected = nullptr;  // it was switched off
    return selected.Get();
}
bool Focus::HasKeys() {
    return Now().steering.empty() ||
           std::ranges::any_of(Now().areas, [](const auto* area) { return !area->WaitsForStandstill && IsOpen(area); });
}
bool Focus::Reaches(const Selectable& control) { return IsReachable(control); }
bool Focus::TookKey() { return Now().tookKey; }
bool Focus::IsRepeating() { return Now().isRepeating; }

void Focus::Select(Selectable* control) {
    auto* before = Selected();
    Now().selected = control;
    if (before && before != control) before->SetFocus(false);
    if (control) control->SetFocus(true, ShowsOn(*control));
}

bool Focus::IsShown() {
    const auto* selected = Selected();
    return selected && ShowsOn(*selected);
}

void Focus::FollowPointer(Selectable* control) {
    Now().keysLead = false;
    Select(control);
}

void Focus::GoTo(Selectable& control) {
    Select(&control);
    const auto& rectangle = RectTransform::Of(control);
    for (auto* object = control.Owner().Parent(); object; object = object->Parent())
        if (auto* list = object->GetComponent<ScrollRect>()) list->Reveal(rectangle);
}

// Where it has just been made, it finds its place only at the end of this frame.
void Focus::LeadTo(Selectable& control) {
    Now().keysLead = true;
    Now().nextLook = Time::UnscaledNow() + PauseBetweenLooks;
    GoTo(control);
}

// Where another view has come or become free, and where the control went or something lies over it. A main button that
// comes later gets the focus, too, if the player pressed for it or has not gone elsewhere.
void Focus::Begin() {
    constexpr double answer = 0.5;  // seconds
    auto& state = Now();
    state.nextLook = Time::UnscaledNow() + PauseBetweenLooks;
    const Ref<Canvas> view = HighestView();
    if (!view) return;
    auto* selected = Selected();
    auto* main = MainButton(*view);
    const bool isOther = view != state.view;
    const bool isWriting = selected && selected->TakesKeys();
    const bool isAwaited = !isWriting && (!state.isMoved || Time::UnscaledNow() - state.pressedAt < answer);
    const bool isBrought = main && main != state.main && isAwaited;
    state.main = main;
    const bool isPlaced = selected && (isWriting || IsReachable(*selected)) && ViewOf(*selected) == view;
    if (isPlaced && !isBrought) {  // perhaps by whoever showed it
        state.view = view;
        return;
    }
    if (!isOther && !isBrought && selected && IsReachable(*selected)) return;  // beside the view
    auto& earlier = state.earlier;
    std::erase_if(earlier, [](const auto& known) { return !known || !known->IsActiveAndEnabled(); });
    if (isOther && selected) earlier.emplace_back(selected);
    state.view = view;
    const auto isBack = [&](const auto& known) { return ViewOf(*known) == view && IsReachable(*known); };
    const auto known = std::ranges::find_if(earlier | std::views::reverse, isBack);
    auto* next = isOther && known != earlier.rend() ? known->Get() : main ? main : FirstOf(ReachableOn(*view));
    std::erase_if(earlier, [&](const auto& each) { return ViewOf(*each) == view; });
    state.isMoved = false;
    if (next) GoTo(*next);
}

PointerEvent* Focus::HeldKey() { return Now().key.get(); }

void Focus::PressKey(Selectable& control) {
    ReleaseKey(true);
    auto& state = Now();
    state.pressed = state.last = &control;
    state.key = MakeOwned<PointerEvent>();
    state.key->id = PointerEvent::Key;
    state.key->position = state.key->pressPosition = ScreenCentre(control);
    state.key->hit = &control.Owner();
    state.key->Press();
}

void Focus::ReleaseKey(bool isCancelled) {
    auto& state = Now();
    state.pressed = nullptr;
    const auto key = std::move(state.key);
    if (!key) return;
    state.pressedAt = Time::UnscaledNow();
    key->Release(isCancelled);
}

// Pressed at once, clicked when the key is let go: as with a finger.
void Focus::TakeSubmit() {
    auto& state = Now();
    const auto is = [&](bool (*test)(std::string_view)) {
        return test("<Keyboard>/enter") || test("<Gamepad>/buttonSouth") ||
               (state.steering.empty() && test("<Keyboard>/space"));
    };
    if (is(&Devices::WasReleased)) {
        const auto* selected = Selected();
        state.tookKey = bool(state.key);
        ReleaseKey(!selected || state.pressed != selected || !IsReachable(*selected));
    }
    if (!is(&Devices::WasPressed)) return;
    Begin();
    if (!std::exchange(state.keysLead, true)) {
        if (!state.main) return;
        GoTo(*state.main);
    }
    constexpr double doublePress = 0.3;  // seconds: its second half never presses what the first one brought
    auto* selected = Selected();
    if (!selected || !IsReachable(*selected) || PressShield::TimeLeft(selected->Owner()) > 0) return;
    if (selected == state.last || state.isMoved || Time::UnscaledNow() - state.pressedAt > doublePress)
        PressKey(*selected);
}

void Focus::TakeArrows() {
    auto& state = Now();
    const Vec2 direction = HeldDirection(state.direction);
    const double now = Time::RealNow();
    const bool isNew = direction != std::exchange(state.direction, direction);
    if (direction == Vec2{0} || (!isNew && now < state.nextStep)) return;
    state.nextStep = now + (isNew ? 0.4 : 0.12);
    state.isRepeating = !isNew;
    auto* selected = Selected();
    if (!selected || !IsReachable(*selected)) {
        state.keysLead = true;
        Begin();
        selected = Selected();
        if ((!selected || !IsReachable(*selected)) && !ListsToRead().empty()) Lead(nullptr, direction);
        return;
    }
    const bool isWriting = selected->TakesKeys();
    if (isWriting && selected->OnMove(direction)) return;
    const bool keysLed = std::exchange(state.keysLead, true) || isWriting;
    if (!keysLed || selected->OnMove(direction)) return;  // the first press only shows where it is
    for (auto* steps : ViewOf(*selected)->Owner().GetAllInChildren<FocusSteps>())
        if (steps->IsActiveAndEnabled() && steps->Take(*selected, direction)) return;
    Lead(selected, direction);
}

// To the next control. Lists with nothing to press scroll instead: where they lie in that direction, and where nothing
// else does. The focus may be nowhere, where a view has nothing else.
void Focus::Lead(const Selectable* from, Vec2 direction) {
    const Vec2 middle = Devices::ScreenSize() / 2.0f;
    const Rect place = from ? OnScreen(RectTransform::Of(*from)) : Rect{middle.x, middle.y, 0, 0};
    auto* next = Next(from, place, direction);
    const bool leaves = !next || (!AsideOf(from) && AsideOf(next));
    const auto lists = ListsToRead();
    for (auto* list : lists)
        if ((leaves || IsStraightAhead(OnScreen(list->View()), place, direction)) && list->Step(direction)) return;
    if (next)
        Now().isMoved = true, GoTo(EntryAt(*next, from));
    else if (AsideOf(from) && direction.y < 0 && !lists.empty())
        Select(nullptr);
}

void Focus::Update() {
    auto& state = Now();
    // Views that a key opens or closes show where the keys go on.
    for (const char* way : {"<Keyboard>/escape", "<Keyboard>/m", "<Keyboard>/l", "<Gamepad>/start", "<Gamepad>/select"})
        state.keysLead |= Devices::WasPressed(way) && !Devices::WritingArea();
    state.tookKey = false;
    if (IsAnyOpen()) {
        const auto* selected = Selected();
        if (!selected || !selected->TakesKeys()) TakeSubmit();
        TakeArrows();
        if (state.keysLead && Time::UnscaledNow() >= state.nextLook) Begin();
    } else {
        ReleaseKey(true);
        state.direction = HeldDirection(state.direction);
        state.nextStep = INFINITY;  // what is held when the keys come back moves nothing
    }
    if (auto* selected = Selected()) selected->SetFocus(true, ShowsOn(*selected));
}

void Focus::Reset() {
    auto& state = Now();
    const auto steering = std::move(state.steering);
    state = {};
    state.steering = steering;  // their holders still live
}

void FocusArea::OnEnable() { Now().areas.push_back(this); }
void FocusArea::OnDisable() { std::erase(Now().areas, this); }
