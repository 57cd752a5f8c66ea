/*
 * Finds the game server, checks that this build may play there and gets the content ready. Execute
 * repeats connecting and validating until no maintenance is in force, then prepares the pack,
 * starts advertising and returns the server's storage with both versions. The SaveData opened
 * while connecting travels in Connection to the preparation of the pack, so both steps work on the
 * same data. Dialogs hide the loading indicator and wait for the logos. Where the build cannot
 * play, the step asks the program to quit and then waits for cancellation, so that nothing after
 * it runs.
 */
#include "start/setup/LiveEnvironmentSetupProcess.h"

#include "backend/QvrFirebase.h"
#include "engine/assets/ContentCatalogs.h"
#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "engine/services/Browser.h"
#include "engine/services/Build.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/D.h"
#include "foundation/LoadingPriorityScope.h"
#include "foundation/QvrTime.h"
#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/packs/CacheCatalogAndHash.h"
#include "model/QvrAdvertising.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/LoadingIndicator.h"

REGISTER_TYPE(StartTexts);

LocalJsonStorage LiveEnvironmentSetupProcess::GetRootStorageForProcess() {
    return LocalJsonStorage::GetRootStorage().GetSubStorage("Live");
}

LocalJsonStorage LiveEnvironmentSetupProcess::StorageOf(const std::string& server) {
    // The name comes from the server's answer and becomes part of a storage path, so it goes
    // through CheckedName first.
    return GetRootStorageForProcess().GetSubStorage("GameServers/" + LocalJsonStorage::CheckedName(server));
}

Task<IEnvironmentSetupProcess::Output> LiveEnvironmentSetupProcess::Execute(
    Ref<EnvironmentSetupBackgroundScreen> backgroundScreen, CancelToken ct) {
    // Set before anything is shown, because WaitForLogos reads it for each dialog.
    _backgroundScreen = backgroundScreen;
    const ExecutionTimer timer("LiveEnvironmentSetupProcess.Execute");
    const auto priority = LoadAtHighPriority();
    co_return co_await WithScopes([this, ct](this auto, AsyncScopes& scopes) -> Task<Output> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        const auto loading = ShowLoading({});
        D::Log("Executing LiveEnvironmentSetupProcess");
        const auto storage = GetRootStorageForProcess();
        const SemVer buildVersion(Build::Version());
        // A database left by an earlier run in the same session goes first, since this run may
        // find another server or another pack.
        if (GameDatabase::IsDatabaseLoadedFromContentPacks()) GameDatabase::UnloadDatabaseFromContentPacks();

        Connection connection;
        // After maintenance the whole connection is made anew and the version validated again,
        // since both answers may have changed meanwhile. What follows the loop uses only the
        // details of the last round.
        while (true) {
            D::Log("Connecting to game server");
            connection = co_await ConnectToGameServer(buildVersion, storage, ct);
            // Validated before maintenance is looked at, so an outdated build is told to update
            // instead of being made to wait first.
            co_await ValidateBuildVersion(buildVersion, ct);
            D::Log("Build version validated");
            // Allowed means here that maintenance is in force; the loop ends when it is false.
            if (!connection.Details.MaintenanceState.Allowed) break;
            co_await WaitForEndOfMaintenance(buildVersion, connection.Details.MaintenanceState, ct);
        }
        const auto packVersion =
            co_await PreparePack(buildVersion, connection.Details.PlatformDownloads, connection.File, ct);
        D::Log("Pack Prepared");
        co_await QvrAdvertising::InitAndLoad(ct);
        D::Log("Advertising is initialised");
        co_return Output{StorageOf(connection.Details.GameServerName), buildVersion, packVersion};
    });
}

// ------------------------------------------------------------------------------------------------------ the connection

