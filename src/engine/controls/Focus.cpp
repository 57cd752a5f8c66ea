#include "engine/controls/Focus.h"

#include <algorithm>

#include "engine/controls/ScrollRect.h"
#include "engine/controls/Selectable.h"
#include "engine/core/Time.h"
#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/HitTest.h"

REGISTER_TYPE(FocusArea);

namespace {

struct State {
    Ref<Selectable> selected;
    std::vector<Ref<Selectable>> earlier;  // the latest last
    Owned<PointerEvent> key;               // that is held
    Ref<Selectable> pressed;               // by it
    bool keysLead = false;
    bool tookKey = false;
    double nextStep = 0;  // when a held direction goes on
    Vec2 direction{0};
    std::vector<SteeringScope*> steering;
    std::vector<const FocusArea*> areas;  // that are on
};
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
    if (!control.TakesFocus || !control.IsActiveAndEnabled() || !control.IsInteractable() || !IsOpen(control))
        return false;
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
    const auto* hit = HitTest::Topmost(point);
    return hit && hit->IsChildOf(*seen);
}

// The control that lies best in a direction, near ones and straight ones first. Without a start, the topmost.
Selectable* Next(const Selectable* from, Vec2 direction) {
    std::vector<std::pair<float, Selectable*>> candidates;
    const Vec2 start = from ? ScreenCentre(*from) : Vec2{0, Devices::ScreenSize().y};
    for (auto* canvas : Canvas::All()) {
        for (auto* control : canvas->Owner().GetAllInChildren<Selectable>()) {
            if (control == from || !control->TakesFocus) continue;
            const Vec2 way = ScreenCentre(*control) - start;
            const float distance = glm::length(way), along = glm::dot(way, direction);
            if (from && along <= 0.2f * distance) continue;
            candidates.emplace_back(from ? -along / std::max(1.0f, distance * distance) : distance, control);
        }
    }
    std::ranges::stable_sort(candidates, {}, &std::pair<float, Selectable*>::first);
    for (const auto& [score, control] : candidates)
        if (IsReachable(*control)) return control;
    return nullptr;
}

Vec2 HeldDirection() {
    const auto isHeld = [](std::initializer_list<std::string_view> paths) {
        return std::ranges::any_of(paths, &Devices::IsPressed);
    };
    Vec2 direction{float(isHeld({"<Keyboard>/rightArrow", "<Gamepad>/dpad/right"})) -
                       float(isHeld({"<Keyboard>/leftArrow", "<Gamepad>/dpad/left"})),
                   float(isHeld({"<Keyboard>/upArrow", "<Gamepad>/dpad/up"})) -
                       float(isHeld({"<Keyboard>/downArrow", "<Gamepad>/dpad/down"}))};
    const Vec2 stick{Devices::Value("<Gamepad>/leftStick/x"), Devices::Value("<Gamepad>/leftStick/y")};
    if (direction == Vec2{0} && std::max(std::abs(stick.x), std::abs(stick.y)) > 0.6f)
        direction = std::abs(stick.x) > std::abs(stick.y) ? Vec2{std::copysign(1.0f, stick.x), 0}
                                                          : Vec2{0, std::copysign(1.0f, stick.y)};
    return direction;
}

}  // namespace

SteeringScope::SteeringScope() { Now().steering.push_back(this); }
SteeringScope::~SteeringScope() { std::erase(Now().steering, this); }

static void RememberAsEarlier(Selectable* control) {
    auto& earlier = Now().earlier;
    std::erase_if(earlier, [&](const auto& known) { return !known || known == control; });
    earlier.emplace_back(control);
}

Selectable* Focus::Selected() {
    auto& selected = Now().selected;
    if (selected && !selected->HasFocus()) {  // it was switched off
        RememberAsEarlier(selected.Get());
        selected = nullptr;
    }
    return selected.Get();
}
bool Focus::HasKeys() {
    return Now().steering.empty() ||
           std::ranges::any_of(Now().areas, [](const auto* area) { return !area->WaitsForStandstill && IsOpen(area); });
}
bool Focus::TookKey() { return Now().tookKey; }

void Focus::Select(Selectable* control) {
    auto* before = Selected();
    Now().selected = control;
    if (before && before != control) {
        RememberAsEarlier(before);
        before->SetFocus(false);
    }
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

void Focus::LeadTo(Selectable& control) {
    Now().keysLead = true;
    GoTo(control);
}

// Its control went, or something lies over it now.
void Focus::Recover() {
    const auto earlier = Now().earlier;
    for (auto known = earlier.rbegin(); known != earlier.rend(); ++known)
        if (*known && IsReachable(**known)) return GoTo(**known);
    for (auto* canvas : Canvas::All())
        for (auto* control : canvas->Owner().GetAllInChildren<Selectable>())
            if (control->TakesFocusFirst && IsReachable(*control)) return GoTo(*control);
}

PointerEvent* Focus::HeldKey() { return Now().key.get(); }

void Focus::PressKey(Selectable& control) {
    ReleaseKey(true);
    auto& state = Now();
    state.pressed = &control;
    state.key = MakeOwned<PointerEvent>();
    state.key->id = PointerEvent::Key;
    state.key->position = state.key->pressPosition = ScreenCentre(control);
    state.key->hit = &control.Owner();
    state.key->Press();
}

void Focus::ReleaseKey(bool isCancelled) {
    Now().pressed = nullptr;
    if (const auto key = std::move(Now().key)) key->Release(isCancelled);
}

// Pressed at once, clicked when the key is let go: as with a finger.
void Focus::TakeSubmit() {
    auto& state = Now();
    const auto is = [](bool (*test)(std::string_view)) {
        return test("<Keyboard>/enter") || test("<Gamepad>/buttonSouth");
    };
    auto* selected = Selected();
    if (is(&Devices::WasReleased)) {
        state.tookKey = bool(state.key);
        ReleaseKey(!selected || state.pressed != selected || !IsReachable(*selected));
    }
    if (!is(&Devices::WasPressed) || !std::exchange(state.keysLead, true)) return;
    if (selected && IsReachable(*selected)) PressKey(*selected);
}

void Focus::TakeArrows() {
    auto& state = Now();
    const Vec2 direction = HeldDirection();
    const double now = Time::RealNow();
    const bool isNew = direction != std::exchange(state.direction, direction);
    if (direction == Vec2{0} || (!isNew && now < state.nextStep)) return;
    state.nextStep = now + (isNew ? 0.4 : 0.12);
    auto* selected = Selected();
    if (selected && !IsReachable(*selected)) selected = nullptr;
    const bool isWriting = selected && selected->TakesKeys();
    if (isWriting && selected->OnMove(direction)) return;
    const bool keysLed = std::exchange(state.keysLead, true) || isWriting;
    if (selected && (!keysLed || selected->OnMove(direction))) return;  // the first press only shows where it is
    if (auto* next = Next(selected, direction)) GoTo(*next);
}

void Focus::Update() {
    auto& state = Now();
    state.tookKey = false;
    if (IsAnyOpen()) {
        const auto* selected = Selected();
        if (!selected || !selected->TakesKeys()) TakeSubmit();
        TakeArrows();
        selected = Selected();
        if (state.keysLead && !(selected && IsReachable(*selected))) Recover();
    } else {
        ReleaseKey(true);
        state.direction = HeldDirection();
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
