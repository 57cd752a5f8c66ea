// What many screens do alike: ready-made dialogs, failures that a player can read, the question whether the player can
// pay, and the overlays that lie over everything.
//
//   if (!co_await UiHelper::RequestConfirmation({.Body = "Leave?"}, UiHelper::Safe::Cancel, ct)) co_return;
//   if (!co_await UiHelper::Attempt(client->DeleteMail(mail, ct))) co_return;      the player has read why
#pragma once
#include "backend/GameServerClient.h"
#include "model/Refusal.h"
#include "ui/texts/CommonLocalization.h"

class UiHelper {
public:
    enum class DialogTheme { Generic, Warning, Error };

    // What is left out is the theme's own text.
    struct DialogTexts {
        std::optional<std::string> Title, Body, Ok, Cancel;
        Ref<Sprite> Icon = {};  // beside the body
    };
    // The answer that loses nothing: keys begin there, so that one press too many does no harm. Where neither does, it
    // is Ok, which the player has just asked for. Where cancelling is what loses something it is OnlyOk, and the back
    // key chooses that, too.
    enum class Safe { Ok, Cancel, OnlyOk };
    static Task<bool> RequestConfirmation(DialogTexts texts, Safe safe, CancelToken ct) {
        return RequestConfirmation(std::move(texts), safe, DialogTheme::Generic, std::move(ct));
    }
    static Task<bool> RequestConfirmation(DialogTexts texts, Safe safe, DialogTheme theme = DialogTheme::Generic,
                                          CancelToken ct = {});
    static Task<> ShowInfo(DialogTexts texts, DialogTheme theme = DialogTheme::Generic, CancelToken ct = {});
    static Task<> ShowRefusal(Refusal refusal, CancelToken ct = {});
    static Task<> ShowGenericError(CancelToken ct = {});
    static Task<> ShowComingSoon(CancelToken ct = {});

    // Waits for a call of the game server. Nothing, or false, where it failed and the player has read why. What no
    // player can read goes on to the caller, and so does the end of the run where the server asks for it.
    static Task<bool> Attempt(Task<> call);
    template<class T>
    static Task<std::optional<T>> Attempt(Task<T> call) {
        if (!co_await Attempt(Drop(call))) co_return std::nullopt;
        co_return co_await call;
    }

    // For what the player has already done and the server must still hear of: where it cannot be reached, the player
    // may try again. False where they gave up, or have read why the server refuses.
    static Task<bool> Insist(std::function<Task<>()> call, CancelToken ct = {});

    // For results, which the client keeps until the server has heard them. Whether it has: otherwise the player has
    // read that nothing is lost, or why the server refuses. Nobody waits long for that.
    static Task<bool> Report(Task<> call, CancelToken ct = {});

    // For buttons whose failure ends nothing: the player reads of any. Only a cancellation goes on to the caller.
    static Task<bool> TryOrTell(Task<> work, CancelToken ct = {});
    template<class T>
    static Task<bool> TryOrTell(Task<T> work, CancelToken ct = {}) {
        return TryOrTell(Drop(std::move(work)), std::move(ct));
    }

    static Task<> ShowErrorForException(std::exception_ptr exception, CancelToken ct = {});
    static Task<> TryHandleExceptionOrThrow(std::exception_ptr exception);
    // For screens that answer by a completion. It stays open where the player may try again.
    template<class T>
    static Task<> TryHandleExceptionOrReject(std::exception_ptr exception, Completion<T> answer) {
        const auto handling = TryHandleExceptionOrThrow(std::move(exception));
        co_await handling.Ended();
        handling.MarkObserved();
        if (handling.HasFailed()) answer.TryFail(handling.Failure());
    }
    // Nothing where it failed, or was cancelled: a second press does not count.
    template<class T, class Answer>
    static Task<std::optional<T>> AttemptOrReject(Task<T> call, Completion<Answer> answer) {
        co_await call.Ended();
        if (!call.HasFailed()) co_return co_await call;
        call.MarkObserved();
        if (!call.WasCancelled()) co_await TryHandleExceptionOrReject(call.Failure(), answer);
        co_return std::nullopt;
    }

    // Whether the wallet covers the cost. Where it does not, the player reads what is missing, and the store opens
    // there.
    static Task<bool> AffordCheck(Ref<GameServerClient> gameServerClient, CurrencyBundle cost,
                                  bool showStoreOnFail = true, CancelToken ct = {});
    static Task<bool> AffordCheckWithCustomFailureCase(Ref<GameServerClient> gameServerClient, CurrencyBundle cost,
                                                       std::function<void(const CurrencyBundlePart&)> onFailure,
                                                       CancelToken ct = {});

    // True closes one, false opens it, nothing leaves it alone.
    struct Overlays {
        std::optional<bool> Store, Mailbox, Chat, WorldMap;
    };
    static void CloseOverlays(const Overlays& overlays);
    static void CloseAllOverlays() { CloseOverlays({true, true, true, true}); }

private:
    template<class T>
    static Task<> Drop(Task<T> call) {
        co_await call;
    }
};