Task<LiveEnvironmentSetupProcess::Connection> LiveEnvironmentSetupProcess::ConnectToGameServer(
    SemVer buildVersion, LocalJsonStorage localStorage, CancelToken ct) {
    const ExecutionTimer timer("LiveEnvironmentSetupProcess.ConnectToGameServer");
    const auto loading = ShowLoading(_texts->Connecting);
    // Neither goes on where the details cannot be had.
    const auto beside = CancelOnDisposeCts::Create(ct);
    // Both requests start here and are awaited further down, so they run while the details are
    // fetched.
    const auto serverTime = _gameServerDetailsTransport->GetServerUtcNow(beside.Token());
    const auto firebase = ConfigureFirebase(buildVersion, localStorage, beside.Token());

    auto details = co_await _gameServerDetailsTransport->GetGameServerDetailsForBuild(buildVersion, ct);
    D::Log("Retrieved game server details");
    const auto file = std::make_shared<FileHandle<SaveData>>(localStorage.LoadOrCreate<SaveData>(SaveData::FileName));
    D::Log("Loaded SaveData");
    // Cached content and SaveData belong to one server, so a different name makes both useless.
    if (auto& saved = file->Data; details.GameServerName != saved.GameServerName) {
        D::Log("Detected server change: '{}' to '{}'", saved.GameServerName, details.GameServerName);
        D::Log("Purging all data and cache");
        PurgeCache();
        // All fields but the name go back to their defaults. The file is written only after the
        // purge: if the program ends in between, the next start still finds the old name and
        // purges again.
        saved = {.GameServerName = details.GameServerName};
        file->Save();
    }
    D::Log("Syncing server time");
    QvrTime::SyncUtcNowWithTimeServer((co_await serverTime).UtcNow);
    D::Log("Finishing Firebase Configuration");
    // Awaited here so that a failed configuration raises its exception in this method and ends the
    // run, rather than going unnoticed.
    co_await firebase;
    co_return Connection{std::move(details), file};
}

Task<> LiveEnvironmentSetupProcess::ConfigureFirebase(SemVer buildVersion, LocalJsonStorage localStorage,
                                                      CancelToken ct) {
    const ExecutionTimer timer("LiveEnvironmentSetupProcess.ConfigureFirebase");
    const auto config = co_await _gameServerDetailsTransport->GetFirebaseConfig(buildVersion, ct);
    D::Log("Retrieved Remote Firebase config");
    if (!config.Available) {
        D::Log("Firebase disabled for platform by remote config.");
        // A platform without a configuration is no failure: the connection goes on with Firebase
        // turned off.
        QvrFirebase::Deactivate();
        co_return;
    }
    const auto& app = config.AppConfig;
    co_await QvrFirebase::Activate(localStorage, app.Analytics,
                                   {app.ApiKey, app.AppId, app.ProjectId, app.MessageSenderId});
}

void LiveEnvironmentSetupProcess::PurgeCache() {
    D::Log("Purging cached data");
    ContentCatalogs::ClearCache();
    CacheCatalogAndHash::ClearCache();
    PackDownloader::ForgetActiveCatalog();
}

// -------------------------------------------------------------------------------------------- whether players may play

Task<> LiveEnvironmentSetupProcess::ValidateBuildVersion(SemVer buildVersion, CancelToken ct) {
    D::Log("Performing Build Version validation.");
    // Declared outside the block so that the loading scope ends before any of the dialogs below.
    ValidateResponse answer;
    {
        const auto loading = ShowLoading(_texts->ValidatingBuild);
        answer = co_await _gameServerDetailsTransport->ValidateBuildVersion(buildVersion, ct);
    }
    // Servers let in whoever is newer, but the content of an older one lacks what this game needs.
    if (buildVersion.Major > answer.LatestVersion.Major)
        co_await EndAtOlderServer(buildVersion, answer.LatestVersion, ct);
    // Like the call above it, this one ends in EndProgram and does not come back, so the rest is
    // reached only by compatible builds.
    if (answer.Compatibility != VersionCompatibility::Compatible) co_await LockOutdatedBuild(answer.LatestVersion, ct);
    // A build that is merely a patch behind goes on without a note; a larger gap is mentioned, but
    // the player may still play.
    if (answer.Freshness == VersionFreshness::UpToDate || answer.Freshness == VersionFreshness::OutdatedPatch)
        co_return;
    D::Log("Update available, but not required. Informing player.");
    const auto& note = _texts->BuildUpdateAvailable;
    co_await ShowNote(TextOf(note.Title), WayToUpdate(note, answer.LatestVersion), _texts->Ok, false, ct);
}

std::string LiveEnvironmentSetupProcess::WayToUpdate(const DialogLocale& note, SemVer latestVersion) const {
    const auto body = FormatText(TextOf(note.Body), latestVersion.ToString());
    // With no site to open, LockOutdatedBuild offers no update button, so the text itself has to
    // say where the update is found.
    return _texts->UpdateSite.empty() ? body + "\n" + TextOf(_texts->WhereToUpdate) : body;
}

Task<> LiveEnvironmentSetupProcess::EndAtOlderServer(SemVer buildVersion, SemVer serverVersion, CancelToken ct) {
    D::Log("The server is older than the game. It has to be updated.");
    const auto& note = _texts->ServerOutdated;
    co_await ShowNote(TextOf(note.Title),
                      FormatText(TextOf(note.Body), buildVersion.ToString(), serverVersion.ToString()), _texts->Quit,
                      true, ct);
    co_await EndProgram(ct);
}

