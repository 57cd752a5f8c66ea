#include "flows/dialogs/VerificationCodeDialog.h"

#include "app/links/GameInboundLinks.h"
#include "app/links/QvrLinkvane.h"
#include "backend/QvrRestApiException.h"
#include "engine/controls/Focus.h"
#include "engine/services/Clipboard.h"
#include "flows/Answers.h"
#include "gamedata/GameDatabase.h"
#include "ui/texts/CommonLocalization.h"

REGISTER_TYPE(VerificationCodeDialog);

Task<UiVerificationCodeDialogResult> VerificationCodeDialogBuilder::Show(CancelToken ct) const {
    return EntryDialog::Show<UiVerificationCodeDialogResult>(CommonTemplates::Ui().VerificationCodeDialog, *this,
                                                             std::move(ct));
}

Task<bool> OfferCodes(std::function<Task<>(std::string code)> send, CancelToken ct) {
    std::string code;
    co_return co_await OfferStep([&]() -> Task<StepOutcome> {
        const auto entered =
            co_await VerificationCodeDialogBuilder::Create().WithPrefilledCode(code).WithHelp().Show(ct);
        if (!entered.Submit) co_return false;
        code = entered.VerificationCode;
        try {
            co_await send(code);
        } catch (const QvrRestApiException&) {  // it is refused
            code.clear();
            throw;
        }
        co_return true;
    });
}

void VerificationCodeDialog::Setup(const VerificationCodeDialogBuilder& builder) {
    _verificationCodeField->SetCode(builder.PrefilledVerificationCode);
    _isWhole = CanSubmit();
    if (builder.IsRefused)
        Field().OnSubmitted.Add(this, [this, refused = builder.PrefilledVerificationCode](const std::string& code) {
            if (code == refused) _verificationCodeField->SetCode("");
        });
    _linkHandler = InboundLinkManager::AddHandlerScope(*this, false);
    _pasteButton->OnClick().Add(this, [this] { _verificationCodeField->SetCode(Clipboard::Text()); });
    _tryAgainButton->Owner().SetActive(!builder.WithHelpButton);
    _tryAgainButton->OnClick().Add(this, [this] { OnResult(false); });
    _helpButton->Owner().SetActive(builder.WithHelpButton);
    _helpButton->OnClick().Add(this, [this] { Help().Forget(); });
    ListenToButtons();
}

InputField& VerificationCodeDialog::Field() const {
    return *_verificationCodeField->Owner().GetComponent<InputField>();
}

void VerificationCodeDialog::Start() {
    EntryDialog::Start();
    if (CanSubmit()) _verificationCodeField->BeginAnewWithNextDigit();  // it did not work
}

// Enter sends what was typed. Where the code came by itself, keys go on to what takes it.
void VerificationCodeDialog::Update() {
    EntryDialog::Update();
    const bool wasWhole = std::exchange(_isWhole, CanSubmit());
    Field().TakesFocusFirst = !_isWhole;
    _submitButton->WrappedButton->TakesFocusFirst = _isWhole;
    if (_isWhole && !wasWhole && !Field().IsFocused()) Focus::LeadTo(*_submitButton->WrappedButton);
}

Task<> VerificationCodeDialog::Help() {
    const auto& common = GameDatabase::First<CommonLocalization>();
    const auto ask = [this](const DialogLocale& texts, const Ref<LocalizedString>& no,
                            const Ref<LocalizedString>& yes) -> Task<bool> {
        const auto goOn = DialogOption::Create(TextOf(yes));
        auto dialog = DialogBuilder::Create()
                          .WithTitle(TextOf(texts.Title))
                          .WithBody(TextOf(texts.Body))
                          .AddOption(DialogOption::Create(TextOf(no), true));
        if (!_supportSite.empty()) dialog.AddOption(goOn);
        co_return co_await dialog.Show(DestroyToken()) == goOn;
    };
    const auto& help = VerificationCodeDialogBuilder::CodesComeByMail ? _verificationCodeHelp : _helpWithoutMail;
    if (!co_await ask(help, common.OkButton, _stillNeedHelp)) co_return;
    if (!co_await ask(_verificationCodeContactSupport, common.CancelButton, _sendEmail)) co_return;
    QvrLinkvane::Open(_supportSite).Forget();
}

IInboundLinkHandler::Result VerificationCodeDialog::HandleInboundLink(const InboundLinkDataRef& inboundLinkData) {
    const auto* link = dynamic_cast<const VerificationCodeInboundLink*>(inboundLinkData.get());
    if (!link) return Result::Ignore;
    _verificationCodeField->SetCode(link->VerificationCode);
    return Result::Handled;
}

Task<> VerificationCodeDialog::PreDisposeDestroyAsync() {
    co_await EntryDialog::PreDisposeDestroyAsync();
    _linkHandler.Dispose();
}
