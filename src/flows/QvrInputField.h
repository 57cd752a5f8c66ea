// A line that the player types, with what was found out about it below.
#pragma once
#include "engine/controls/InputField.h"
#include "foundation/LocalizedString.h"

class QvrInputField final : public Component {
public:
    Ref<InputField> WrappedField;
    Ref<LocalizedString> GenericPositiveValidationMessage;

    const std::string& Text() const { return WrappedField->Text(); }
    void SetText(const std::string& text) { WrappedField->SetText(text); }
    Event<std::string>& OnValueChanged() const { return WrappedField->OnValueChanged; }

    void HideValidationObjects() { ShowOnly(nullptr); }
    void ShowValidating() { ShowOnly(_validatingRoot.Get()); }
    void ShowValidationMessagePositive(const std::string& message);  // an empty one: the generic one
    void ShowValidationMessageNegative(const std::string& message);

    void Awake() override;
    FIELDS(QvrInputField, WrappedField, GenericPositiveValidationMessage, _validatingRoot,
           _validationMessagePositiveRoot, _validationMessageNegativeRoot, _validationMessagePositiveText,
           _validationMessageNegativeText)

private:
    void ShowOnly(const SceneObject* shown);
    Ref<SceneObject> _validatingRoot, _validationMessagePositiveRoot, _validationMessageNegativeRoot;
    Ref<Label> _validationMessagePositiveText, _validationMessageNegativeText;
    bool _isShowing = false;  // set up before it woke
};
