/*
 * Keeps the held assets in one map by key and makes those that are asked for but not there yet.
 * Both ways of loading end in Make: HoldNow reads and makes at once, while HoldLater shares one
 * LoadLater among its callers, which reads on a worker, brings in the references and then waits
 * for its turn to make. Each success adds a hold, and the Release that gives back the last one
 * takes the asset out of the map and retires it. Nothing here locks the store.
 */
#include "engine/assets/Assets.h"

#include <algorithm>
#include <map>

#include "engine/assets/BackgroundLoading.h"

namespace {
struct Store {
    std::map<std::string, Asset*, std::less<>> held;
    struct Kind {
        Assets::Maker make;
        Assets::MadeBy who;
    };
    std::map<std::string, Kind, std::less<>> kinds;  // all known before the first thread reads
    std::vector<std::shared_ptr<AssetSource>> sources;

    struct Loading {
        Task<> task;
        // Callers of HoldLater that still wait. At 0 LoadLater no longer makes the asset.
        int waiting = 0;
    };
    std::map<std::string, Loading> loading;

    struct Making {
        const std::string& key;
        std::vector<std::string> references;
    };
    std::vector<Making*> making;  // one asset needs the next
};
Store& TheStore() {
    static auto& store = *new Store;
    return store;
}

// Goes from the back, as AddSource appends: with a base pack and then a patch added, the patch is
// asked first.
AssetSource::Found ReadFrom(const std::vector<std::shared_ptr<AssetSource>>& sources, const std::string& key) {
    for (auto source = sources.rbegin(); source != sources.rend(); ++source) {
        if (auto found = (*source)->Read(key)) return std::move(*found);
    }
    throw AssetError(key, "no pack holds it");
}

// From the sources of the moment in which it begins.
Task<AssetSource::Found> ReadOnWorker(std::string key) {
    return OnWorker([read = Assets::Reader(), key, &kinds = std::as_const(TheStore().kinds)] {
        auto found = read(key);
        const auto kind = kinds.find(found.kind);
        // An unknown kind passes through unmade, and Make reports it later.
        if (kind != kinds.end() && kind->second.who == Assets::MadeBy::Reader)
            found.made.reset(kind->second.make(key, std::move(found.bytes)));
        return found;
    });
}
}  // namespace

bool Assets::RegisterKind(std::string kind, Maker maker, MadeBy who) {
    // The first maker of a kind stays: a second registration changes nothing and gives false.
    return TheStore().kinds.emplace(std::move(kind), Store::Kind{std::move(maker), who}).second;
}

bool Assets::KnowsKind(std::string_view kind) { return TheStore().kinds.contains(kind); }

std::function<AssetSource::Found(const std::string&)> Assets::Reader() {
    // Copies the list, so a source that is removed meanwhile lives on until the reader is gone.
    return [sources = TheStore().sources](const std::string& key) { return ReadFrom(sources, key); };
}

Asset& Assets::Make(const std::string& key, AssetSource::Found found) {
    auto& store = TheStore();
    const auto kind = store.kinds.find(found.kind);
    if (kind == store.kinds.end()) throw AssetError(key, "there is no kind of asset \"" + found.kind + "\"");
    // What is still being made is not in `held` yet, so without this check A that needs B that
    // needs A would recurse without end.
    for (const auto* outer : store.making)
        if (outer->key == key) throw AssetError(key, "it needs itself");
    Store::Making making{key, {}};
    store.making.push_back(&making);
    // Pops the entry also when the maker throws.
    const std::unique_ptr<Store, void (*)(Store*)> end(&store, [](Store* all) { all->making.pop_back(); });
    auto* asset = found.made ? found.made.release() : kind->second.make(key, std::move(found.bytes));
    if (!asset) throw AssetError(key, "it could not be made");
    asset->_key = key;
    // HoldNow fills the list while the maker runs, so it can be taken only afterwards.
    asset->_references = std::move(making.references);
    store.held.emplace(key, asset);
    return *asset;
}

Asset& Assets::HoldNow(const std::string& key) {
    auto& store = TheStore();
    // Noted for the asset being made right now, even where the key is held already.
    if (!store.making.empty()) store.making.back()->references.push_back(key);
    const auto found = store.held.find(key);
    auto& asset = found != store.held.end() ? *found->second : Make(key, ReadFrom(store.sources, key));
    Hold(asset);
    return asset;
}

Task<> Assets::LoadLater(std::string key, int urgency) {
    auto& store = TheStore();
    auto found = co_await BackgroundLoading::Read([key] { return ReadOnWorker(key); }, urgency);
    // What it needs comes first, so that making it waits for no disk. Where that fails, making it says so.
    std::vector<Task<HeldAsset<Asset>>> references;
    // These tasks keep their holds until the coroutine ends, so the references are still there
    // when Make asks for them.
    for (const auto& reference : found.references) references.push_back(HoldLater(reference, {}, urgency));
    for (const auto& reference : references) {
        co_await reference.Ended();
        reference.MarkObserved();
    }
    const auto turn = BackgroundLoading::Turn(urgency);
    co_await turn.Ended();
    std::exception_ptr failure = turn.Failure();
    try {
        // During the waits everybody may have given up, or HoldNow may have made the asset.
        if (!failure && store.loading.at(key).waiting > 0 && !store.held.contains(key)) Make(key, std::move(found));
    } catch (...) {
        failure = std::current_exception();
    }
    if (store.loading.at(key).waiting == 0) store.loading.erase(key);
    if (failure) std::rethrow_exception(failure);
}

Task<HeldAsset<Asset>> Assets::HoldLater(std::string key, CancelToken token, int urgency) {
    auto& store = TheStore();
    ThrowIfCancelled(token);
    if (!store.held.contains(key)) {
        // Several who ask at once share one loading.
        auto known = store.loading.find(key);
        // A finished task stands in, so that the next line sees it as done and begins the loading.
        if (known == store.loading.end()) known = store.loading.emplace(key, Store::Loading{Finished()}).first;
        // If all callers gave up while the loading still runs, a new one joins it. The count rises
        // before LoadLater starts, because that looks at it.
        if (known->second.waiting++ == 0 && known->second.task.IsDone()) known->second.task = LoadLater(key, urgency);
        const auto task = known->second.task;
        const auto waited = Attach(task, token);
        // Waits without throwing, so the count drops after a failure or cancellation too. The
        // second await then throws.
        co_await waited.Ended();
        auto& loading = store.loading.at(key);
        if (--loading.waiting == 0 && task.IsDone()) store.loading.erase(key);
        co_await waited;
    }
    co_return HeldAsset<Asset>(*store.held.at(key));
}

void Assets::Release(Asset* asset) {
    if (!asset || !asset->IsAlive() || --asset->_holders > 0) return;
    // Taken out first, so that nobody finds a retired asset by its key.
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
    // Gives back the hold of Add. With one HeldAsset still around the count goes from 2 to 1 and
    // the asset stays.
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
