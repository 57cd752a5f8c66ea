#include "flows/QvrInputField.h"

REGISTER_TYPE(QvrInputField);

void QvrInputField::Awake() {
    if (!_isShowing) HideValidationObjects();
}

void QvrInputField::ShowOnly(const SceneObject* shown) {
    _isShowing = true;
    for (const auto& root : {_validatingRoot, _validationMessagePositiveRoot, _validationMessageNegativeRoot})
        root->SetActive(root == shown);
}

void QvrInputField::ShowValidationMessagePositive(const std::string& message) {
    _validationMessagePositiveText->SetText(message.empty() ? TextOf(GenericPositiveValidationMessage) : message);
    ShowOnly(_validationMessagePositiveRoot.Get());
}

void QvrInputField::ShowValidationMessageNegative(const std::string& message) {
    _validationMessageNegativeText->SetText(message);
    ShowOnly(_validationMessageNegativeRoot.Get());
}
