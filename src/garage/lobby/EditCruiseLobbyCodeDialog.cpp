/*
 * Opens the entry dialog with the code in use and offers the earlier codes as buttons. Such a
 * button only fills the field; the player still has to submit.
 */
#include "garage/lobby/EditCruiseLobbyCodeDialog.h"

#include "app/GameplaySettings.h"

REGISTER_TYPE(EditCruiseLobbyCodeDialog);

Task<EditCruiseLobbyCodeDialog::Result> EditCruiseLobbyCodeDialog::Show(CancelToken ct) {
    return EntryDialog::Show<Result>(CommonTemplates::Ui().EditCruiseLobbyCodeDialog, GameplaySettings::LobbyCode(),
                                     std::move(ct));
}

void EditCruiseLobbyCodeDialog::Setup(const std::string& code) {
    _codeField->SetText(code);
    _codeValidator->Setup();
    const auto& history = GameplaySettings::LobbyCodeHistory();
    _historySection->SetActive(!history.empty());
    _historyButtonTemplate->Owner().SetActive(false);
    for (const auto& used : history)
        InstancingStage::InstantiateUiTemplate(*_historyButtonTemplate, [&](QvrButton& button) {
            button.SetText(Label::Literal(used));
            // The code is copied into the handler, which runs long after the loop, when the
            // history may have changed.
            button.OnClick().Add(this, [this, used] {
                _codeField->SetText(used);
                EntryDialog::Start();  // Enter uses it
            });
        });
    ListenToButtons();
}
