#include "engine/ui/EventSystem.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Selectable.h"

namespace {

struct State {
    int dragThreshold = 10;
    std::vector<Owned<PointerEvent>> pointers;
    Ref<Selectable> selected;
    bool showsFocus = false;
    double nextStep = 0;  // when a held direction goes on
    Vec2 direction{0};
};
State& Now() {
    static auto& state = *new State;
    return state;
}

// The nearest object, itself or above, that has a handler which is on.
template<class Handler>
SceneObject* WhoHandles(SceneObject* object) {
    for (; object; object = object->Parent())
        for (auto* component : object->Components())
            if (component->IsActiveAndEnabled() && component->As<Handler>()) return object;
    return nullptr;
}

template<class Handler, class Call>
void Tell(SceneObject* object, Call call) {
    if (!object) return;
    for (auto* component : std::vector(object->Components().begin(), object->Components().end())) {
        if (!component->IsAlive() || !component->IsActiveAndEnabled()) continue;
        auto* handler = component->As<Handler>();
        if (!handler) continue;
        try {
            call(*handler);
        } catch (...) {
            Log::Exception(std::current_exception(), component);
        }
    }
}

// All that a point hits, the lowest first.
void Collect(SceneObject& object, const Canvas& canvas, Vec2 point, bool takesPointers,
             std::vector<SceneObject*>& hits) {
    for (auto* component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (const auto* group = component->As<CanvasGroup>()) {
            takesPointers = (takesPointers || group->IgnoresParentGroups()) && group->BlocksRaycasts();
        } else if (const auto* other = component->As<Canvas>()) {
            if (other != &canvas && other->IsDrawnApart()) return;
        }
    }
    for (auto* component : object.Components()) {
        const auto* graphic = component->IsActiveAndEnabled() ? component->As<Graphic>() : nullptr;
        if (!graphic || !graphic->RaycastTarget || !takesPointers) continue;
        const auto local = graphic->Rectangle().ScreenToLocal(point);
        if (local && graphic->IsHit(*local)) hits.push_back(&object);
    }
    for (auto* component : object.Components()) {
        const auto* filter = component->IsActiveAndEnabled() ? component->As<IRaycastFilter>() : nullptr;
        if (filter && !filter->IsRaycastLocationValid(point)) return;
    }
    for (auto* child : object.Children())
        if (child->ActiveSelf()) Collect(*child, canvas, point, takesPointers, hits);
}

}  // namespace

int EventSystem::PixelDragThreshold() { return Now().dragThreshold; }
void EventSystem::SetPixelDragThreshold(int pixels) { Now().dragThreshold = std::max(0, pixels); }

std::vector<SceneObject*> EventSystem::RaycastAll(Vec2 screenPoint) {
    std::vector<SceneObject*> hits;
    for (auto* canvas : Canvas::All()) Collect(canvas->Owner(), *canvas, screenPoint, true, hits);
    std::ranges::reverse(hits);
    return hits;
}

SceneObject* EventSystem::Raycast(Vec2 screenPoint) {
    const auto hits = RaycastAll(screenPoint);
    return hits.empty() ? nullptr : hits.front();
}

std::vector<PointerEvent*> EventSystem::Pointers() {
    std::vector<PointerEvent*> pointers;
    for (const auto& pointer : Now().pointers) pointers.push_back(pointer.get());
    return pointers;
}

// ------------------------------------------------------------------------------------------------------------ pointers

void EventSystem::Press(PointerEvent& pointer) {
    auto* hit = pointer.hit.Get();
    auto* control = hit ? hit->GetInParents<Selectable>() : nullptr;
    Now().showsFocus = false;
    Select(control);

    pointer._clicked = WhoHandles<IPointerClickHandler>(hit);
    auto* pressed = WhoHandles<IPointerDownHandler>(hit);
    pointer._pressed = pressed ? pressed : pointer._clicked.Get();
    Tell<IPointerDownHandler>(pressed, [&](auto& handler) { handler.OnPointerDown(pointer); });
    pointer._dragged = WhoHandles<IDragHandler>(hit);
    Tell<IPotentialDragHandler>(pointer._dragged.Get(),
                                [&](auto& handler) { handler.OnInitializePotentialDrag(pointer); });
}

void EventSystem::Move(PointerEvent& pointer, Vec2 position) {
    pointer.delta = position - pointer.position;
    pointer.position = position;
    if (pointer.delta == Vec2{0}) return;
    pointer.hit = Raycast(position);
    if (!pointer._dragged) return;
    if (!pointer.dragging) {
        const bool isFar = glm::distance(position, pointer.pressPosition) >= float(PixelDragThreshold());
        if (pointer.useDragThreshold && !isFar) return;
        pointer.dragging = true;
        Tell<IBeginDragHandler>(pointer._dragged.Get(), [&](auto& handler) { handler.OnBeginDrag(pointer); });
        // Who was pressed below it has lost the press.
        if (pointer._pressed && pointer._pressed != pointer._dragged) {
            Tell<IPointerUpHandler>(pointer._pressed.Get(), [&](auto& handler) { handler.OnPointerUp(pointer); });
            pointer._pressed = nullptr;
            pointer._clicked = nullptr;
        }
    }
    Tell<IDragHandler>(pointer._dragged.Get(), [&](auto& handler) { handler.OnDrag(pointer); });
}

