/*
 * Turns a key or gamepad button into a click: each frame Update asks IsOn whether the control may
 * be used, then presses and releases a pointer event aimed at its own object.
 */
#include "ui/HotKey.h"

#include "engine/controls/Focus.h"
#include "engine/core/PerRun.h"

REGISTER_TYPE(HotKey);

static PerRun<int> PadIsBusy;

Scope HotKey::WithoutPadKeys() {
    // A count, not a flag, so overlapping scopes keep the pad keys off until the last one ends.
    ++*PadIsBusy;
    return Scope([] { --*PadIsBusy; });
}

void HotKey::Awake() {
    _control = Owner().GetComponent<Selectable>();
    if (!Key.empty()) _press.AddBinding(Key);
    if (!PadKey.empty()) _padPress.AddBinding(PadKey);
}

bool HotKey::IsOn() const {
    return Focus::HasKeys() ? WorksInViews && Focus::Reaches(*_control) : _control->IsInteractable();
}

void HotKey::Update() {
    const bool isOn = IsOn();
    if (Cap) Cap->SetActive(isOn);
    if (!isOn || !(_press.WasPressed() || (_padPress.WasPressed() && *PadIsBusy == 0))) return;
    const auto press = MakeOwned<PointerEvent>();
    press->id = PointerEvent::Key;
    press->hit = &Owner();
    press->Press();
    press->Release(false);
}
