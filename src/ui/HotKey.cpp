#include "ui/HotKey.h"

#include "engine/controls/Focus.h"

REGISTER_TYPE(HotKey);

void HotKey::Awake() {
    _control = Owner().GetComponent<Selectable>();
    for (const auto& path : {Key, PadKey})
        if (!path.empty()) _press.AddBinding(path);
}

bool HotKey::IsOn() const {
    return Focus::HasKeys() ? WorksInViews && Focus::Reaches(*_control) : _control->IsInteractable();
}

void HotKey::Update() {
    const bool isOn = IsOn();
    if (Cap) Cap->SetActive(isOn);
    if (!isOn || !_press.WasPressed()) return;
    const auto press = MakeOwned<PointerEvent>();
    press->id = PointerEvent::Key;
    press->hit = &Owner();
    press->Press();
    press->Release(false);
}
