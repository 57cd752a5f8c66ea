#include "engine/assets/Assets.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>

#include "engine/frame/Waits.h"

namespace {
struct Store {
    std::map<std::string, Asset*, std::less<>> held;
    std::map<std::string, Assets::Maker, std::less<>> makers;
    std::vector<std::shared_ptr<AssetSource>> sources;
    std::map<std::string, Task<AssetSource::Found>> loading;
};
Store& TheStore() {
    static auto& store = *new Store;
    return store;
}

AssetSource::Found ReadFrom(const std::vector<std::shared_ptr<AssetSource>>& sources, const std::string& key) {
    for (auto source = sources.rbegin(); source != sources.rend(); ++source) {
        if (auto found = (*source)->Read(key)) return std::move(*found);
    }
    throw AssetError(key, "no pack holds it");
}
}  // namespace

bool Assets::RegisterKind(std::string kind, Maker maker) {
    return TheStore().makers.emplace(std::move(kind), std::move(maker)).second;
}

bool Assets::KnowsKind(std::string_view kind) { return TheStore().makers.contains(kind); }

static Asset& Make(const std::string& key, AssetSource::Found found) {
    auto& store = TheStore();
    const auto maker = store.makers.find(found.kind);
    if (maker == store.makers.end()) throw AssetError(key, "there is no kind of asset \"" + found.kind + "\"");
    auto* asset = maker->second(key, std::move(found.bytes));
    if (!asset) throw AssetError(key, "it could not be made");
    return *asset;
}

Asset& Assets::Hold(const std::string& key) {
    auto& store = TheStore();
    if (const auto found = store.held.find(key); found != store.held.end()) {
        ++found->second->_holders;
        return *found->second;
    }
    auto& asset = Make(key, ReadFrom(store.sources, key));
    asset._key = key;
    asset._holders = 1;
    store.held.emplace(key, &asset);
    return asset;
}

Task<Ref<Asset>> Assets::HoldLater(std::string key, CancelToken token) {
    auto& store = TheStore();
    ThrowIfCancelled(token);
    if (!store.held.contains(key)) {
        // Several who ask at once share one reading.
        auto reading = store.loading.find(key);
        if (reading == store.loading.end()) {
            reading =
                store.loading.emplace(key, OnWorker([sources = store.sources, key] { return ReadFrom(sources, key); }))
                    .first;
        }
        const auto task = reading->second;
        const auto waited = Attach(task, token);
        co_await waited.Ended();
        if (task.IsDone()) store.loading.erase(key);
        auto found = co_await waited;
        if (!store.held.contains(key)) {
            auto& asset = Make(key, std::move(found));
            asset._key = key;
            store.held.emplace(key, &asset);
        }
    }
    auto* asset = store.held.at(key);
    ++asset->_holders;
    co_return Ref<Asset>(asset);
}

void Assets::Release(Asset* asset) {
    if (!asset || !asset->IsAlive() || --asset->_holders > 0) return;
    TheStore().held.erase(asset->_key);
    asset->Retire();
}

bool Assets::Exists(std::string_view key) {
    auto& store = TheStore();
    return store.held.contains(key) ||
           std::ranges::any_of(store.sources, [&](const auto& source) { return source->Has(key); });
}

void Assets::AddSource(std::shared_ptr<AssetSource> source) { TheStore().sources.push_back(std::move(source)); }
void Assets::RemoveSource(const AssetSource* source) {
    std::erase_if(TheStore().sources, [&](const auto& known) { return known.get() == source; });
}

void Assets::Add(std::string key, Asset* asset) {
    asset->_key = key;
    asset->_holders = 1;
    TheStore().held.emplace(std::move(key), asset);
}

void Assets::Remove(std::string_view key) {
    auto& held = TheStore().held;
    if (const auto found = held.find(key); found != held.end()) Release(found->second);
}

std::vector<std::string> Assets::HeldKeys() {
    std::vector<std::string> keys;
    for (const auto& [key, asset] : TheStore().held) keys.push_back(key);
    return keys;
}

void Assets::WrongType(const Asset& asset, const std::type_info& wanted) {
    const auto* type = TypeRegistry::Find(wanted);
    throw AssetError(asset.Key(), "it is no " + std::string(type ? type->name : wanted.name()));
}

// ------------------------------------------------------------------------------------------------------------- folder

namespace {
class FolderSource final : public AssetSource {
public:
    explicit FolderSource(const std::string& folder) {
        namespace fs = std::filesystem;
        for (const auto& entry : fs::recursive_directory_iterator(folder)) {
            const auto path = entry.path();
            if (!entry.is_regular_file() || path.extension() != ".json") continue;
            const auto name = path.stem();  // "Dialog.template"
            if (!name.has_extension()) continue;
            const auto key =
                (fs::relative(path.parent_path(), folder) / name.stem()).lexically_normal().generic_string();
            _files[key] = {name.extension().string().substr(1), path.string()};
        }
    }
    std::optional<Found> Read(std::string_view key) const override {
        const auto found = _files.find(key);
        if (found == _files.end()) return std::nullopt;
        std::ifstream file(found->second.second, std::ios::binary);
        return Found{found->second.first, std::string(std::istreambuf_iterator<char>(file), {})};
    }
    bool Has(std::string_view key) const override { return _files.contains(key); }
    std::vector<std::string> Keys() const override {
        std::vector<std::string> keys;
        for (const auto& [key, file] : _files) keys.push_back(key);
        return keys;
    }

private:
    std::map<std::string, std::pair<std::string, std::string>, std::less<>> _files;
};
}  // namespace

std::shared_ptr<AssetSource> MakeFolderSource(std::string folder) { return std::make_shared<FolderSource>(folder); }
