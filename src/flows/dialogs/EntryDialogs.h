// The dialogs for an address, a name, and both at once.
#pragma once
#include "flows/AccountDialogs.h"
#include "flows/EntryDialog.h"
#include "flows/dialogs/AccountValidators.h"

class EnterEmailDialog final : public EntryDialog {
public:
    void Setup(const EnterEmailDialogBuilder& builder);
    EnterEmailDialogResult Submitted() const { return {true, _emailField->Text()}; }
    FIELDS_OF_DERIVED(EnterEmailDialog, EntryDialog, _emailField, _emailValidator, _title, _defaultTitle,
                      _defaultSubmitText)

private:
    bool CanSubmit() const override { return _emailValidator->Valid(); }
    Ref<QvrInputField> _emailField;
    Ref<EmailValidator> _emailValidator;
    Ref<Label> _title;
    Ref<LocalizedString> _defaultTitle, _defaultSubmitText;
};

class EnterUsernameDialog final : public EntryDialog {
public:
    void Setup(const EnterUsernameDialogBuilder& builder);
    EnterUsernameDialogResult Submitted() const { return {true, _usernameField->Text()}; }
    FIELDS_OF_DERIVED(EnterUsernameDialog, EntryDialog, _usernameField, _usernameValidator, _title, _defaultTitle,
                      _defaultSubmitText)

private:
    bool CanSubmit() const override { return _usernameValidator->Valid(); }
    Ref<QvrInputField> _usernameField;
    Ref<UsernameValidator> _usernameValidator;
    Ref<Label> _title;
    Ref<LocalizedString> _defaultTitle, _defaultSubmitText;
};

class EmailRegisterDialog final : public EntryDialog {
public:
    void Setup(const EmailRegisterDialogBuilder& builder);
    EmailRegisterDialogResult Submitted() const { return {true, _emailField->Text(), _usernameField->Text()}; }
    FIELDS_OF_DERIVED(EmailRegisterDialog, EntryDialog, _usernameField, _usernameValidator, _emailField,
                      _emailValidator)

private:
    bool CanSubmit() const override { return _usernameValidator->Valid() && _emailValidator->Valid(); }
    Ref<QvrInputField> _usernameField;
    Ref<UsernameValidator> _usernameValidator;
    Ref<QvrInputField> _emailField;
    Ref<EmailValidator> _emailValidator;
};
