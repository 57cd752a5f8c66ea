// A code of a fixed length, a cell for each character. What is typed goes to a text field that nobody sees, and which
// goes on listening when the code is whole: the last digits may be wrong.
#pragma once
#include "engine/controls/InputField.h"
#include "engine/tween/AnimationSequence.h"

class QvrVerificationCodeFieldCharacter final : public Component {
public:
    void SetCharacter(std::string_view character);  // white space shows nothing
    void SetSelected(bool selected) { _caret->SetActive(selected); }
    void SetTurned(bool isTurned) { _wheel->SetActive(isTurned); }  // by a gamepad
    FIELDS(QvrVerificationCodeFieldCharacter, _caret, _characterText, _punch, _wheel)

private:
    Ref<SceneObject> _caret, _wheel;
    Ref<Label> _characterText;
    Ref<AnimationSequence> _punch;
};

class QvrVerificationCodeField final : public Component, public IPointerClickHandler {
public:
    const std::string& Code() const { return WrappedField->Text(); }
    void SetCode(std::string text);  // the first digits in it
    bool ValidCode() const;
    void BeginAnewWithNextDigit() { WrappedField->Select(0, _codeLength); }

    void Awake() override { WrappedField->SetCharacterLimit(_codeLength); }
    void Update() override { Refresh(); }
    void OnPointerClick(PointerEvent&) override;  // a finger begins anew
    FIELDS(QvrVerificationCodeField, WrappedField, _codeLength, _characters)

private:
    void Refresh();
    Ref<InputField> WrappedField;
    int _codeLength = 6;
    std::vector<Ref<QvrVerificationCodeFieldCharacter>> _characters;
};
