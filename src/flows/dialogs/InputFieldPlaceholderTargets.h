// What adorns a text field only while nobody has written in it, and what only afterwards.
#pragma once
#include "engine/controls/InputField.h"

class InputFieldPlaceholderTargets final : public Component {
public:
    void Awake() override { _inputField = Owner().GetComponent<InputField>(); }
    void Update() override;
    FIELDS(InputFieldPlaceholderTargets, _hideWithInputOrFocus, _showWithInputOrFocus)

private:
    std::vector<Ref<SceneObject>> _hideWithInputOrFocus, _showWithInputOrFocus;
    Ref<InputField> _inputField;
};
