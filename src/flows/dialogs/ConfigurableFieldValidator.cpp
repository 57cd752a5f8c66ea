/*
 * Checks the text of a field with the derived class's Validate once typing has paused. Each change
 * runs OnTyped, whose new token replaces the one in _check and so cancels the check before it.
 * TryCheck cleans the text, waits for the answer and shows it. _valid is false from the change
 * until an answer accepts the text.
 */
#include "flows/ConfigurableFieldValidator.h"

#include "engine/controls/WideLetters.h"
#include "engine/core/Waits.h"
#include "foundation/D.h"
#include "gamedata/GameDatabase.h"
#include "ui/texts/CommonLocalization.h"

void ConfigurableFieldValidator::StartValidation() {
    _validation = CancelOnDisposeCts::Create();
    _valid = false;
    _inputField->HideValidationObjects();
    _typed = _inputField->OnValueChanged().Subscribe([this](const std::string&) { OnTyped(); });
    // Text that was filled in beforehand raises no change for the new subscription, so its check
    // is started here.
    if (!_inputField->Text().empty()) OnTyped();
}

void ConfigurableFieldValidator::StopValidation() {
    _typed.End();
    _check = {};
    _validation = {};
}

void ConfigurableFieldValidator::OnTyped() { Check(CtsUtility::CreateLinkedCt(_validation.Token(), _check)).Forget(); }

// Where no answer comes it asks again: the player has typed all there is to type.
Task<> ConfigurableFieldValidator::Check(CancelToken typedAgain) {
    constexpr double pause = 2;  // seconds
    _valid = false;
    _inputField->ShowValidating();
    co_await Delay(_debounceTime, Clock::Real, typedAgain);
    while (!co_await TryCheck(typedAgain)) co_await Delay(pause, Clock::Real, typedAgain);
}

Task<bool> ConfigurableFieldValidator::TryCheck(CancelToken typedAgain) {
    ValidationResult result{.Message = TextOf(GameDatabase::First<CommonLocalization>().SomethingWentWrong)};
    bool isAnswered = false;
    try {
        // The subscription is taken away while the cleaned text is written back. Otherwise SetText
        // could count as typing and start a new check, which would cancel this one.
        _typed.End();
        _inputField->SetText(CleanInputValue(Narrow(_inputField->Text())));
        _typed = _inputField->OnValueChanged().Subscribe([this](const std::string&) { OnTyped(); });
        // The answer for an older text comes, too; nobody waits for it.
        result = co_await Attach(Validate(_inputField->Text(), _validation.Token()), typedAgain);
        isAnswered = true;
    } catch (const Cancelled&) {
        // Newer text or the end of the validation: the old check must show nothing, and must not
        // be taken for a failure that is tried again.
        throw;
    } catch (...) {
        D::Exception();
    }
    // After a failure the result is still the one from the top, with the general message. The
    // false returned then makes Check ask again after its pause of 2 seconds.
    _valid = result.Valid;
    if (result.Valid)
        _inputField->ShowValidationMessagePositive(result.Message);
    else if (result.Message.empty())
        _inputField->HideValidationObjects();
    else
        _inputField->ShowValidationMessageNegative(result.Message);
    co_return isAnswered;
}

std::string ConfigurableFieldValidator::CleanInputValue(const std::string& value) const {
    static constexpr auto WhiteSpace = " \t\r\n";
    const auto from = value.find_first_not_of(WhiteSpace);
    // For " ab " the first letter is at 1 and the last at 2, so 2 - 1 + 1 = 2 characters are kept.
    // Text of blanks alone gives an empty string.
    return from == std::string::npos ? "" : value.substr(from, value.find_last_not_of(WhiteSpace) - from + 1);
}