void EventSystem::Release(PointerEvent& pointer, bool isCancelled) {
    Tell<IPointerUpHandler>(pointer._pressed.Get(), [&](auto& handler) { handler.OnPointerUp(pointer); });
    if (!isCancelled && pointer._clicked &&
        WhoHandles<IPointerClickHandler>(pointer.hit.Get()) == pointer._clicked.Get())
        Tell<IPointerClickHandler>(pointer._clicked.Get(), [&](auto& handler) { handler.OnPointerClick(pointer); });
    if (pointer.dragging)
        Tell<IEndDragHandler>(pointer._dragged.Get(), [&](auto& handler) { handler.OnEndDrag(pointer); });
    pointer.dragging = false;
}

void EventSystem::Update() {
    auto& state = Now();
    for (const auto& touch : std::vector(Devices::Touches())) {
        auto found = std::ranges::find(state.pointers, touch.id, [](const auto& pointer) { return pointer->id; });
        if (touch.phase == TouchPhase::Began) {
            if (found != state.pointers.end()) continue;
            auto& pointer = *state.pointers.emplace_back(MakeOwned<PointerEvent>());
            pointer.id = touch.id;
            pointer.position = pointer.pressPosition = touch.startPosition;
            pointer.hit = Raycast(touch.startPosition);
            Press(pointer);
            if (touch.position != touch.startPosition) Move(pointer, touch.position);
            continue;
        }
        if (found == state.pointers.end()) continue;
        const Ref<PointerEvent> pointer = found->get();
        Move(*pointer, touch.position);
        if (touch.phase < TouchPhase::Ended) continue;
        Release(*pointer, touch.phase == TouchPhase::Cancelled);
        std::erase_if(state.pointers, [&](const auto& known) { return known.get() == pointer.Get(); });
    }
    if (const Vec2 steps = Devices::Scroll(); steps != Vec2{0}) {
        const auto pointer = MakeOwned<PointerEvent>();
        pointer->id = -1;
        pointer->position = pointer->pressPosition = Devices::PointerPosition();
        pointer->scroll = steps;
        pointer->hit = Raycast(pointer->position);
        Tell<IScrollHandler>(WhoHandles<IScrollHandler>(pointer->hit.Get()),
                             [&](auto& handler) { handler.OnScroll(*pointer); });
    }
    Navigate();
}

void EventSystem::Reset() { Now() = {}; }

// --------------------------------------------------------------------------------------------------------------- focus

Selectable* EventSystem::Selected() { return Now().selected.Get(); }
bool EventSystem::ShowsFocus() { return Now().showsFocus; }

void EventSystem::Select(Selectable* control) {
    auto* before = Now().selected.Get();
    Now().selected = control;
    if (before && before != control) before->Refresh();
    if (control) control->Refresh();
}

namespace {

Vec2 ScreenCentre(const Selectable& control) {
    const auto& rectangle = control.Owner().GetOrAddComponent<RectTransform>();
    return rectangle.LocalToScreen(rectangle.GetRect().Centre());
}

// Whether a pointer would reach it: dialogs and covers keep what is under them from the focus too.
bool IsReachable(const Selectable& control) {
    const auto* hit = EventSystem::Raycast(ScreenCentre(control));
    return hit && hit->IsChildOf(control.Owner());
}

// The control that lies best in a direction, near ones and straight ones first. Without a start, the topmost.
Selectable* Next(const Selectable* from, Vec2 direction) {
    std::vector<std::pair<float, Selectable*>> candidates;
    const Vec2 start = from ? ScreenCentre(*from) : Vec2{0, Devices::ScreenSize().y};
    for (auto* canvas : Canvas::All()) {
        for (auto* control : canvas->Owner().GetAllInChildren<Selectable>()) {
            if (control == from || !control->TakesFocus || !control->IsActiveAndEnabled() || !control->IsInteractable())
                continue;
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

void EventSystem::Navigate() {
    auto& state = Now();
    const auto* field = dynamic_cast<InputField*>(state.selected.Get());
    if (field && field->IsFocused()) return;
    const Vec2 direction = HeldDirection();
    const double now = Time::RealNow();
    const bool isNew = direction != state.direction;
    state.direction = direction;
    if (direction != Vec2{0} && (isNew || now >= state.nextStep)) {
        state.nextStep = now + (isNew ? 0.4 : 0.12);
        auto* selected = state.selected.Get();
        const bool wasShown = std::exchange(state.showsFocus, true);
        if (selected && selected->IsActiveAndEnabled() && !wasShown)
            selected->Refresh();  // the first press only shows where it is
        else if (!selected || !selected->OnMove(direction))
            if (auto* next = Next(selected, direction)) Select(next);
    }
    if (!state.showsFocus || !state.selected) return;
    if (Devices::WasPressed("<Keyboard>/enter") || Devices::WasPressed("<Gamepad>/buttonSouth"))
        Tell<ISubmitHandler>(&state.selected->Owner(), [](auto& handler) { handler.OnSubmit(); });
}
