/*
 * Loads catalogs of bundles, makes each a source of assets, and downloads the bundles that are
 * missing. LoadCatalog builds a locator, which decides where each bundle's file lies: beside a
 * local catalog, in the cache folder for a remote one, or at a copy that an earlier local catalog
 * already has. Resolve, MissingBytes and Download then ask all locators in turn. A download gets
 * its final name only after its hash has matched, which is why later checks can go by size alone.
 */
#include "engine/assets/ContentCatalogs.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "engine/assets/Assets.h"
#include "engine/data/Hash.h"
#include "engine/net/FileUri.h"
#include "engine/net/HttpClient.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"

namespace fs = std::filesystem;

// Called by Fetch before it sends and free to change the request. Download does not call it.
std::function<void(HttpRequest&)> ContentCatalogs::OnWebRequest;

namespace {

struct State {
    bool isReady = false;
    std::map<std::string, std::string> variables;
    std::vector<ContentCatalogs::Locator> locators;
    HttpClient http;
};
State& TheState() {
    static auto& state = *new State;
    return state;
}

// Shared by all remote catalogs. Bundles lie here by file name alone, so catalogs that list the
// same name use the same file.
std::string CacheFolder() { return Folders::TemporaryCache() + "/ContentBundles"; }
// Added after the bundle's name, so the file no longer ends in ".bundle" and Init sweeps up what
// an interrupted download left.
constexpr std::string_view Unfinished = ".download";

bool IsUrl(std::string_view path) { return path.starts_with("http://") || path.starts_with("https://"); }

// Its server hands out the very files that came with the program: damaged ones cannot be had anew.
bool IsFromThisMachine(std::string_view url) { return url.starts_with("http://127.0.0.1:"); }

std::string Evaluated(std::string path) {
    for (const auto& [name, value] : TheState().variables) {
        const auto placeholder = "{" + name + "}";
        // With "Lang" set to "de", "packs/{Lang}/a" becomes "packs/de/a". The search goes on
        // behind the inserted value, so a value that contains its own placeholder does not loop
        // forever.
        for (auto at = path.find(placeholder); at != path.npos; at = path.find(placeholder, at + value.size()))
            path.replace(at, placeholder.size(), value);
    }
    return path;
}

}  // namespace

// All or nothing, since a download starts from the beginning: with 900 of 1000 bytes there, 1000
// are missing. Only the size is compared, not the content.
static std::int64_t MissingBytesAt(const std::string& path, const PackBundle& bundle) {
    std::error_code error;
    const auto size = fs::file_size(path, error);
    return !error && std::int64_t(size) == bundle.Size ? 0 : bundle.Size;
}

// Files that came with the program, damaged: they stay where they are, and are fetched like all others.
namespace {
// Has a lock because packs may be read, and so found damaged, on worker threads while LoadCatalog
// asks from elsewhere.
struct AvoidedFiles {
    std::mutex mutex;
    std::set<std::string> paths;
};
AvoidedFiles& Avoided() {
    static auto& avoided = *new AvoidedFiles;
    return avoided;
}
void Avoid(const std::string& path) {
    const std::scoped_lock lock(Avoided().mutex);
    Avoided().paths.insert(path);
}
bool IsAvoided(const std::string& path) {
    const std::scoped_lock lock(Avoided().mutex);
    return Avoided().paths.contains(path);
}
}  // namespace

std::string ContentLocator::PathOf(const PackBundle& bundle, const std::string& folder, const Paths& elsewhere) {
    const auto found = elsewhere.find(bundle.File);
    return found == elsewhere.end() ? folder + "/" + bundle.File : found->second;
}

// The two functions given to the pack capture copies instead of `this`, because a reader may keep
// the pack alive longer than the locator. `id` is still whole when the captures look at it: it is
// moved only once make_shared builds the pack.
ContentLocator::ContentLocator(std::string id, PackCatalog catalog, Paths elsewhere)
    : _isRemote(IsUrl(id)),
      _folder(_isRemote ? CacheFolder() : fs::path(id).parent_path().string()),
      _elsewhere(std::move(elsewhere)),
      _pack(std::make_shared<Pack>(
          std::move(id), std::move(catalog),
          [folder = _folder, elsewhere = _elsewhere](const PackBundle& bundle) {
              auto path = PathOf(bundle, folder, elsewhere);
              // Also thrown for a file of the wrong size, so a partial one is not opened.
              if (MissingBytesAt(path, bundle) > 0) throw std::runtime_error("it is not downloaded");
              return path;
          },
          [folder = _folder, isRemote = _isRemote, elsewhere = _elsewhere, isDamaged = _isDamaged,
           isFromHere = IsFromThisMachine(id)](const PackBundle& bundle) {
              // The files of a local catalog have no server to come from again, so nothing is
              // changed for them.
              if (!isRemote) return;
              const bool isShipped = elsewhere.contains(bundle.File);
              // Fetching it anew would bring the same damaged file.
              if (isShipped && isFromHere) throw PackError(bundle.File, "it came damaged with the program");
              *isDamaged = true;
              const auto path = PathOf(bundle, folder, elsewhere);
              // Takes effect with the next LoadCatalog, which passes over this copy, so that the
              // bundle belongs in the cache folder and counts as missing there.
              if (isShipped) return Avoid(path);
              std::error_code ignored;
              // Once it is gone, MissingBytes gives the full size and Download fetches it again.
              fs::remove(path, ignored);
          })) {}

