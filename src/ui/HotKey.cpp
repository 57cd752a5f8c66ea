#include "ui/HotKey.h"

#include "engine/controls/Focus.h"

REGISTER_TYPE(HotKey);

void HotKey::Awake() {
    _button = Owner().GetComponent<Button>();
    for (const auto& path : {Key, PadKey})
        if (!path.empty()) _press.AddBinding(path);
}

void HotKey::Update() {
    const bool isOn = _button->IsInteractable() && !Focus::HasKeys();
    if (Cap) Cap->SetActive(isOn);
    if (isOn && _press.WasPressed()) _button->OnClick();
}
