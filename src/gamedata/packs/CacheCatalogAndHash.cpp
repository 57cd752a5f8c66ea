/*
 * Answers web requests for .json and .hash files from copies on disk. Init hangs a hook into
 * ContentCatalogs that runs the earlier hook first and then the modifiers; ModifyWebRequest either
 * points the request at the saved copy or has the download saved for next time.
 */
#include "gamedata/packs/CacheCatalogAndHash.h"

#include <filesystem>

#include "engine/assets/ContentCatalogs.h"
#include "engine/core/Log.h"
#include "engine/net/FileUri.h"
#include "engine/services/Folders.h"
#include "foundation/StringUtility.h"

namespace fs = std::filesystem;

std::string CacheCatalogAndHash::CachePath() { return Folders::Persistent() + "/CacheCatalogAndHash"; }

void CacheCatalogAndHash::ModifyWebRequest(HttpRequest& webRequest) {
    const auto& url = webRequest.url;
    if (!url.starts_with("http://") && !url.starts_with("https://")) return;
    // A query counts as part of the extension: "a.json?v=2" gives ".json?v=2", and the request is
    // left alone.
    const auto segment = url.substr(url.rfind('/') + 1);
    const auto dot = segment.rfind('.');
    const auto extension = dot == segment.npos ? "" : segment.substr(dot);
    if (extension != ".json" && extension != ".hash") return;

    // The hash covers the whole address, so the same catalog from two servers is kept as two
    // files.
    const auto file = CachePath() + "/" + StringUtility::GetMd5Hash(url) + "." + extension;
    if (fs::exists(file)) {
        webRequest.timeout = 15;
        webRequest.url = ToFileUri(file);
        Log::Info("Loading requested file from cache at  " + webRequest.url);
    } else {
        Log::Info("Downloading and caching: " + url);
        fs::create_directories(CachePath());
        webRequest.toFile = file;  // appears only when all of it came, and the answer was a success
    }
}

void CacheCatalogAndHash::ClearCache() { fs::remove_all(CachePath()); }

void ContentWebRequestOverride::Init() {
    static bool isInstalled = false;
    // A second run would take the installed hook as the earlier one and apply each modifier twice.
    if (std::exchange(isInstalled, true)) return;
    ContentCatalogs::OnWebRequest = [before = ContentCatalogs::OnWebRequest,
                                     modifiers = std::vector<std::shared_ptr<IWebRequestModifier>>{
                                         std::make_shared<CacheCatalogAndHash>()}](HttpRequest& webRequest) {
        if (before) before(webRequest);
        for (const auto& modifier : modifiers) modifier->ModifyWebRequest(webRequest);
    };
}
