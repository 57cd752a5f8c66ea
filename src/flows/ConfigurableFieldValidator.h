// Checks a field while the player types: as soon as the text has been still for a moment. Whoever owns the field looks
// at Valid.
#pragma once
#include "flows/QvrInputField.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/Seconds.h"

struct ValidationResult {
    bool Valid = false;
    std::string Message;  // why not, if anything is to be said; or a warning

    static ValidationResult Accept(std::string warning = {}) { return {true, std::move(warning)}; }
    static ValidationResult Refuse(std::string why) { return {false, std::move(why)}; }
};

class ConfigurableFieldValidator : public Component {
public:
    bool Valid() const { return _valid; }
    void StartValidation();
    void StopValidation();

    void OnDestroy() override { StopValidation(); }
    FIELDS(ConfigurableFieldValidator, _inputField, _debounceTime)

protected:
    // What is checked, and takes the place of what was typed.
    virtual std::string CleanInputValue(const std::string& value) const;
    virtual Task<ValidationResult> Validate(std::string value, CancelToken ct) = 0;

private:
    void OnTyped();
    Task<> Check(CancelToken typedAgain);
    Task<bool> TryCheck(CancelToken typedAgain);  // whether somebody answered

    Ref<QvrInputField> _inputField;
    Seconds _debounceTime{0.5f};
    bool _valid = false;
    CancelOnDisposeCts _validation;  // for as long as it goes on
    CancelOnDisposeCts _check;       // of the text that stands there now
    Subscription _typed;
};
