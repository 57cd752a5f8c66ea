/*
 * Holds the definitions of the game and finds them by id or by type. A database comes either from
 * the content packs or through SetCurrent, and the static look-ups go through Current, which
 * prefers the one set for the calling thread. The id lookup is built at construction and after
 * every authoring change, while the lists by type are made on first request. Adding and removing
 * elements is refused while the game is playing.
 */
#include "gamedata/GameDatabase.h"

#include <algorithm>
#include <stdexcept>

#include "engine/assets/Assets.h"
#include "engine/assets/Content.h"
#include "engine/frame/App.h"
#include "foundation/D.h"

GameDatabase::GameDatabase(std::vector<GameDatabaseElement*> allElements, std::vector<Owned<Asset>> others,
                           std::vector<Ref<Object>> heldAssets)
    : _allElements(std::move(allElements)), _others(std::move(others)), _heldAssets(std::move(heldAssets)) {
    BuildLookup();
}

GameDatabase::~GameDatabase() {
    // Elements are plain pointers and have to be retired one by one. Held assets are given back to
    // Assets, and the cast requires each of them to be an Asset.
    for (auto* element : _allElements)
        if (element) element->Retire();
    for (const auto& asset : _heldAssets) Assets::Release(static_cast<Asset*>(asset.Get()));
}

// Templates and scenes name definitions by id.
static const bool Registered = [] {
    // Set during static initialisation, so that content can resolve ids through this pointer once
    // a database is there.
    ContentInput::FindById = &GameDatabase::FindAsset;
    return true;
}();

// Leaves _isHeld alone, so a database set this way does not count as loaded from the content packs
// and cannot be unloaded as such.
void GameDatabase::SetCurrent(GameDatabase* database) { _database = database; }

void GameDatabase::EnsureGameDatabaseLoaded() {
    if (!IsDatabaseLoaded()) throw std::logic_error("Game database not loaded");
}

GameDatabase& GameDatabase::Current() {
    EnsureGameDatabaseLoaded();
    // Either database satisfies the check above, so the shared one is used only when the thread
    // has none of its own.
    return _ofThisThread ? *_ofThisThread : *_database;
}

// ------------------------------------------------------------------------------------------------------------ loading

static HeldAsset<GameDatabase>& Loaded() {
    // Allocated and never deleted, so no release runs while other statics are being destroyed at
    // exit.
    static auto& loaded = *new HeldAsset<GameDatabase>;
    return loaded;
}

Task<> GameDatabase::LoadDatabaseFromContentPacks(CancelToken ct) {
    const ExecutionTimer timer("LoadDatabaseFromContentPacks");
    if (_isHeld) throw std::logic_error("Game database is already loaded");
    // Set before the wait, so that a second call throws even while the first is still loading.
    _isHeld = true;
    try {
        Loaded() = co_await Assets::Load<GameDatabase>(ContentKey, ct);
        _database = Loaded().Get();
        D::Log("Game Database was loaded");
        co_return;
    } catch (const std::exception& error) {
        // Lets a later call try again. After a cancellation the exception passes on unchanged; any
        // other failure is wrapped, with the cause nested inside.
        _isHeld = false;
        if (ct.stop_requested()) throw;
        std::throw_with_nested(std::runtime_error(std::string("Failed to load Game Database: ") + error.what()));
    }
}

void GameDatabase::UnloadDatabaseFromContentPacks() {
    if (!_isHeld) throw std::logic_error("The game database was not loaded from the content packs");
    Loaded() = {};
    _isHeld = false;
    D::Log("Game Database was unloaded");
}

// ------------------------------------------------------------------------------------------------------------ look-ups

void GameDatabase::BuildLookup() {
    _lookup.clear();
    // The typed lists were made from the former elements. Clearing them ends the life of every
    // list that GetAllElementsNonAlloc has handed out by reference.
    _allOfTypeLookup.clear();
    for (auto* element : _allElements) {
        if (!element) {
            D::Error("Database contains a null element? This shouldn't happen.");
            continue;
        }
        // The keys are views into the elements' own id strings, so an element must outlive its
        // entry and a changed id needs a new lookup. An element whose id is taken stays in
        // _allElements and in the lists by type, but is not found by id.
        const auto [holder, isNew] = _lookup.emplace(element->GetId(), element);
        if (!isNew)
            D::Log("Key already exists. Can't add {} because it's ID collides with {}", element->DisplayName(),
                   holder->second->DisplayName());
    }
}

GameDatabaseElement* GameDatabase::Lookup(std::string_view id) {
    const auto& lookup = Current()._lookup;
    const auto found = lookup.find(id);
    return found == lookup.end() ? nullptr : found->second;
}

Asset* GameDatabase::FindAsset(std::string_view id) {
    // Gives none without a database, where Lookup would throw. Elements are found by hash and take
    // precedence; the other assets are searched one by one.
    if (!IsDatabaseLoaded()) return nullptr;
    if (auto* element = Lookup(id)) return element;
    const auto& others = Current()._others;
    const auto found = std::ranges::find(others, id, [](const auto& asset) { return asset->Key(); });
    return found == others.end() ? nullptr : found->get();
}

const std::vector<GameDatabaseElement*>& GameDatabase::GetAllElements() { return Current()._allElements; }

const void* GameDatabase::ListOf(std::type_index type, TypedList (*make)(const GameDatabase&)) {
    // Threads that ask for the same type at once share one list. The mutex is not recursive, so
    // make must not ask this database for another typed list.
    const std::scoped_lock lock(_mutex);
    auto& list = _allOfTypeLookup[type];
    if (!list) list = make(*this);
    return list.get();
}

// ----------------------------------------------------------------------------------------------------------- authoring

void GameDatabase::EnsureItemIsInDatabase(GameDatabaseElement& element) {
    auto& database = Current();
    // An element that is already there returns quietly even during play; only a real addition is
    // refused. Removal throws during play in either case.
    if (std::ranges::find(database._allElements, &element) != database._allElements.end()) return;
    if (App::IsPlaying()) throw std::logic_error("You can't add items to the database while the game is running.");
    database._allElements.push_back(&element);
    database.Sort();
}

void GameDatabase::RemoveItemFromDatabase(GameDatabaseElement& element) {
    if (App::IsPlaying()) throw std::logic_error("You can't remove items from the database while the game is running.");
    auto& database = Current();
    if (std::erase(database._allElements, &element) > 0) database.Sort();
}

void GameDatabase::Sort() {
    // Nulls go first, because sorting reads the guid of every element. The order then decides
    // which of several elements with one id keeps it: the one with the lowest guid.
    std::erase(_allElements, nullptr);
    std::ranges::stable_sort(_allElements, {}, &GameDatabaseElement::GetGuid);
    BuildLookup();
}
