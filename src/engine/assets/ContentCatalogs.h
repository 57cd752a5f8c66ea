// Packs from a content server: their catalogs, their bundles, and the cache that keeps what was downloaded.
//
// The assets of every loaded catalog can be loaded by key. A catalog's bundles lie under its path, which may hold
// variables in braces: "{ContentVariables.LoadPath}". Those of a catalog on this machine lie beside it.
#pragma once
#include <atomic>
#include <map>

#include "engine/assets/Pack.h"
#include "engine/core/Task.h"
#include "engine/net/HttpMessage.h"

// A place that a key leads to: a bundle, or an asset in one.
struct ContentLocation {
    std::string primaryKey;
    bool isBundle = false;
    friend auto operator<=>(const ContentLocation&, const ContentLocation&) = default;
};

// A catalog that is loaded.
class ContentLocator {
public:
    // The bundles that lie elsewhere on this machine, because they came with the program: their paths by file.
    using Paths = std::map<std::string, std::string>;
    ContentLocator(std::string id, PackCatalog catalog, Paths elsewhere = {});

    const std::string& LocatorId() const { return _pack->Name(); }  // where it was loaded from
    // A bundle turned out to be damaged. It is gone by now: the catalog is to be loaded anew, and the bundle fetched.
    bool IsDamaged() const { return *_isDamaged; }
    std::vector<std::string> Keys() const;  // of assets and bundles

private:
    friend class ContentCatalogs;
    const PackBundle* BundleOf(std::string_view key) const;
    std::string FileOf(const PackBundle& bundle) const { return PathOf(bundle, _folder, _elsewhere); }
    static std::string PathOf(const PackBundle& bundle, const std::string& folder, const Paths& elsewhere);
    std::int64_t MissingBytes(const PackBundle& bundle) const;

    bool _isRemote;
    std::string _folder;  // of its bundles: the cache, or its own
    Paths _elsewhere;
    std::shared_ptr<std::atomic<bool>> _isDamaged = std::make_shared<std::atomic<bool>>(false);
    std::shared_ptr<Pack> _pack;
};

class ContentDownload {
public:
    Task<> Done() const { return _done; }
    std::int64_t TotalBytes() const { return _total; }
    std::int64_t DownloadedBytes() const { return _progress->received; }

private:
    friend class ContentCatalogs;
    std::int64_t _total = 0;
    std::shared_ptr<HttpProgress> _progress;
    Task<> _done = Finished();
};

class ContentCatalogs {
public:
    using Locator = std::shared_ptr<const ContentLocator>;

    static Task<> Init(CancelToken token = {});  // opens the cache of bundles
    static void SetPathVariable(std::string name, std::string value);

    static Task<Locator> LoadCatalog(std::string pathOrUrl, CancelToken token = {});
    static void ClearLocators();  // catalogs loaded before are forgotten; assets that somebody holds stay

    static std::vector<ContentLocation> Resolve(const std::vector<std::string>& keys);  // of any of the keys
    static std::int64_t MissingBytes(const ContentLocation& location);                  // still to download
    // The bundles that the keys need. The task fails with the first failure; what is complete by then is kept.
    static ContentDownload Download(const std::vector<std::string>& keys, CancelToken token = {});

    static bool IsCacheReady();
    static Task<bool> CleanCache(std::vector<std::string> keptLocatorIds);  // of bundles that those do not use
    static void ClearCache();

    // May change every request for a catalog before it is sent: its address, time-out and the file that it is kept in.
    // An address of a file is read from the disk.
    static std::function<void(HttpRequest& request)> OnWebRequest;

private:
    static Task<std::string> Fetch(std::string url, CancelToken token);
};