std::vector<std::string> ContentLocator::Keys() const {
    auto keys = _pack->Keys();
    for (const auto& bundle : _pack->Catalog().Bundles) keys.push_back(bundle.File);
    return keys;
}

// Takes the key of an asset or the file name of a bundle, and tries the asset first. The binary
// search needs the catalog's assets sorted by key. The pointer leads into the pack's catalog and
// lives no longer than that.
const PackBundle* ContentLocator::BundleOf(std::string_view key) const {
    const auto& [format, path, bundles, assets] = _pack->Catalog();
    const auto asset = std::ranges::lower_bound(assets, key, {}, &PackAsset::Key);
    if (asset != assets.end() && asset->Key == key) return &bundles[std::size_t(asset->Bundle)];
    const auto bundle = std::ranges::find(bundles, key, &PackBundle::File);
    return bundle == bundles.end() ? nullptr : &*bundle;
}

std::int64_t ContentLocator::MissingBytes(const PackBundle& bundle) const {
    return MissingBytesAt(FileOf(bundle), bundle);
}

Task<> ContentCatalogs::Init(CancelToken token) {
    co_await Attach(OnWorker([folder = CacheFolder()] {
                        fs::create_directories(folder);
                        for (const auto& entry : fs::directory_iterator(folder))
                            if (!entry.path().string().ends_with(".bundle")) fs::remove(entry);
                    }),
                    std::move(token));
    // Reached only if the folder could be made and swept. After a failure or a cancellation the
    // cache does not count as ready.
    TheState().isReady = true;
}

bool ContentCatalogs::IsCacheReady() { return TheState().isReady; }

void ContentCatalogs::SetPathVariable(std::string name, std::string value) {
    TheState().variables[std::move(name)] = std::move(value);
}

static void RequireSuccess(const std::string& url, const HttpResponse& response) {
    if (!response.IsSuccess())
        throw HttpError(HttpError::Kind::Failed, url + ": the server says " + ToString(response.status));
}

Task<std::string> ContentCatalogs::Fetch(std::string url, CancelToken token) {
    HttpRequest request{.url = url};
    if (OnWebRequest) OnWebRequest(request);
    // Checked after the hook, which may have turned the address into one of a file.
    if (const auto path = FromFileUri(request.url))
        co_return co_await Attach(OnWorker([path] { return Files::Read(*path); }), std::move(token));
    // Copied because the request is moved away in the next step. Where the hook asked for a file,
    // the text is read from there and not from the body.
    const auto file = request.toFile;
    const auto response = co_await TheState().http.Send(std::move(request), std::move(token));
    RequireSuccess(url, response);
    co_return file.empty() ? response.body : Files::Read(file);
}

Task<ContentCatalogs::Locator> ContentCatalogs::LoadCatalog(std::string pathOrUrl, CancelToken token) {
    std::string text, hash;
    if (IsUrl(pathOrUrl)) {
        // Swaps the ending: "packs/catalog.json" leads to "packs/catalog.hash".
        hash = co_await Fetch(pathOrUrl.substr(0, pathOrUrl.rfind('.')) + ".hash", token);
        text = co_await Fetch(pathOrUrl, token);
    }
    // Takes copies of all it needs, as it runs on a worker. For a local catalog the files are read
    // there as well.
    auto read = [pathOrUrl, text = std::move(text), hash = std::move(hash)] {
        if (IsUrl(pathOrUrl)) return PackCatalog::Read(pathOrUrl, text, hash);
        const auto hashPath = fs::path(pathOrUrl).replace_extension(".hash").string();
        return PackCatalog::Read(pathOrUrl, Files::Read(pathOrUrl), Files::Read(hashPath));
    };
    auto catalog = co_await Attach(OnWorker(std::move(read)), token);  // it takes longer than a frame
    ContentLocator::Paths elsewhere;
    for (const auto& bundle : catalog.Bundles) {
        if (MissingBytesAt(CacheFolder() + "/" + bundle.File, bundle) == 0) continue;  // fetched once for good reason
        for (const auto& other : TheState().locators) {
            // Only local catalogs loaded before this one can lend a file, so the one that came
            // with the program has to be loaded first.
            const auto* same = other->_isRemote ? nullptr : other->BundleOf(bundle.File);
            // Name, hash and size must all agree. A bundle that changed since the program was
            // shipped has another hash and is downloaded.
            if (same && same->Hash == bundle.Hash && other->MissingBytes(*same) == 0 &&
                !IsAvoided(other->FileOf(*same)))
                elsewhere[bundle.File] = other->FileOf(*same);
        }
    }
    const auto locator = std::make_shared<ContentLocator>(pathOrUrl, std::move(catalog), std::move(elsewhere));
    TheState().locators.push_back(locator);
    // Newer sources are asked first, so for a key in several catalogs the one loaded last wins.
    Assets::AddSource(locator->_pack);
    co_return locator;
}

