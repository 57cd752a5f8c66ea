#include "engine/controls/Pointer.h"

#include "engine/core/Log.h"

namespace {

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

}  // namespace

void PointerEvent::Press() {
    auto* target = hit.Get();
    if (!OnlyDrags()) {
        _clicked = WhoHandles<IPointerClickHandler>(target);
        auto* pressed = WhoHandles<IPointerDownHandler>(target);
        _pressed = pressed ? pressed : _clicked.Get();
        Tell<IPointerDownHandler>(pressed, [&](auto& handler) { handler.OnPointerDown(*this); });
    }
    _dragged = WhoHandles<IDragHandler>(target);
    Tell<IPotentialDragHandler>(_dragged.Get(), [&](auto& handler) { handler.OnInitializePotentialDrag(*this); });
}

void PointerEvent::Drag(float threshold) {
    if (!_dragged) return;
    if (!dragging) {
        if (useDragThreshold && glm::distance(position, pressPosition) < threshold) return;
        dragging = true;
        Tell<IBeginDragHandler>(_dragged.Get(), [&](auto& handler) { handler.OnBeginDrag(*this); });
        // Who was pressed below it has lost the press.
        if (_pressed && _pressed != _dragged) {
            Tell<IPointerUpHandler>(_pressed.Get(), [&](auto& handler) { handler.OnPointerUp(*this); });
            _pressed = nullptr;
            _clicked = nullptr;
        }
    }
    Tell<IDragHandler>(_dragged.Get(), [&](auto& handler) { handler.OnDrag(*this); });
}

void PointerEvent::Release(bool isCancelled) {
    const auto pressed = std::exchange(_pressed, nullptr), clicked = std::exchange(_clicked, nullptr);
    Tell<IPointerUpHandler>(pressed.Get(), [&](auto& handler) { handler.OnPointerUp(*this); });
    if (!isCancelled && clicked && WhoHandles<IPointerClickHandler>(hit.Get()) == clicked.Get())
        Tell<IPointerClickHandler>(clicked.Get(), [&](auto& handler) { handler.OnPointerClick(*this); });
    const auto dragged = std::exchange(_dragged, nullptr);
    if (dragging) Tell<IEndDragHandler>(dragged.Get(), [&](auto& handler) { handler.OnEndDrag(*this); });
    dragging = false;
}

void PointerEvent::LetGoOf(const SceneObject& view) {
    const auto isIn = [&](const Ref<SceneObject>& object) { return object && object->IsChildOf(view); };
    if (isIn(_pressed) || isIn(_clicked) || isIn(_dragged)) Release(true);
}

void PointerEvent::Scroll() {
    Tell<IScrollHandler>(WhoHandles<IScrollHandler>(hit.Get()), [&](auto& handler) { handler.OnScroll(*this); });
}
