/*
 * Splits an address into name and domain and, where the domain looks like a slip, first asks which
 * domain is meant. ContinueToActions then stores the chosen one and starts the countdown, and
 * Update wakes the continue button when it is over. Answer joins _name and _domain again, so the
 * choice reaches the caller through _domain.
 */
#include "flows/dialogs/EmailCheckDialog.h"

#include "engine/core/Time.h"
#include "flows/Answers.h"
#include "flows/EntryDialog.h"
#include "foundation/Culture.h"
#include "foundation/TextFormat.h"
#include "foundation/ui/UiAnimationUtility.h"

REGISTER_TYPE(EmailCheckDialog);

Task<EmailCheckResult> EmailCheckDialog::Show(std::string emailInput, CancelToken ct) {
    auto& dialog = OpenPopup<EmailCheckDialog>(CommonTemplates::Ui().EmailCheckDialog,
                                               [&](EmailCheckDialog& copy) { copy.Setup(emailInput); });
    return AnswerOf(dialog, dialog.OnResult, std::move(ct));
}

void EmailCheckDialog::Setup(const std::string& email) {
    // Without "@" this is the size of the text: the name is then all of it and the domain empty.
    // The second min keeps substr from starting past the end, where it would throw.
    const auto at = std::min(email.find('@'), email.size());
    _name = email.substr(0, at);
    _domain = Culture::Invariant().ToLower(email.substr(std::min(at + 1, email.size())));
    // Cuts at a second "@": "a@b@c" gives the domain "b".
    _domain.resize(std::min(_domain.find('@'), _domain.size()));
    _emailFirstPart->SetText(Label::Literal(_name));
    _emailSecondPart->SetText(Label::Literal(_domain));

    const auto suggestion = Suggestion();
    const bool isSlip = suggestion != _domain;
    _didYouMeanSection->SetActive(isSlip);
    _actionsSection->SetActive(!isSlip);
    const auto offer = [this](QvrButton& button, const Ref<LocalizedString>& text, const std::string& domain) {
        button.SetText(FormatText(TextOf(text), Label::Literal(domain)));
        button.OnClick().Add(this, [this, domain] { ContinueToActions(true, domain).Forget(); });
    };
    if (isSlip) {
        offer(*_didYouMeanButton, _didYouMeanFormattedLocale, suggestion);
        offer(*_keepButton, _keepFormattedLocale, _domain);
    } else {
        ContinueToActions(false, _domain).Forget();
    }
    for (const auto& back : _backButtons) back->OnClick().Add(this, [this] { Answer(false); });
    TakeBackKey([this] { Answer(false); });
    _continueButton->OnClick().Add(this, [this] { Answer(true); });
    PlayIntro();
}

std::string EmailCheckDialog::Suggestion() const {
    // A domain that is close to no common one stays as it is, and the pairs are not tried.
    // Otherwise the first pair whose InputDomain begins the typed domain goes before the closest
    // match.
    const auto closest = StringUtility::FuzzyMatch(_commonDomains, std::identity(), _domain, _forceCheckDistance);
    if (closest.empty()) return _domain;
    for (const auto& pair : _easyToMixUpDomains)
        if (_domain.starts_with(pair.InputDomain)) return pair.PotentialDomain;
    return closest;
}

Task<> EmailCheckDialog::ContinueToActions(bool animated, std::string domain) {
    // The first choice counts; a click on the other button during the animation ends here.
    if (std::exchange(_hasChosen, true)) co_return;
    if (animated) {
        co_await AnimatedScreen::PreDisposeDestroyAsync();
        // The dialog may be gone after the wait, for instance because the player went back, so no
        // member is touched before this test.
        if (!IsAlive()) co_return;
        PlayIntro();
    }
    _domain = domain;
    _emailSecondPart->SetText(Label::Literal(domain));
    // The countdown starts only now: time spent on the suggestion does not count towards it.
    _counting = true;
    _didYouMeanSection->SetActive(false);
    _actionsSection->SetActive(true);
}

void EmailCheckDialog::Update() {
    if (_counting) _forceCheckTimer += Time::DeltaTime();
    // With a _forceCheckTime of 3, a timer of 1.5 leaves the circle half full and the button
    // asleep. Above 3 the button wakes and the circle is hidden.
    const bool isAwake = _forceCheckTimer > _forceCheckTime;
    _continueButtonAlpha->SetAlpha(isAwake ? 1 : 0.5f);
    _continueButtonAlpha->SetInteractable(isAwake);
    _continueButtonAlpha->SetBlocksRaycasts(isAwake);
    _sliceImageTimer->Owner().SetActive(!isAwake);
    _sliceImageTimer->SetFill(Percent::FromZeroToOne(1 - _forceCheckTimer / _forceCheckTime));
}
