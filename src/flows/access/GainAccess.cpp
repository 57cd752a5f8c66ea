// The ways to a login. Each step is offered again, with what the player typed, until it works or the player goes back.
#include "backend/QvrFirebase.h"
#include "backend/QvrRestApiException.h"
#include "flows/AccessProcess.h"
#include "flows/AccountDialogs.h"
#include "flows/Answers.h"
#include "flows/access/AccessMethodSelectScreen.h"
#include "flows/access/VideoScreen.h"
#include "flows/dialogs/EmailCheckDialog.h"
#include "gamedata/GameDatabase.h"
#include "model/NameRules.h"
#include "shell/QvrSilentRebootException.h"
#include "shell/UiHelper.h"
#include "store/TrackPresenter.h"
#include "ui/BlackoutScreen.h"
#include "world/sound/MusicPlayer.h"

namespace {

// The cover stays away meanwhile.
Task<bool> Uncovered(std::function<Task<bool>()> steps) {
    // This function is no coroutine, so its parameter is gone when it returns the task. The lambda
    // therefore holds its own copy of the steps.
    return WithScopes([steps](AsyncScopes& scopes) -> Task<bool> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        co_return co_await steps();
    });
}
// A step answers true when it worked, false when the player went back, and nullopt to be offered
// again. Variables that a step captures from outside keep their values between rounds, which is
// how typed text comes back.
Task<bool> Offer(std::function<Task<StepOutcome>()> step) {
    return Uncovered([step] { return OfferStep(step); });
}

template<class T>
Task<T> Waiting(Task<T> call, const Ref<LocalizedString>& description) {
    return WhileLoading(std::move(call), TextOf(description), LoadingIndicatorFeature::SkipMinorStage);
}

void LogAccess(const char* event, const char* method) { QvrFirebase::LogEvent(event, "method", method); }

// What stands before the "@", without the characters that no name may have.
std::string NameFrom(const std::string& email) {
    // Where there is no "@", find gives npos and the whole text is used.
    const auto& rules = GameDatabase::First<UsernameValidationRules>();
    std::string name;
    for (const char16_t character : StringUtility::ToUtf16(email.substr(0, email.find('@')))) {
        const auto text = StringUtility::FromUtf16({&character, 1});
        // If the rules allow letters only, "jo.hn@b" gives "john". The name is empty where no
        // character is allowed, and the register dialog then starts without one.
        if (rules.AllowedCharacters().IsMatch(text)) name += text;
    }
    return name;
}

}  // namespace

// Shows the choice of methods again until one of them gives access: a false from a Try method
// means that the player went back. The video stays behind all rounds and is disposed of when this
// coroutine ends, by an exception too.
Task<> AccessProcess::GainAccess(CancelToken ct) {
    const auto details = co_await _gameServerClient->GetGameServerDetails(ct);
    const auto video = co_await VideoScreen::Instantiate(details, ct);
    const auto ends = DisposeAtEnd(*video);
    co_await WithScopes([&](AsyncScopes& scopes) -> Task<> {
        // Only now, with the video prepared, is the cover lifted; earlier there would be nothing
        // to see behind it.
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        const auto announced = TrackPresenter::PresentScope(ct);
        // Where there is no music player the sign-in goes on without music.
        if (auto* music = MusicPlayer::Instance()) music->StartMusicIfNeeded();
        bool hasAccess = false;
        while (!hasAccess) {
            switch (co_await AccessMethodSelectScreen::Show(ct)) {
                using enum AccessMethodSelectScreen::Result;
                case RegisterAsGuest:
                    hasAccess = co_await TryRegisterAsGuest(ct);
                    break;
                case RegisterWithEmail:
                    hasAccess = co_await TryRegisterWithEmail({}, {}, ct);
                    break;
                case LoginWithEmail:
                    hasAccess = co_await TryLoginWithEmail(ct);
                    break;
                case RestartGame:
                    // Leaves the loop without access. The exception ends the scopes and the video
                    // on its way up, and StartSession is not reached.
                    throw QvrSilentRebootException();
            }
        }
    });
}

Task<bool> AccessProcess::TryRegisterAsGuest(CancelToken ct) {
    // Starts with the name the client gives and then holds what was last submitted. It has to live
    // outside the step, which runs anew each round. The step may capture it by reference because
    // Offer is awaited here, while this frame is alive.
    auto username = _gameServerClient->NameAskedFor();
    co_return co_await Offer([&]() -> Task<StepOutcome> {
        const auto entered = co_await EnterUsernameDialogBuilder::Create(_gameServerClient)
                                 .WithTitle(TextOf(_localizations.Register))
                                 .WithSubmitText(TextOf(_localizations.Register))
                                 .WithPrefilledUsername(username)
                                 .Show(ct);
        if (!entered.Submit) co_return false;
        username = entered.Username;
        co_await Waiting(_gameServerClient->RegisterAsGuest(username, ct), _localizations.Registering);
        // Reached only when the call did not throw, so a failed try is not logged as a sign-up.
        LogAccess("sign_up", "Guest");
        co_return true;
    });
}

