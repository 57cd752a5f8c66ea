/*
 * Builds the bundles of a pack and takes over whatever the last catalog still offers. Find tells
 * which old assets can be read; WriteBundles then groups new outputs and old assets by key, lays
 * each group out and saves it under a name made from its keys and hashes. Publish comes after
 * that, so that the catalog names bundles that are already saved. RemoveLeftovers spares what the
 * given catalog uses and what the published one does.
 */
#include "cooker/PackFolder.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "engine/data/Hash.h"
#include "engine/services/Files.h"

namespace fs = std::filesystem;

namespace cook {

// Assets that lie near each other in content/ travel together: "cars/nibbet/body" in the bundle "cars_nibbet".
static std::string BundleOf(const std::string& key) {
    // "sign" goes to "root" and "city/sign" to "city"; what follows a second slash has no
    // influence.
    const auto first = key.find('/');
    if (first == key.npos) return "root";
    const auto second = key.find('/', first + 1);
    auto name = second == key.npos ? key.substr(0, first) : key.substr(0, second);
    std::ranges::replace(name, '/', '_');
    return name;
}

// The map points into _last.Assets, so that vector must not change while this object lives.
// _folder and _last are declared before _lastPack because Open needs both.
PackFolder::PackFolder(std::string folder, PackCatalog last)
    : _folder(std::move(folder)), _last(std::move(last)), _lastPack(Open(_last)) {
    for (const auto& asset : _last.Assets) _lastAssets[asset.Key] = &asset;
}

std::shared_ptr<Pack> PackFolder::Open(const PackCatalog& catalog) const {
    return std::make_shared<Pack>(_folder, catalog,
                                  [folder = _folder](const PackBundle& bundle) { return folder + "/" + bundle.File; });
}

const PackAsset* PackFolder::Find(const std::string& key) const {
    const auto asset = _lastAssets.find(key);
    if (asset == _lastAssets.end()) return nullptr;
    try {
        // Reading is the test: if it throws, the asset counts as unknown and the caller gets null.
        _lastPack->StoredBytesOf(*asset->second);
        return asset->second;
    } catch (const std::exception&) {
        return nullptr;
    }
}

PackCatalog PackFolder::WriteBundles(const std::map<std::string, const Output*>& outputs) const {
    std::map<std::string, std::vector<PackAsset>> bundles;
    for (const auto& [key, output] : outputs) {
        PackAsset asset;
        if (output) {
            const auto& [bytes, size] = output->stored;
            asset = {key, output->kind, 0, 0, std::int64_t(bytes.size()), size, HashOf(bytes), {}};
        } else {
            // No output means unchanged, so the old entry is copied; at() throws if the last
            // catalog had none. Its Bundle and Offset are set anew below.
            asset = *_lastAssets.at(key);
        }
        bundles[BundleOf(key)].push_back(std::move(asset));
    }
    PackCatalog catalog;
    for (auto& [name, assets] : bundles) {
        // The index is the place that the next push_back fills, so it is taken before that.
        for (auto& asset : assets) asset.Bundle = int(catalog.Bundles.size());
        catalog.Bundles.push_back(WriteBundle(name, assets, outputs));
        // Only now, since WriteBundle has just filled in the offsets.
        catalog.Assets.insert(catalog.Assets.end(), assets.begin(), assets.end());
    }
    // Bundles follow each other by name, which mixes up the keys: "alpha" from "root" would come
    // after "city/office".
    std::ranges::sort(catalog.Assets, {}, &PackAsset::Key);
    return catalog;
}

// A bundle is named for what it holds: one that is there already need not be written.
PackBundle PackFolder::WriteBundle(const std::string& name, std::vector<PackAsset>& assets,
                                   const std::map<std::string, const Output*>& outputs) const {
    std::string identity;
    std::int64_t size = 0;
    for (auto& asset : assets) {
        // exchange returns the size so far: stored sizes 10, 20 and 5 give the offsets 0, 10 and
        // 30, and 35 in all.
        asset.Offset = std::exchange(size, size + asset.StoredSize);
        identity += asset.Key + '\n' + asset.Hash + '\n';
    }
    const auto file = name + "-" + HashOf(identity).substr(0, 16) + ".bundle", path = _folder + "/" + file;
    std::error_code error;
    const auto known = std::ranges::find(_last.Bundles, file, &PackBundle::File);
    // If the file is gone, file_size gives -1, which equals no size, and the bundle is written
    // again.
    if (known != _last.Bundles.end() && std::int64_t(fs::file_size(path, error)) == known->Size) return *known;

    std::string content;
    content.reserve(std::size_t(size));
    // The same order as in the loop above, or the offsets would point at other bytes.
    for (const auto& asset : assets) {
        const auto* output = outputs.at(asset.Key);
        content +=
            output ? std::string_view(output->stored.bytes) : _lastPack->StoredBytesOf(*_lastAssets.at(asset.Key));
    }
    Files::Save(path, content);
    return {file, size, HashOf(content)};
}

void PackFolder::Publish(const PackCatalog& catalog) const {
    const auto text = catalog.Write();
    for (const auto& [name, content] :
         {std::pair{PackCatalog::FileName, text}, std::pair{PackCatalog::HashFileName, HashOf(text) + "\n"}}) {
        const auto path = _folder + "/" + std::string(name);
        // A file that already says the same is left alone. The catalog goes before its hash, so a
        // new hash does not appear ahead of its catalog.
        if (!fs::exists(path) || Files::Read(path) != content) Files::Save(path, content);
    }
}

void PackFolder::RemoveLeftovers(const PackCatalog& catalog) const {
    std::set<std::string> used;
    for (const auto& bundle : catalog.Bundles) used.insert(bundle.File);
    try {
        for (const auto& bundle : Pack::Open(_folder)->Catalog().Bundles) used.insert(bundle.File);
    } catch (const PackError&) {  // none was ever published
    }
    for (const auto& entry : fs::directory_iterator(_folder)) {
        const auto name = entry.path().filename().string();
        // Other files, such as the catalog itself, have neither ending and stay.
        if (name.ends_with(".part") || (name.ends_with(".bundle") && !used.contains(name))) fs::remove(entry);
    }
}

}  // namespace cook
