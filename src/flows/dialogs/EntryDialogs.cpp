#include "flows/dialogs/EntryDialogs.h"

REGISTER_TYPE(EnterEmailDialog);
REGISTER_TYPE(EnterUsernameDialog);
REGISTER_TYPE(EmailRegisterDialog);

void AccountDialog::ListenToButtons() {
    _cancelButton->OnClick().Add(this, [this] { OnResult(false); });
    _submitButton->OnClick().Add(this, [this] { OnResult(true); });
    _submitButton->SetInteractable(CanSubmit());
    PlayIntro();
}

Task<EnterEmailDialogResult> EnterEmailDialogBuilder::Show(CancelToken ct) const {
    return AccountDialog::Show<EnterEmailDialogResult>(CommonTemplates::Ui().EnterEmailDialog, *this, std::move(ct));
}
void EnterEmailDialog::Setup(const EnterEmailDialogBuilder& builder) {
    _emailField->SetText(builder.PrefilledEmail);
    _title->SetText(builder.Title.value_or(TextOf(_defaultTitle)));
    _submitButton->SetText(builder.SubmitText.value_or(TextOf(_defaultSubmitText)));
    _emailValidator->Setup(builder.GameServerClient);
    ListenToButtons();
}

Task<EnterUsernameDialogResult> EnterUsernameDialogBuilder::Show(CancelToken ct) const {
    return AccountDialog::Show<EnterUsernameDialogResult>(CommonTemplates::Ui().EnterUsernameDialog, *this,
                                                          std::move(ct));
}
void EnterUsernameDialog::Setup(const EnterUsernameDialogBuilder& builder) {
    _usernameField->SetText(builder.PrefilledUsername);
    _title->SetText(builder.Title.value_or(TextOf(_defaultTitle)));
    _submitButton->SetText(builder.SubmitText.value_or(TextOf(_defaultSubmitText)));
    _usernameValidator->Setup(builder.GameServerClient);
    ListenToButtons();
}

Task<EmailRegisterDialogResult> EmailRegisterDialogBuilder::Show(CancelToken ct) const {
    return AccountDialog::Show<EmailRegisterDialogResult>(CommonTemplates::Ui().EmailRegisterDialog, *this,
                                                          std::move(ct));
}
void EmailRegisterDialog::Setup(const EmailRegisterDialogBuilder& builder) {
    _usernameField->SetText(builder.PrefilledUsername);
    _emailField->SetText(builder.PrefilledEmail);
    _usernameValidator->Setup(builder.GameServerClient);
    _emailValidator->Setup(builder.GameServerClient);
    ListenToButtons();
}
