// The part of the set-up that gets the content: from where it came last time, or from the server's list. Where anything
// of it is damaged it is fetched anew.
#include "engine/core/FailureCause.h"
#include "engine/core/Waits.h"
#include "engine/services/Device.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/D.h"
#include "foundation/MathUtility.h"
#include "foundation/PlatformUtility.h"
#include "foundation/StringUtility.h"
#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/packs/PackVersion.h"
#include "start/setup/LiveEnvironmentSetupProcess.h"
#include "ui/DownloadScreen.h"
#include "ui/LoadingIndicator.h"
#include "ui/TemplateReference.h"

// The limit itself is still silent: a download that BToMb puts at 5 goes ahead without a word, and
// one above it goes through DownloadInView.
static constexpr int LargestSilentDownload = 5;  // MB
static const TemplateReference<DownloadScreen> Original{"ui/overlays/DownloadScreen"};

// The result points into the caller's vector and is good only as long as that lives unchanged.
// Null stands both for a platform that cannot be told and for one that the list lacks.
static const std::vector<std::string>* UrisIn(const std::vector<PlatformDownload>& downloads) {
    Platform platform;
    if (!PlatformUtility::TryGetBuildPlatform(platform)) return nullptr;
    const auto download = std::ranges::find(downloads, platform, &PlatformDownload::Platform);
    return download == downloads.end() ? nullptr : &download->UriOptions;
}

// Whether the place from which it should have come is none of the server's any more.
static bool HasMoved(const std::string& savedUri, const std::vector<PlatformDownload>& before,
                     const std::vector<PlatformDownload>& now) {
    const auto *from = UrisIn(before), *to = UrisIn(now);
    // Without a list on both sides nothing can be compared. That counts as not moved, so the
    // player gets a note.
    if (!from || !to) return false;
    // With "a" saved, a new list of "b" and "c" means it has moved, and one of "a" and "b" means
    // it has not. With nothing saved the last pass used the old list itself, so any difference
    // counts, even in the order.
    return savedUri.empty() ? *from != *to : std::ranges::count(*to, savedUri) == 0;
}

// Goes round until a pass yields a version. After a failure of the pack it fetches the server's
// details anew, then either forgets the saved address in silence or explains the failure, and
// tries again with the new list.
Task<SemVer> LiveEnvironmentSetupProcess::PreparePack(SemVer buildVersion,
                                                      std::vector<PlatformDownload> platformDownloads,
                                                      SaveFile saveFile, CancelToken ct) {
    const ExecutionTimer timer("LiveEnvironmentSetupProcess.PreparePack");
    const auto loading = ShowLoading(_texts->PreparingPack);
    while (true) {
        const auto pass = TryPreparePack(buildVersion, platformDownloads, saveFile, ct);
        // Waits for the end without throwing, so that the failure can be examined before anything
        // is decided.
        co_await pass.Ended();
        // Result serves both ways out: it gives the version, or passes on a failure that has no
        // PackDownloaderException among its causes and that another pass would not mend.
        if (!pass.HasFailed() || !IsDueTo<PackDownloaderException>(pass.Failure())) co_return pass.Result();
        pass.MarkObserved();
        D::Exception(pass.Failure());

        const auto details = _gameServerDetailsTransport->GetGameServerDetailsForBuild(buildVersion, ct);
        co_await details.Ended();
        // Ended does not throw for a cancelled request. Without this line a cancel would be taken
        // for a failed request and explained to the player.
        ThrowIfCancelled(ct);
        if (details.HasFailed()) {
            // The note is about the failed request, not the failed pass. The next pass runs with
            // the list from before.
            co_await ExplainPackFailure(details.Failure(), saveFile, ct);
            continue;
        }
        // The old list is kept for the comparison, while later passes use the new one.
        const auto before = std::exchange(platformDownloads, details.Result().PlatformDownloads);
        const bool isGone = IsDueTo<HttpError>(pass.Failure());
        if (isGone && HasMoved(saveFile->Data.DownloadedPackUri, before, platformDownloads)) {
            D::Log("The server has other content by now.");
            // The next pass then takes the new list without troubling the player. Should that fail
            // too while the list stays the same, HasMoved is false, as nothing is saved and both
            // lists agree, and the note appears.
            ForgetPack(*saveFile);
        } else {
            co_await ExplainPackFailure(pass.Failure(), saveFile, ct);
        }
    }
}