void ContentCatalogs::ClearLocators() {
    // Readings that have already begun keep their own share of the pack and can finish.
    for (const auto& locator : std::exchange(TheState().locators, {})) Assets::RemoveSource(locator->_pack.get());
}

std::vector<ContentLocation> ContentCatalogs::Resolve(const std::vector<std::string>& keys) {
    // The set drops duplicates: a key that two catalogs know as an asset gives one location.
    // Unknown keys give none, and the result follows the order of the set, not that of `keys`.
    std::set<ContentLocation> locations;
    for (const auto& key : keys) {
        for (const auto& locator : TheState().locators) {
            if (const auto* bundle = locator->BundleOf(key)) locations.insert({key, bundle->File == key});
        }
    }
    return {locations.begin(), locations.end()};
}

std::int64_t ContentCatalogs::MissingBytes(const ContentLocation& location) {
    std::int64_t missing = 0;
    // An asset counts as 0, so adding up locations does not count its bundle twice.
    if (!location.isBundle) return missing;
    for (const auto& locator : TheState().locators)
        if (const auto* bundle = locator->BundleOf(location.primaryKey))
            missing = std::max(missing, locator->MissingBytes(*bundle));
    return missing;
}

ContentDownload ContentCatalogs::Download(const std::vector<std::string>& keys, CancelToken token) {
    struct Part {
        std::string url, file, hash;
        std::int64_t size;
    };
    // By file name, so that two assets in one bundle of 500 bytes lead to one download and a total
    // of 500.
    std::map<std::string, Part> parts;
    ContentDownload download;
    for (const auto& key : keys) {
        for (const auto& locator : TheState().locators) {
            const auto* bundle = locator->BundleOf(key);
            if (!bundle || locator->MissingBytes(*bundle) == 0) continue;
            // A local bundle cannot be fetched. This throws before anything has been started.
            if (!locator->_isRemote)
                throw PackError(locator->LocatorId(), "its bundle \"" + bundle->File + "\" is gone");
            const Part part{Evaluated(locator->_pack->Catalog().BundlePath) + "/" + bundle->File,
                            locator->FileOf(*bundle), bundle->Hash, bundle->Size};
            if (parts.emplace(bundle->File, part).second) download._total += bundle->Size;
        }
    }
    download._progress = std::make_shared<HttpProgress>();
    if (!parts.empty()) fs::create_directories(CacheFolder());  // the system may have cleared it away
    // Everything comes in as parameters, which a coroutine keeps in its own frame. Captures would
    // be gone with the temporary lambda at the first wait.
    download._done = [](this auto, std::map<std::string, Part> parts, std::shared_ptr<HttpProgress> progress,
                        CancelToken token) -> Task<> {
        // One after the other. If one fails, the rest are not begun, but those before it stay, and
        // the next Download asks only for what is still missing.
        for (const auto& [name, part] : parts) {
            const auto unfinished = part.file + std::string(Unfinished);
            // Room beyond the size in the catalog: for a bundle of 500 bytes the limit is 1049076.
            constexpr std::int64_t Headers = 1 << 20;
            const auto response = co_await TheState().http.Send({.url = part.url,
                                                                 .timeout = 0,
                                                                 .longestPause = 30,
                                                                 .largestAnswer = part.size + Headers,
                                                                 .toFile = unfinished,
                                                                 .progress = progress},
                                                                token);
            RequireSuccess(part.url, response);
            co_await OnWorker([unfinished, part] {
                // The mapping ends with the condition, so the file is no longer open when it is
                // renamed or removed.
                if (HashOf(MappedFile(unfinished).Bytes()) == part.hash) return fs::rename(unfinished, part.file);
                fs::remove(unfinished);
                throw PackError(part.url, "it arrived damaged");
            });
        }
    }(std::move(parts), download._progress, std::move(token));
    return download;
}

Task<bool> ContentCatalogs::CleanCache(std::vector<std::string> keptLocatorIds) {
    std::set<std::string> used;
    for (const auto& locator : TheState().locators) {
        // Ids of catalogs that are not loaded protect nothing, so a catalog has to be loaded for
        // its bundles to stay.
        if (std::ranges::find(keptLocatorIds, locator->LocatorId()) == keptLocatorIds.end()) continue;
        for (const auto& bundle : locator->_pack->Catalog().Bundles) used.insert(bundle.File);
    }
    // The names are gathered before the worker starts, so that it never touches the list of
    // locators. Files of unfinished downloads are not among them and go too, so this must not run
    // beside a Download.
    return OnWorker([used = std::move(used), folder = CacheFolder()] {
        for (const auto& entry : fs::directory_iterator(folder))
            if (!used.contains(entry.path().filename())) fs::remove(entry);
        return true;
    });
}

void ContentCatalogs::ClearCache() {
    std::error_code ignored;
    fs::remove_all(CacheFolder(), ignored);
    // Made again at once, because CleanCache expects the folder to exist.
    fs::create_directories(CacheFolder());
}
