// Asks for the code of a lobby, and offers those that were used before.
#pragma once
#include "flows/LobbyCodeValidator.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"

class EditCruiseLobbyCodeDialog final : public AnimatedScreen {
public:
    struct Result {
        bool Submit = false;
        std::string Code;
    };
    static Task<Result> Show(CancelToken ct);

    Event<Result> OnResult;
    void Update() override { _submitButton->SetInteractable(_codeValidator->Valid()); }
    FIELDS_OF_DERIVED(EditCruiseLobbyCodeDialog, AnimatedScreen, _codeField, _codeValidator, _historySection,
                      _historyButtonTemplate, _cancelButton, _submitButton)

private:
    void Setup();
    Ref<QvrInputField> _codeField;
    Ref<LobbyCodeValidator> _codeValidator;
    Ref<SceneObject> _historySection;
    Ref<QvrButton> _historyButtonTemplate, _cancelButton, _submitButton;
};
