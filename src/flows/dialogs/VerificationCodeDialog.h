// Takes the code that the server sent by e-mail: typed, pasted, or by the link in that mail.
#pragma once
#include "app/links/InboundLinkManager.h"
#include "flows/AccountDialogs.h"
#include "flows/EntryDialog.h"
#include "flows/dialogs/QvrVerificationCodeField.h"
#include "ui/Dialog.h"

class VerificationCodeDialog final : public EntryDialog, public IInboundLinkHandler {
public:
    void Setup(const VerificationCodeDialogBuilder& builder);
    UiVerificationCodeDialogResult Submitted() const { return {true, _verificationCodeField->Code()}; }
    Result HandleInboundLink(const InboundLinkDataRef& inboundLinkData) override;
    void Start() override;
    void Update() override;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(VerificationCodeDialog, EntryDialog, _verificationCodeField, _pasteButton, _helpButton,
                      _tryAgainButton, _verificationCodeHelp, _helpWithoutMail, _verificationCodeContactSupport,
                      _stillNeedHelp, _sendEmail, _supportSite)

private:
    bool CanSubmit() const override { return _verificationCodeField->ValidCode(); }
    InputField& Field() const;
    Task<> Help();
    Ref<QvrVerificationCodeField> _verificationCodeField;
    Ref<QvrButton> _pasteButton, _helpButton, _tryAgainButton;
    DialogLocale _verificationCodeHelp, _helpWithoutMail, _verificationCodeContactSupport;
    Ref<LocalizedString> _stillNeedHelp, _sendEmail;
    std::string _supportSite;  // or none
    Scope _linkHandler;
    bool _isWhole = false;
};
