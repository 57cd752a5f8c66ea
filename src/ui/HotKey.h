// A key for the button on its object, while the player drives. What lies over the drive has the keys for itself.
#pragma once
#include "engine/controls/Selectable.h"
#include "engine/input/InputAction.h"

class HotKey final : public Component {
public:
    std::string Key;       // its path; empty: somebody else hears it, and only the cap is led here
    std::string PadKey;    // on the gamepad, where it has one there
    Ref<SceneObject> Cap;  // shows that it works
    void Awake() override;
    void OnEnable() override { _keys.Enable(); }
    void OnDisable() override { _keys.Disable(); }
    void Update() override;
    FIELDS(HotKey, Key, PadKey, Cap)

private:
    Ref<Button> _button;
    InputActionMap _keys{"Hot key"};
    InputAction& _press = _keys.Add("press");
};
