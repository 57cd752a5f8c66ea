#include "ui/HotKey.h"

#include "engine/controls/Focus.h"

REGISTER_TYPE(HotKey);

void HotKey::Awake() {
    _button = Owner().GetComponent<Button>();
    if (!Key.empty()) _press.AddBinding(Key);
}

void HotKey::Update() {
    const bool isOn = _button->IsInteractable() && !Focus::HasKeys();
    if (Cap) Cap->SetActive(isOn);
    if (isOn && _press.WasPressed()) _button->OnClick();
}
