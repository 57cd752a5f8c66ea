/*
 * Opens the content catalog of the current server, adds up or downloads what is missing, and
 * cleans the bundle cache. Each public operation hands a coroutine to PerformWithRetry, which
 * moves to the next server after a failure and runs the coroutine again from its start. Every
 * attempt begins with SetupAndInitContentCatalog, which reuses the open catalog while the address
 * stays the same. The open catalog and its path are static and shared by all downloaders, so
 * operations must not overlap, even on different objects.
 */
#include "gamedata/packs/PackDownloader.h"

#include <filesystem>
#include <set>

#include "engine/core/FailureCause.h"
#include "engine/core/Waits.h"
#include "engine/services/Files.h"
#include "foundation/D.h"
#include "foundation/SequenceUtilities.h"
#include "foundation/StringUtility.h"
#include "gamedata/packs/ContentVariables.h"

constexpr int MostAttempts = 4;
// Keys resolved before giving way to the next frame: 1300 keys are spread over three.
constexpr std::size_t KeysPerFrame = 512;
constexpr double LongestWaitForCache = 3;  // seconds of game time

// Wraps the last failure in a PackDownloaderException. std::throw_with_nested attaches the
// exception being handled at that moment, so the cause has to be rethrown and caught first.
[[noreturn]] static void GiveUp(const std::exception_ptr& cause) {
    try {
        std::rethrow_exception(cause);
    } catch (...) {
        std::throw_with_nested(PackDownloaderException("Failed to perform action: " + MessageOf(cause)));
    }
}

template<class Action>
auto PackDownloader::PerformWithRetry(Action action) -> std::invoke_result_t<Action&> {
    // Four attempts make three changes of server: with A and B the order is A, B, A, B. After the
    // last failure the index is not moved, so a later operation starts at the server that failed
    // last.
    for (int attempts = 1;; ++attempts) {
        const auto attempt = action();
        // Waits for the end without taking the result, so that the outcome can be examined first.
        // A success, a cancellation or a full disk then reaches the caller through the second
        // co_await.
        co_await attempt.Ended();
        // Another server is no help against a full disk.
        if (!attempt.HasFailed() || attempt.WasCancelled() ||
            IsDueTo<std::system_error>(attempt.Failure(), Files::IsDiskFull))
            co_return co_await attempt;
        // This attempt's result is not awaited any more, so its failure is marked as observed by
        // hand.
        attempt.MarkObserved();
        if (attempts == MostAttempts) GiveUp(attempt.Failure());
        D::Log("Failed to perform action with CurrentUri: {}", ActiveDownloadUri());
        _downloadUriOptions.MoveToNextOption();
        D::Log("Retrying action with next uri (Uri: {}, Retry Count {}x).", ActiveDownloadUri(), attempts);
    }
}

Task<ContentCatalogs::Locator> PackDownloader::SetupAndInitContentCatalog(std::string loadPath, CancelToken ct) {
    const ExecutionTimer timer("PackDownloader.SetupAndInitContentCatalog");
    D::Log("Setting up the content catalogs' properties");
    // Set at every attempt and before the catalog opens, since the catalog leads to its bundles
    // through this path.
    ContentVariables::LoadPath = loadPath;
    ContentCatalogs::SetPathVariable("ContentVariables.LoadPath", loadPath);
    D::Log("Initialising the content catalogs");
    if (!_isInitialized) {
        co_await ContentCatalogs::Init(ct);
        // Set only after Init has come through, so that a failed or cancelled one is repeated by
        // the next attempt.
        _isInitialized = true;
    }
    const auto catalogPath = loadPath + "/catalog_root.json";
    // The path is filled only once a locator is there, and an empty path differs from every
    // catalog path. The locator is therefore not touched while there is none, and
    // ForgetActiveCatalog needs only to clear the path.
    if (catalogPath != _activeCatalogPath || _activeCatalogResourceLocator->IsDamaged()) {
        const ExecutionTimer loadTimer("PackDownloader.LoadContentCatalog");
        // Until the new one is there, there is none: the next attempt may go back to the server before.
        _activeCatalogPath.clear();
        _activeCatalogResourceLocator.reset();
        ContentCatalogs::ClearLocators();
        // The bundled catalog is loaded besides the server's, but its locator is not kept: the
        // operations go through the keys of the server's catalog.
        if (const auto bundled = ContentVariables::BundledPackFilesDirectory() + "/catalog_root.json";
            std::filesystem::exists(bundled)) {
            D::Log("Loading Bundled Catalog: {}", bundled);
            co_await ContentCatalogs::LoadCatalog(bundled, ct);
        }
        _activeCatalogResourceLocator = co_await ContentCatalogs::LoadCatalog(catalogPath, ct);
        // Comes last: if loading throws, the path stays empty and the next attempt loads again.
        _activeCatalogPath = catalogPath;
    }
    co_return _activeCatalogResourceLocator;
}

