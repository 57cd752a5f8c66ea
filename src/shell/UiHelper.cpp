#include "shell/UiHelper.h"

#include <filesystem>

#include "app/navigation/IWorldMap.h"
#include "backend/QvrRestApiException.h"
#include "engine/core/FailureCause.h"
#include "engine/core/Waits.h"
#include "engine/services/Files.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/D.h"
#include "gamedata/GameDatabase.h"
#include "shell/HeaderBar.h"
#include "shell/Openers.h"
#include "shell/QvrSilentRebootException.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/Dialog.h"
#include "ui/LoadingIndicator.h"

using Theme = UiHelper::DialogTheme;

static const CommonLocalization& Common() { return GameDatabase::First<CommonLocalization>(); }

static DialogBuilder BuilderOf(const UiHelper::DialogTexts& texts, Theme theme,
                               const Ref<LocalizedString>& genericTitle) {
    const auto& templates = CommonTemplates::Ui();
    const auto& title = theme == Theme::Generic   ? genericTitle
                        : theme == Theme::Warning ? Common().WarningTitle
                                                  : Common().ErrorTitle;
    auto builder = DialogBuilder::Create()
                       .WithTitle(texts.Title.value_or(TextOf(title)))
                       .WithBody(texts.Body.value_or(""))
                       .WithTemplate((theme == Theme::Error ? templates.ErrorDialog : templates.GenericDialog).Get());
    builder.Icon = texts.Icon;
    return builder;
}

// Behind the black cover nobody would find it, and whoever waits for an answer would wait for ever.
static Task<DialogOptionRef> ShowInSight(DialogBuilder builder, CancelToken ct) {
    return WithScopes([builder = std::move(builder), ct](this auto, AsyncScopes& scopes) -> Task<DialogOptionRef> {
        if (BlackoutScreen::IsCovering()) scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        co_return co_await builder.Show(ct);
    });
}

Task<bool> UiHelper::RequestConfirmation(DialogTexts texts, Safe safe, DialogTheme theme, CancelToken ct) {
    const bool isOkWayBack = safe == Safe::OnlyOk;
    const auto cancel = DialogOption::Create(texts.Cancel.value_or(TextOf(Common().CancelButton)), !isOkWayBack);
    const auto ok = DialogOption::Create(texts.Ok.value_or(TextOf(Common().OkButton)), isOkWayBack);
    auto builder = BuilderOf(texts, theme, Common().ConfirmationTitle);
    builder.BeginsOnWayBack = safe != Safe::Ok;
    co_return co_await ShowInSight(builder.AddOption(cancel).AddOption(ok), std::move(ct)) == ok;
}

Task<> UiHelper::ShowInfo(DialogTexts texts, DialogTheme theme, CancelToken ct) {
    auto builder = BuilderOf(texts, theme, Common().InfoTitle);
    const auto ok = DialogOption::Create(texts.Ok.value_or(TextOf(Common().OkButton)), true);
    co_await ShowInSight(builder.AddOption(ok), std::move(ct));
}

static Task<> ShowError(std::string body, CancelToken ct) {
    return UiHelper::ShowInfo({.Body = std::move(body)}, Theme::Error, std::move(ct));
}
Task<> UiHelper::ShowRefusal(Refusal refusal, CancelToken ct) { return ShowError(refusal.Text(), ct); }
Task<> UiHelper::ShowGenericError(CancelToken ct) { return ShowError(TextOf(Common().SomethingWentWrong), ct); }
Task<> UiHelper::ShowComingSoon(CancelToken ct) {
    return ShowInfo({.Title = TextOf(Common().UnderConstruction), .Body = TextOf(Common().ComingSoon)}, Theme::Warning,
                    ct);
}

// ---------------------------------------------------------------------------------------------------------------------
// Failures

namespace {
struct Readable {
    std::string text;
    bool requiresReboot = false;
};
std::optional<Readable> ReadableOf(const std::exception_ptr& exception) {
    if (!exception) return std::nullopt;
    try {
        std::rethrow_exception(exception);
    } catch (const QvrRestApiException& error) {
        return Readable{Label::Literal(error.Message), error.RequiresReboot};
    } catch (const HttpError&) {
        return Readable{TextOf(Common().ConnectionError)};
    } catch (...) {
        return std::nullopt;
    }
}
std::string ForbiddenFolderOf(const std::exception_ptr& exception) {
    if (!exception) return {};
    try {
        std::rethrow_exception(exception);
    } catch (const std::filesystem::filesystem_error& error) {
        return Files::IsForbidden(error) ? error.path1().parent_path() : "";
    } catch (...) {
        return {};
    }
}
}  // namespace

Task<> UiHelper::ShowErrorForException(std::exception_ptr exception, CancelToken ct) {
    if (const auto readable = ReadableOf(exception)) return ShowError(readable->text, ct);
    if (IsDueTo<std::system_error>(exception, Files::IsDiskFull)) return ShowRefusal({Refusal::StorageFull}, ct);
    if (const auto folder = ForbiddenFolderOf(exception); !folder.empty())
        return ShowRefusal({Refusal::NoAccess, {Label::Literal(folder)}}, ct);
    D::Warn(
        "Attempting to show error for exception that can't be presented in a user friendly way. This might need to "
        "be handled differently?");
    if (exception) D::Exception(exception);
    return ShowGenericError(ct);
}

