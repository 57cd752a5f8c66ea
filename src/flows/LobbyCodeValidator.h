// Of the codes by which friends meet. Spaces become hyphens.
#pragma once
#include "flows/ConfigurableFieldValidator.h"

class LobbyCodeValidator final : public ConfigurableFieldValidator {
public:
    void Setup() { StartValidation(); }
    FIELDS_OF_DERIVED(LobbyCodeValidator, ConfigurableFieldValidator, _tooShort, _tooLong, _invalidCharacters)

private:
    std::string CleanInputValue(const std::string& value) const override;
    Task<ValidationResult> Validate(std::string value, CancelToken ct) override;
    Ref<LocalizedString> _tooShort, _tooLong, _invalidCharacters;
};
