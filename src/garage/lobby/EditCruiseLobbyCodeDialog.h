// Asks for the code of a lobby, and offers those that were used before.
#pragma once
#include "flows/EntryDialog.h"
#include "flows/LobbyCodeValidator.h"

class EditCruiseLobbyCodeDialog final : public EntryDialog {
public:
    struct Result {
        bool Submit = false;
        std::string Code;
    };
    static Task<Result> Show(CancelToken ct);

    void Setup(const std::string& code);  // the one that is used now
    Result Submitted() const { return {true, _codeField->Text()}; }
    FIELDS_OF_DERIVED(EditCruiseLobbyCodeDialog, EntryDialog, _codeField, _codeValidator, _historySection,
                      _historyButtonTemplate)

private:
    bool CanSubmit() const override { return _codeValidator->Valid(); }
    Ref<QvrInputField> _codeField;
    Ref<LobbyCodeValidator> _codeValidator;
    Ref<SceneObject> _historySection;
    Ref<QvrButton> _historyButtonTemplate;
};