// The program ends here, whatever the player chooses.
Task<> LiveEnvironmentSetupProcess::LockOutdatedBuild(SemVer latestVersion, CancelToken ct) {
    D::Log("Soft-locking game. Update required to proceed.");
    const auto update = DialogOption::Create(TextOf(_texts->UpdateButton));
    const auto quit = DialogOption::Create(TextOf(_texts->Quit));
    std::vector options{quit};
    // The list starts with quitting alone. With a site the update is put in front of it, so it is
    // the first option.
    if (!_texts->UpdateSite.empty()) options.insert(options.begin(), update);
    const auto& note = _texts->BuildOutdated;
    const auto chosen =
        co_await ShowDialog(TextOf(note.Title), WayToUpdate(note, latestVersion), std::move(options), true, ct);
    // The update option exists even where it was not offered, but then it cannot be the one
    // chosen.
    if (chosen == update) {
        try {
            Browser::Open(_texts->UpdateSite);
        } catch (const std::exception&) {
            // A browser that fails to open must not keep the program from ending, so the exception
            // stops here.
            D::Exception();
        }
    }
    co_await EndProgram(ct);
}

Task<> LiveEnvironmentSetupProcess::EndProgram(CancelToken ct) {
    App::Quit();
    // Quit may return before the program has ended. This condition never becomes false, so callers
    // do not go on into the game; only cancellation ends the wait.
    return WaitWhile([] { return true; }, std::move(ct));
}

Task<> LiveEnvironmentSetupProcess::WaitForEndOfMaintenance(SemVer buildVersion, MaintenanceState maintenance,
                                                            CancelToken ct) {
    D::Log("Maintenance mode is enabled, showing maintenance screen");
    // Each round shows the latest state, and confirming the note asks the server again. The text
    // is built anew each time, since the message may have changed or gone.
    while (true) {
        const auto body = maintenance.HasMessage() ? FormatText(TextOf(_texts->InMaintenanceBodyMessageFormatted),
                                                                Label::Literal(maintenance.Message))
                                                   : TextOf(_texts->InMaintenanceBodyNoMessage);
        co_await ShowNote(TextOf(_texts->InMaintenanceTitle), body, _texts->Retry, false, ct);
        {
            // The indicator belongs to this block, so it is gone before the next note appears.
            const auto loading = ShowLoading(_texts->Connecting);
            maintenance =
                (co_await _gameServerDetailsTransport->GetGameServerDetailsForBuild(buildVersion, ct)).MaintenanceState;
        }
        // Only the maintenance state is kept from these answers; Execute fetches all details again
        // once this method returns.
        if (!maintenance.Allowed) break;
        D::Log("Game server details refreshed, maintenance mode is still active...");
    }
    D::Log("Game server details refreshed, maintenance mode is no longer active!");
    D::Log("Maintenance screen closed - we should be out of maintenance now. Restarting");
}

// ------------------------------------------------------------------------------------------------ what the player sees

Task<> LiveEnvironmentSetupProcess::WaitForLogos(CancelToken ct) const {
    // The lambda holds its own reference to the screen rather than to this process. Where there is
    // no screen the wait ends at once.
    return WaitWhile([screen = _backgroundScreen] { return screen && screen->IsLogosBeingShown(); }, std::move(ct));
}

Scope LiveEnvironmentSetupProcess::ShowLoading(const Ref<LocalizedString>& description) const {
    using enum LoadingIndicatorFeature;
    // A null description, as Execute passes for the run as a whole, gives an indicator without
    // text.
    return LoadingIndicator::Instance()->ShowScope(description ? std::optional(TextOf(description)) : std::nullopt,
                                                   DescriptionAlwaysVisible | HoldMinorStage);
}

Task<DialogOptionRef> LiveEnvironmentSetupProcess::ShowDialog(std::string title, std::string body,
                                                              std::vector<DialogOptionRef> options, bool isError,
                                                              CancelToken ct) const {
    // Dialogs can come up while Execute's own loading scope is open. The indicator stays hidden
    // until the player has answered or the dialog is cancelled.
    const auto hidden = LoadingIndicator::Instance()->HideScope();
    co_await WaitForLogos(ct);
    const auto& templates = CommonTemplates::Ui();
    co_return co_await DialogBuilder::Create()
        .WithTitle(std::move(title))
        .WithBody(std::move(body))
        .AddOptions(options)
        .WithTemplate((isError ? templates.ErrorDialog : templates.GenericDialog).Get())
        .Show(ct);
}