// A pack whose definitions cannot be read is as damaged as one that cannot be fetched.
static Task<> LoadDatabase(CancelToken ct) {
    const auto loading = GameDatabase::LoadDatabaseFromContentPacks(ct);
    co_await loading.Ended();
    if (!loading.HasFailed()) co_return;
    loading.MarkObserved();
    // A cancel must leave as itself. Wrapped below, it would be logged as a damaged pack and lead
    // to another request for the details.
    ThrowIfCancelled(ct);
    try {
        std::rethrow_exception(loading.Failure());
    } catch (const std::exception& error) {
        // The outer type makes PreparePack try again; the nested one lets ExplainPackFailure still
        // find a DamagedAssetError or HttpError beneath it.
        std::throw_with_nested(PackDownloaderException(error.what()));
    }
}

// Chooses the address, fetches what is lacking, opens the pack, loads the database and only then
// saves. A step that throws leaves the save file as it was.
Task<SemVer> LiveEnvironmentSetupProcess::TryPreparePack(SemVer buildVersion,
                                                         std::vector<PlatformDownload> platformDownloads,
                                                         SaveFile saveFile, CancelToken ct) {
    D::Log("Preparing content.");
    const auto uriOptions = co_await DeterminePackDownloadUriOptions(buildVersion, platformDownloads, saveFile, ct);
    D::Log("Pack download Uri determined.");
    const auto downloader = MakeOwned<PackDownloader>(uriOptions);
    const auto details = co_await downloader->GetDownloadDetails(ct);
    if (details.DownloadSizeBytes < 1) {
        D::Log("No data to download.");
    } else {
        D::Log("There is some data that needs to be downloaded. {}", details.ToString());
        if (MathUtility::BToMb(details.DownloadSizeBytes) <= LargestSilentDownload) {
            D::Log("Download less than {} MB, downloading without informing users.", LargestSilentDownload);
            co_await downloader->PerformDownload({}, ct);
        } else {
            D::Log("Download larger than {} MB, will download with visible progress.", LargestSilentDownload);
            co_await AsyncTaskUtilities::GcAndWaitForStableFrameRate(ct);
            co_await DownloadInView(downloader.get(), details, ct);
        }
        D::Log("Download complete.");
    }
    // Needed even where nothing was downloaded: content from an earlier start must be opened and
    // read as well.
    co_await downloader->PreparePackForUse(ct);
    co_await LoadDatabase(ct);
    D::Log("Game database loaded");
    // The version comes from the loaded definitions and not from the server's answer, so this must
    // follow LoadDatabase.
    const SemVer packVersion(GameDatabase::First<PackVersion>().Version);
    D::Log("Loaded Pack version is {}", packVersion.ToString());
    auto& saved = saveFile->Data;
    saved.HasDownloadedPack = true;
    saved.DownloadedPackUri = downloader->ActiveDownloadUri();
    saved.DownloadedPackVersion = packVersion;
    saveFile->Save();
    co_return packVersion;
}

