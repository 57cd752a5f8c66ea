#include "flows/dialogs/QvrVerificationCodeField.h"

#include "engine/controls/WideLetters.h"
#include "engine/input/Devices.h"
#include "foundation/StringUtility.h"

REGISTER_TYPE(QvrVerificationCodeFieldCharacter);
REGISTER_TYPE(QvrVerificationCodeField);

void QvrVerificationCodeFieldCharacter::SetCharacter(std::string_view character) {
    const bool isSeen = !StringUtility::IsBlank(character);
    const bool isNew = isSeen && !_characterText->Owner().ActiveSelf();
    _characterText->SetText(std::string(character));
    _characterText->Owner().SetActive(isSeen);
    if (isNew && Owner().ActiveInHierarchy()) _punch->Play();
}

void QvrVerificationCodeField::SetCode(std::string text) {
    text = Narrow(text);
    std::erase_if(text, [](char each) { return each < '0' || each > '9'; });
    WrappedField->SetCharacterLimit(_codeLength);
    WrappedField->SetText(std::move(text));
    Refresh();
}

bool QvrVerificationCodeField::ValidCode() const { return StringUtility::Length(Code()) == _codeLength; }

void QvrVerificationCodeField::OnPointerClick(PointerEvent& pointer) {
    if (!pointer.IsKey()) SetCode("");
    WrappedField->Activate();
}

void QvrVerificationCodeField::Refresh() {
    const auto code = StringUtility::ToUtf16(WrappedField->TextWithComposition());
    const int length = StringUtility::Length(Code());
    const auto next = int(code.size()) == length ? std::size_t(WrappedField->NextPlace()) : code.size();
    const auto last = std::max(code.size(), std::size_t(1)) - 1;
    const bool isFocused = WrappedField->IsFocused(), hasWheel = isFocused && Devices::IsPresent(DeviceKind::Gamepad);
    for (std::size_t i = 0; i < _characters.size(); ++i) {
        _characters[i]->SetCharacter(i < code.size() ? StringUtility::FromUtf16({&code[i], 1}) : "");
        _characters[i]->SetSelected(isFocused && i == next);
        _characters[i]->SetTurned(hasWheel && i == last);
    }
    if (isFocused && WrappedField->CaretPosition() != length) WrappedField->MoveCaretToEnd();
}
