// A key for the control on its object, while the player drives. What lies over the drive has the keys for itself.
#pragma once
#include "engine/controls/Selectable.h"
#include "engine/input/InputAction.h"
#include "foundation/Scopes.h"

class HotKey final : public Component {
public:
    std::string Key;            // its path; empty: somebody else hears it, and only the cap is led here
    std::string PadKey;         // on the gamepad, where it has one there
    Ref<SceneObject> Cap;       // shows that it works
    bool WorksInViews = false;  // also where nobody drives, if a finger would reach the control

    [[nodiscard]] static Scope WithoutPadKeys();  // while the gamepad's buttons steer something else
    void Awake() override;
    void OnEnable() override { _keys.Enable(); }
    void OnDisable() override { _keys.Disable(); }
    void Update() override;
    FIELDS(HotKey, Key, PadKey, Cap, WorksInViews)

private:
    bool IsOn() const;

    Ref<Selectable> _control;
    InputActionMap _keys{"Hot key"};
    InputAction &_press = _keys.Add("press"), &_padPress = _keys.Add("pad press");
};