Task<std::vector<std::string>> LiveEnvironmentSetupProcess::DeterminePackDownloadUriOptions(
    SemVer buildVersion, std::vector<PlatformDownload> platformDownloads, SaveFile saveFile, CancelToken ct) {
    const ExecutionTimer timer("LiveEnvironmentSetupProcess.DeterminePackDownloadUriOptions");
    D::Log("Determining Download Uri");
    if (const auto& saved = saveFile->Data; saved.HasDownloadedPack) {
        const auto answer =
            co_await _gameServerDetailsTransport->ValidatePackVersion(buildVersion, saved.DownloadedPackVersion, ct);
        // A compatible pack that lacks no more than a patch keeps its address. With any other
        // answer the choice falls to the server's list below.
        if (answer.Compatibility == VersionCompatibility::Compatible &&
            (answer.Freshness == VersionFreshness::UpToDate || answer.Freshness == VersionFreshness::OutdatedPatch))
            co_return std::vector{saved.DownloadedPackUri};
    }
    const auto* uris = UrisIn(platformDownloads);
    // Not a PackDownloaderException, so PreparePack passes it on instead of trying again: another
    // pass would find the same platform.
    if (!uris) throw std::runtime_error("Failed to download pack. This platform is not supported.");
    co_return *uris;
}

Task<> LiveEnvironmentSetupProcess::DownloadInView(Ref<PackDownloader> downloader, DownloadDetails details,
                                                   CancelToken ct) {
    const auto hidden = LoadingIndicator::Instance()->HideScope();
    co_await WaitForLogos(ct);
    if (_backgroundScreen) _backgroundScreen->FadeOutOverlays();
    // Whatever is not a local network needs consent, even a connection reported as not reachable.
    if (Device::Internet() == InternetReachability::LocalAreaNetwork) {
        D::Log("User is on WiFi, no need to ask for download consent.");
    } else {
        D::Log("User is not on WiFi, showing size and waiting for their consent before downloading...");
        const auto& [title, body] = _texts->PackDownloadRequired;
        const auto size = StringUtility::BytesToString(details.DownloadSizeBytes);
        // The note offers no refusal; the download starts once it has been answered.
        co_await ShowNote(TextOf(title), FormatText(TextOf(body), size), _texts->StartDownloadButton, false, ct);
    }
    // The lambda takes itself by value, so its captures live in the coroutine's own frame and
    // outlast the temporary lambda. The screen belongs to the scopes and goes with them, also when
    // the download throws.
    co_await WithScopes([this, downloader, ct](this auto, AsyncScopes& scopes) -> Task<> {
        auto builder = DownloadScreenBuilder::Create(Original.Get());
        if (const auto accent = _backgroundScreen ? _backgroundScreen->AccentColor() : std::nullopt)
            builder.WithAccentColor(*accent);
        const Ref screen = &scopes.Add(builder.Instantiate());
        co_await downloader->PerformDownload(
            [screen](DownloadProgress progress) {
                // A report may come when the screen is gone already, hence the test.
                if (screen) screen->SetDownloadProgress(progress);
            },
            ct);
    });
}

// Keeps the server's name and puts the other fields back to their defaults. The new value is
// complete before it is assigned, so the old name can still be read for it.
void LiveEnvironmentSetupProcess::ForgetPack(FileHandle<SaveData>& file) {
    file.Data = {.GameServerName = file.Data.GameServerName};
    file.Save();
}

// Where the line broke, what has arrived stays: the next pass fetches the rest.
Task<> LiveEnvironmentSetupProcess::ExplainPackFailure(std::exception_ptr failure, SaveFile saveFile, CancelToken ct) {
    // An HttpError counts as offline even while the device has a network, so a server that refuses
    // a request does not cost the player the content already fetched.
    const bool isOffline = IsDueTo<HttpError>(failure) || Device::Internet() == InternetReachability::NotReachable;
    if (isOffline) {
        D::Log("No internet connection available, showing error dialog.");
    } else {
        D::Error(
            "Clearing cached data so will be forced to re-download because something went wrong when loading the local "
            "data.");
        if (!IsDueTo<DamagedAssetError>(failure)) PurgeCache();  // that one is gone already
        // Otherwise the next pass would ask about the old version again and could be sent back to
        // the same address.
        ForgetPack(*saveFile);
    }
    co_await ShowNote(TextOf(_texts->ErrorTitle),
                      TextOf(isOffline ? _texts->ConnectionError : _texts->CorruptPackError), _texts->Ok, true, ct);
}
