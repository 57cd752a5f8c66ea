// Gets the game's content pack from a content server. Several servers hold the same pack: after each failure the next
// one is asked, four times in all.
//
// The servers are asked in turn for good: once one has failed, later operations stay with the one that worked.
#pragma once
#include <functional>
#include <stdexcept>

#include "engine/assets/ContentCatalogs.h"
#include "foundation/DownloadProgress.h"

class PackDownloaderException : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

class PackDownloader final : public Object {
public:
    // Base addresses without a "/" at the end, at least one.
    explicit PackDownloader(std::vector<std::string> downloadUriOptions)
        : _downloadUriOptions(std::move(downloadUriOptions)) {}

    // The next operation opens its catalog anew: what it had opened is gone from the cache.
    static void ForgetActiveCatalog() { _activeCatalogPath.clear(); }

    const std::string& ActiveDownloadUri() const { return _downloadUriOptions.CurrentUri(); }

    // These run one after the other, never two at once. Cancelling ends them as cancelled, a full disk as the
    // std::system_error that it is; every other failure ends in a PackDownloaderException around the last one.
    Task<DownloadDetails> GetDownloadDetails(CancelToken ct);  // what is still to download
    Task<> PerformDownload(std::function<void(DownloadProgress)> progressUpdate, CancelToken ct);
    Task<> PreparePackForUse(CancelToken ct);  // and forget bundles that it no longer uses

private:
    class DownloadUriOptions {
    public:
        explicit DownloadUriOptions(std::vector<std::string> uriOptions) : _uriOptions(std::move(uriOptions)) {}
        const std::string& CurrentUri() const { return _uriOptions.at(_currentUriIndex); }
        void MoveToNextOption() { _currentUriIndex = (_currentUriIndex + 1) % _uriOptions.size(); }

    private:
        std::vector<std::string> _uriOptions;
        std::size_t _currentUriIndex = 0;
    };

    static Task<ContentCatalogs::Locator> SetupAndInitContentCatalog(std::string loadPath, CancelToken ct);
    static Task<std::vector<ContentLocation>> GetResourceLocations(ContentCatalogs::Locator resourceLocator,
                                                                   CancelToken ct);
    template<class Action>
    auto PerformWithRetry(Action action) -> std::invoke_result_t<Action&>;

    DownloadUriOptions _downloadUriOptions;

    // Of the whole process.
    static inline bool _isInitialized = false;
    static inline std::string _activeCatalogPath;
    static inline ContentCatalogs::Locator _activeCatalogResourceLocator;
};