Task<> UiHelper::TryHandleExceptionOrThrow(std::exception_ptr exception) {
    const auto readable = ReadableOf(exception);
    if (!readable) std::rethrow_exception(exception);
    co_await ShowError(readable->text, {});
    if (readable->requiresReboot) throw QvrSilentRebootException(exception);
}

Task<bool> UiHelper::Attempt(Task<> call) {
    co_await call.Ended();
    if (!call.HasFailed()) co_return true;
    call.MarkObserved();
    co_await TryHandleExceptionOrThrow(call.Failure());
    co_return false;
}

Task<bool> UiHelper::Insist(std::function<Task<>()> call, CancelToken ct) {
    while (true) {
        const auto sent = call();
        co_await sent.Ended();
        if (!sent.HasFailed() || !IsDueTo<HttpError>(sent.Failure())) co_return co_await Attempt(sent);
        sent.MarkObserved();
        const bool again =
            co_await RequestConfirmation({.Body = TextOf(Common().ConnectionError), .Ok = TextOf(Common().RetryButton)},
                                         Safe::OnlyOk, Theme::Error, ct);
        if (!again) co_return false;
    }
}

Task<bool> UiHelper::Report(Task<> call, CancelToken ct) {
    constexpr double longest = 5;  // seconds
    {
        // Small: the player may be driving.
        const auto loading = LoadingIndicator::Instance()->ShowScope({}, LoadingIndicatorFeature::HoldMinorStage);
        const auto waits = CancelOnDisposeCts::Create(ct);
        co_await WhenAny(call, Delay(longest, Clock::Real, waits.Token()));
    }
    ThrowIfCancelled(ct);
    if (call.IsDone() && !IsDueTo<HttpError>(call.Failure())) co_return co_await Attempt(call);
    if (call.IsDone()) call.MarkObserved();
    co_await ShowInfo({.Body = TextOf(Common().ResultIsKept)}, Theme::Warning, ct);
    co_return false;
}

Task<bool> UiHelper::TryOrTell(Task<> work, CancelToken ct) {
    co_await work.Ended();
    if (work.WasCancelled()) co_await work;
    if (!work.HasFailed()) co_return true;
    work.MarkObserved();
    co_await ShowErrorForException(work.Failure(), std::move(ct));
    co_return false;
}

// ---------------------------------------------------------------------------------------------------------------------
// Money

Task<bool> UiHelper::AffordCheckWithCustomFailureCase(Ref<GameServerClient> gameServerClient, CurrencyBundle cost,
                                                      std::function<void(const CurrencyBundlePart&)> onFailure,
                                                      CancelToken ct) {
    const auto& wallet = gameServerClient->GameData().Wallet().CurrencyBundle();
    const auto missing = std::ranges::find_if(
        cost, [&](const auto& part) { return wallet.AmountOf(part.CurrencyDefinition) < part.Amount; });
    if (missing == cost.end()) co_return true;
    const CurrencyBundlePart part = *missing;
    co_await ShowError(TextOf(part.CurrencyDefinition->InsufficientFundsMessage), std::move(ct));
    if (onFailure) onFailure(part);
    co_return false;
}

static void OpenStoreAt(const Ref<CurrencyDefinition>& currency) {
    if (auto* bar = HeaderBar::Instance()) bar->OpenStore(currency);
}
static Task<> ExplainRacePasses(Ref<GameServerClient> client, Ref<CurrencyDefinition> racePasses, bool opensStore,
                                CancelToken ct) {
    if (const auto& explainer = Openers::All().RacePassExplainer) co_await explainer(client, ct);
    if (opensStore) OpenStoreAt(racePasses);
}

Task<bool> UiHelper::AffordCheck(Ref<GameServerClient> gameServerClient, CurrencyBundle cost, bool showStoreOnFail,
                                 CancelToken ct) {
    return AffordCheckWithCustomFailureCase(
        gameServerClient, std::move(cost),
        [gameServerClient, showStoreOnFail, ct](const CurrencyBundlePart& missing) {
            if (missing.CurrencyDefinition == GameDatabase::First<CurrencyTypes>().RacePasses)
                ExplainRacePasses(gameServerClient, missing.CurrencyDefinition, showStoreOnFail, ct).Forget();
            else if (showStoreOnFail)
                OpenStoreAt(missing.CurrencyDefinition);
        },
        ct);
}

void UiHelper::CloseOverlays(const Overlays& overlays) {
    const auto change = [](const std::optional<bool>& closes, const auto& close, const auto& open) {
        if (closes) *closes ? close() : open();
    };
    const auto call = [](const std::function<void()>& opener) {
        return [&opener] {
            if (opener) opener();
        };
    };
    const auto& openers = Openers::All();
    const auto closeMap = [] {
        if (IWorldMap::Instance && IWorldMap::Instance->IsOpen()) IWorldMap::Instance->Close(false);
    };
    change(overlays.WorldMap, closeMap, [] {});
    if (auto* bar = HeaderBar::Instance()) {
        change(overlays.Store, [&] { bar->CloseStore(); }, [&] { bar->OpenStore(); });
        change(overlays.Mailbox, [&] { bar->CloseMailbox(); }, [&] { bar->OpenMailbox(); });
    }
    change(overlays.Chat, call(openers.CloseChat), call(openers.OpenChat));
}
