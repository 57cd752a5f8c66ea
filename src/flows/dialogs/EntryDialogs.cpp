/*
 * Fills the account dialogs from their builders and ends them with what the player decides. Each
 * Setup sets the texts, then starts the validators and calls ListenToButtons last. Submitting from
 * a field does not end the dialog directly: GoOn notes it in _isDone, and Update raises the result
 * as soon as CanSubmit allows it.
 */
#include "flows/dialogs/EntryDialogs.h"

REGISTER_TYPE(EnterEmailDialog);
REGISTER_TYPE(EnterUsernameDialog);
REGISTER_TYPE(EmailRegisterDialog);

void EntryDialog::ListenToButtons() {
    _cancelButton->OnClick().Add(this, [this] { OnResult(false); });
    _submitButton->OnClick().Add(this, [this] { OnResult(true); });
    for (auto* field : Owner().GetAllInChildren<InputField>(true)) {
        field->OnSubmitted.Add(this, [this](const std::string&) { GoOn(); });
        // Typing takes back an earlier submit, so that changed text is not sent without a new one.
        field->OnValueChanged.Add(this, [this](const std::string&) { _isDone = false; });
    }
    _submitButton->SetInteractable(CanSubmit());
    TakeBackKey([this] { OnResult(false); });
    PlayIntro();
}

void EntryDialog::Start() {
    // The dialog must have at least one InputField, since the pointer is used without a test.
    auto& first = *Owner().GetInChildren<InputField>();
    first.Activate();
    first.MoveCaretToEnd();
}

void EntryDialog::GoOn() {
    // An empty field gets the focus instead of a submit. In the form for registering, submitting
    // the first field thus leads on to the second while that is empty.
    for (auto* field : Owner().GetAllInChildren<InputField>())
        if (field->Text().empty()) return field->Activate();
    _isDone = true;
}

void EntryDialog::Update() {
    _submitButton->SetInteractable(CanSubmit());
    // CanSubmit is asked first, so a submit made while a check still runs stays noted and takes
    // effect in the frame in which the check passes. The exchange clears it, so it raises the
    // result once.
    if (CanSubmit() && std::exchange(_isDone, false)) OnResult(true);
}

Task<EnterEmailDialogResult> EnterEmailDialogBuilder::Show(CancelToken ct) const {
    return EntryDialog::Show<EnterEmailDialogResult>(CommonTemplates::Ui().EnterEmailDialog, *this, std::move(ct));
}
void EnterEmailDialog::Setup(const EnterEmailDialogBuilder& builder) {
    // The text goes in before the validator's Setup, which checks what it finds in the field and
    // listens for changes only from then on.
    _emailField->SetText(builder.PrefilledEmail);
    _title->SetText(builder.Title.value_or(TextOf(_defaultTitle)));
    _submitButton->SetText(builder.SubmitText.value_or(TextOf(_defaultSubmitText)));
    _emailValidator->Setup(builder.GameServerClient);
    ListenToButtons();
}

Task<EnterUsernameDialogResult> EnterUsernameDialogBuilder::Show(CancelToken ct) const {
    return EntryDialog::Show<EnterUsernameDialogResult>(CommonTemplates::Ui().EnterUsernameDialog, *this,
                                                        std::move(ct));
}
void EnterUsernameDialog::Setup(const EnterUsernameDialogBuilder& builder) {
    _usernameField->SetText(builder.PrefilledUsername);
    _title->SetText(builder.Title.value_or(TextOf(_defaultTitle)));
    _submitButton->SetText(builder.SubmitText.value_or(TextOf(_defaultSubmitText)));
    _usernameValidator->Setup(builder.GameServerClient);
    // Comes last because it sets the submit button from CanSubmit and plays the intro, for which
    // texts and validator should be ready.
    ListenToButtons();
}

Task<EmailRegisterDialogResult> EmailRegisterDialogBuilder::Show(CancelToken ct) const {
    return EntryDialog::Show<EmailRegisterDialogResult>(CommonTemplates::Ui().EmailRegisterDialog, *this,
                                                        std::move(ct));
}
void EmailRegisterDialog::Setup(const EmailRegisterDialogBuilder& builder) {
    _usernameField->SetText(builder.PrefilledUsername);
    _emailField->SetText(builder.PrefilledEmail);
    // Both fields are prefilled by now, so each validator starts with a check of its own where
    // there is text.
    _usernameValidator->Setup(builder.GameServerClient);
    _emailValidator->Setup(builder.GameServerClient);
    ListenToButtons();
}
