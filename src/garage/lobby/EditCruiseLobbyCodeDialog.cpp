#include "garage/lobby/EditCruiseLobbyCodeDialog.h"

#include "app/GameplaySettings.h"
#include "foundation/InstancingStage.h"
#include "ui/CommonTemplates.h"
#include "ui/PopupSystem.h"

REGISTER_TYPE(EditCruiseLobbyCodeDialog);

Task<EditCruiseLobbyCodeDialog::Result> EditCruiseLobbyCodeDialog::Show(CancelToken ct) {
    return WithScopes([ct](AsyncScopes& scopes) {
        auto& dialog = scopes.Add(InstancingStage::InstantiateUi(CommonTemplates::Ui().EditCruiseLobbyCodeDialog.Get(),
                                                                 [](EditCruiseLobbyCodeDialog& copy) {
                                                                     copy.Setup();
                                                                     PopupSystem::Instance()->Show(copy);
                                                                 }));
        return dialog.OnResult.Next(ct);
    });
}

void EditCruiseLobbyCodeDialog::Setup() {
    _codeField->SetText(GameplaySettings::LobbyCode());
    _codeValidator->Setup();
    const auto& history = GameplaySettings::LobbyCodeHistory();
    _historySection->SetActive(!history.empty());
    _historyButtonTemplate->Owner().SetActive(false);
    for (const auto& code : history)
        InstancingStage::InstantiateUiTemplate(*_historyButtonTemplate, [&](QvrButton& button) {
            button.SetText(Label::Literal(code));
            button.OnClick().Add(this, [this, code] { _codeField->SetText(code); });
        });
    _cancelButton->OnClick().Add(this, [this] { OnResult(Result()); });
    _submitButton->OnClick().Add(this, [this] { OnResult(Result{true, _codeField->Text()}); });
    PlayIntro();
}
