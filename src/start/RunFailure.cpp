/*
 * Answers what Execute and ShowFailure ask about the exception that ended a run: whether to tell
 * the player, whether the login was unknown, who may be chosen and which sentence to show. Most
 * answers come from rethrowing the exception and letting the catch clauses sort it by type.
 * Nothing is kept between calls.
 */
#include "start/RunFailure.h"

#include "backend/QvrRestApiException.h"
#include "engine/assets/Pack.h"
#include "engine/core/DynamicTypeName.h"
#include "engine/core/FailureCause.h"
#include "engine/net/PinnedKeys.h"
#include "engine/services/Build.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "engine/services/ProtectedStorage.h"
#include "foundation/TextFormat.h"
#include "localserver/calls/Failures.h"
#include "localserver/storage/Sqlite.h"
#include "shell/QvrSilentRebootException.h"
#include "start/HomeProgress.h"
#include "start/StartTexts.h"

bool RunFailure::IsSilent(const std::exception_ptr& failure) { return IsDueTo<QvrSilentRebootException>(failure); }

bool RunFailure::IsUnknownLogin(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const QvrRestApiException& refusal) {
        return refusal.ErrorId() == LoginUnknown;
    } catch (const QvrSilentRebootException& told) {
        // A silent reboot may carry the failure that led to it, so the question goes on to that
        // one. Without an inner failure the answer is no.
        return told.Inner && IsUnknownLogin(told.Inner);
    } catch (...) {
        return false;
    }
}

std::vector<HomePlayer> RunFailure::PlayersToChooseFrom(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const LostLoginError& error) {
        // A single player has a new login already and has nothing to choose, so the list stays
        // empty and the dialog shows Ok.
        if (error.players.size() > 1) return error.players;
    } catch (...) {
    }
    return {};
}

// An empty server name means the one within the game: there is no address to name, so both network
// failures give the plain connection text.
static std::string TextFor(const std::exception_ptr& failure, const StartTexts& texts, const std::string& server) {
    const auto naming = [&](const Ref<LocalizedString>& text) {
        return FormatText(TextOf(text), Label::Literal(server));
    };
    const auto noAccess = [&] { return FormatText(TextOf(texts.NoAccess), Label::Literal(Folders::Persistent())); };
    try {
        std::rethrow_exception(failure);
    } catch (const QvrRestApiException& error) {
        return Label::Literal(error.Message);
    } catch (const ForeignKeyError&) {
        return server.empty() ? TextOf(texts.ConnectionError) : naming(texts.ForeignKey);
    } catch (const HttpError&) {
        return server.empty() ? TextOf(texts.ConnectionError) : naming(texts.NobodyThere);
    } catch (const KeyringError&) {
        return TextOf(texts.SilentKeyring);
    } catch (const DamagedProgressError& error) {
        return TextOf(error.hasCopy ? texts.RestoredProgress : texts.DamagedProgress);
    } catch (const LostLoginError& error) {
        return TextOf(error.players.size() == 1 ? texts.RenewedLogin : texts.WhoPlays);
    } catch (const std::system_error& error) {
        // Errors of std::filesystem arrive here too, such as a rename that fails in
        // HomeProgress::Check. One that is neither a full disk nor a forbidden access leaves the
        // try block and gets the general sentence at the end, as does an SqliteError of no listed
        // kind.
        if (Files::IsDiskFull(error)) return TextOf(texts.NoRoom);
        if (Files::IsForbidden(error)) return noAccess();
    } catch (const SqliteError& error) {
        if (error.IsStorageFull()) return TextOf(texts.NoRoom);
        if (error.IsForbidden()) return noAccess();
        if (error.IsInUse()) return TextOf(texts.AlreadyOpen);
    } catch (...) {
    }
    return TextOf(IsDueTo<DamagedAssetError>(failure) ? texts.CorruptPackError : texts.SomethingWentWrong);
}

std::string RunFailure::SentenceFor(const std::exception_ptr& failure, const StartTexts& texts,
                                    const std::string& server) {
    const auto text = TextFor(failure, texts, server);
    if (!Build::IsDevelopment()) return text;
    // Development builds add the exception's type and message below the sentence; players of other
    // builds see the sentence alone.
    return text + Label::Literal(FormatText("\n\n- DEBUG -\n\n{0}\n{1}", DynamicTypeName(failure), MessageOf(failure)));
}
