#include "flows/dialogs/InputFieldPlaceholderTargets.h"

REGISTER_TYPE(InputFieldPlaceholderTargets);

void InputFieldPlaceholderTargets::Update() {
    const bool isBlank = !_inputField->IsFocused() && _inputField->Text().empty();
    for (const auto& object : _hideWithInputOrFocus) object->SetActive(isBlank);
    for (const auto& object : _showWithInputOrFocus) object->SetActive(!isBlank);
}