Task<std::vector<ContentLocation>> PackDownloader::GetResourceLocations(ContentCatalogs::Locator resourceLocator,
                                                                        CancelToken ct) {
    // Several keys may lead to one location. The set keeps it once, so that its missing bytes are
    // not added twice.
    std::set<ContentLocation> locations;
    const auto keys = resourceLocator->Keys();
    D::Log("Number of keys to process: {}", keys.size());
    for (const auto chunk : SequenceUtilities::Chunk(keys, KeysPerFrame)) {
        const auto resolved = ContentCatalogs::Resolve({chunk.begin(), chunk.end()});
        locations.insert(resolved.begin(), resolved.end());
        co_await NextFrame(ct);
    }
    co_return std::vector<ContentLocation>(locations.begin(), locations.end());
}

Task<DownloadDetails> PackDownloader::GetDownloadDetails(CancelToken ct) {
    // "this auto" takes the lambda by value, so the coroutine holds its own copy of the captures.
    // The downloader itself is captured as a pointer and has to outlive the task.
    return PerformWithRetry([this, ct](this auto) -> Task<DownloadDetails> {
        const ExecutionTimer timer("PackDownloader.GetDownloadDetails");
        D::Log("Getting the download details");
        try {
            const auto locator = co_await SetupAndInitContentCatalog(ActiveDownloadUri(), ct);
            DownloadDetails details;
            for (const auto& location : co_await GetResourceLocations(locator, ct))
                details.DownloadSizeBytes += ContentCatalogs::MissingBytes(location);
            D::Log("Got the download details");
            co_return details;
        } catch (const Cancelled&) {
            // A cancellation is passed on without an error in the log.
            throw;
        } catch (...) {
            D::Error("Getting the download details failed");
            throw;
        }
    });
}

Task<> PackDownloader::PerformDownload(std::function<void(DownloadProgress)> progressUpdate, CancelToken ct) {
    return PerformWithRetry([this, progressUpdate, ct](this auto) -> Task<> {
        const ExecutionTimer timer("PackDownloader.PerformDownload");
        D::Log("Downloading data if necessary");
        const auto report = [&](DownloadProgress progress) {
            if (progressUpdate) progressUpdate(progress);
        };
        const auto locator = co_await SetupAndInitContentCatalog(ActiveDownloadUri(), ct);
        std::vector<std::string> bundles;
        for (const auto& location : co_await GetResourceLocations(locator, ct))
            if (location.isBundle) bundles.push_back(location.primaryKey);
        const auto download = ContentCatalogs::Download(bundles, ct);
        const auto total = download.TotalBytes();
        D::Log("Required download size: {}", StringUtility::BytesToString(total));
        {
            const ExecutionTimer downloadTimer("Download Operation");
            // Reported before the first wait, as the end is after the last, so the caller sees 0
            // and 100 percent even when nothing is missing. A retry begins at zero again.
            report({Percent::Zero, 0, total});
            while (!download.Done().IsDone()) {
                co_await NextFrame(ct);
                report({download.DownloadedBytes(), total});
            }
            // The loop only notices that the download is over. Awaiting it brings out a failure
            // before 100 percent is reported.
            co_await download.Done();
            report({Percent::OneHundred, total, total});
        }
        D::Log("All data has been downloaded");
    });
}

Task<> PackDownloader::PreparePackForUse(CancelToken ct) {
    return PerformWithRetry([this, ct](this auto) -> Task<> {
        const ExecutionTimer timer("PackDownloader.PreparePackForUse");
        D::Log("Preparing the pack for use");
        const auto locator = co_await SetupAndInitContentCatalog(ActiveDownloadUri(), ct);
        D::Log("The content is ready for use");
        D::Log("Cleaning bundle cache...");
        const double end = Time::Now() + LongestWaitForCache;
        // This wait takes no cancel token; it ends when the cache is ready or the time is up.
        co_await WaitUntil([end] { return ContentCatalogs::IsCacheReady() || Time::Now() >= end; });
        // A cache that is not ready ends the operation as a success, so no other server is tried
        // on its account.
        if (!ContentCatalogs::IsCacheReady()) {
            D::Error("Failed to clean bundle cache. Caching is still not ready...?");
            co_return;
        }
        D::Log("Cleaning bundle cache.");
        if (co_await ContentCatalogs::CleanCache({locator->LocatorId()})) D::Log("Bundle cache cleaned.");
    });
}