Task<bool> AccessProcess::TryRegisterWithEmail(std::string email, std::string username, CancelToken ct) {
    // Counts how often the form was opened, also when the player gave up at the address check. The
    // first round makes it 0, and the code dialog offers help for values above 1, so from the
    // third round on.
    int attempt = -1;
    co_return co_await Offer([&]() -> Task<StepOutcome> {
        ++attempt;
        const auto entered = co_await EmailRegisterDialogBuilder::Create(_gameServerClient)
                                 .WithPrefilledEmail(email)
                                 .WithPrefilledUsername(username)
                                 .Show(ct);
        if (!entered.Submit) co_return false;
        // Both values are kept before the next steps can fail or be left, so the form comes back
        // filled in. FinalEmail may have another domain than the one typed.
        username = entered.Username;
        const auto check = co_await EmailCheckDialog::Show(entered.Email, ct);
        email = check.FinalEmail;
        // Going back from the check leads to the form again, hence nullopt. A false would leave
        // the form, too, and end at the choice of methods.
        if (!check.Proceed) co_return std::nullopt;
        co_await Waiting(_gameServerClient->InitiateRegisterWithEmail(email, ct), _localizations.Registering);
        if (!co_await TryVerifyCodeForEmailRegistration(email, username, attempt, ct)) co_return std::nullopt;
        LogAccess("sign_up", "Email");
        co_return true;
    });
}

Task<bool> AccessProcess::TryVerifyCodeForEmailRegistration(std::string email, std::string username, int attempt,
                                                            CancelToken ct) {
    std::string code;
    bool isRefused = false;
    co_return co_await Offer([&]() -> Task<StepOutcome> {
        auto dialog = VerificationCodeDialogBuilder::Create().WithPrefilledCode(code, isRefused);
        // The number of the form's round, not of the codes typed: it stays the same while this
        // dialog is offered again.
        if (attempt > 1) dialog.WithHelp();
        const auto entered = co_await dialog.Show(ct);
        if (!entered.Submit) co_return false;
        code = entered.VerificationCode;
        // Cleared before each call, so that a refusal from an earlier round does not mark the code
        // after some other failure, such as a lost connection.
        isRefused = false;
        try {
            co_await Waiting(_gameServerClient->CompleteRegisterWithEmail(email, code, username, ct),
                             _localizations.Verifying);
        } catch (const QvrRestApiException& error) {
            // Only notes for the next dialog whether the code itself was wrong. The exception goes
            // on to OfferStep, as it does from the other steps.
            isRefused = error.ErrorId() == Refusal::InvalidCode;
            throw;
        }
        co_return true;
    });
}

Task<bool> AccessProcess::TryLoginWithEmail(CancelToken ct) {
    std::string email;
    co_return co_await Offer([&]() -> Task<StepOutcome> {
        const auto entered = co_await EnterEmailDialogBuilder::Create(_gameServerClient)
                                 .WithTitle(TextOf(_localizations.Login))
                                 .WithSubmitText(TextOf(_localizations.Login))
                                 .WithPrefilledEmail(email)
                                 .Show(ct);
        if (!entered.Submit) co_return false;
        email = entered.Email;
        if (!co_await Waiting(_gameServerClient->InitiateLoginWithEmail(email, ct), _localizations.LoggingIn)) {
            co_await UiHelper::ShowInfo({.Title = TextOf(_localizations.NeedToRegisterTitle),
                                         .Body = TextOf(_localizations.NeedToRegisterBody)},
                                        UiHelper::DialogTheme::Generic, ct);
            // Either answer ends the login as well: true gives access, and false leads to the
            // choice of methods, not to the email dialog. TryRegisterWithEmail logs the sign-up
            // itself, so no login is logged here.
            co_return co_await TryRegisterWithEmail(email, NameFrom(email), ct);
        }
        // Back from the code leads to the email dialog again, with the address still filled in.
        if (!co_await TryVerifyCodeForEmailLogin(email, ct)) co_return std::nullopt;
        LogAccess("login", "Email");
        co_return true;
    });
}

Task<bool> AccessProcess::TryVerifyCodeForEmailLogin(std::string email, CancelToken ct) {
    // Holds email and ct by reference, which is good only as long as this coroutine waits for
    // OfferCodes below.
    const auto send = [&](const std::string& code) {
        return Waiting(_gameServerClient->CompleteLoginWithEmail(email, code, ct), _localizations.Verifying);
    };
    co_return co_await Uncovered([&] { return OfferCodes(send, ct); });
}
