// All definitions of the game's content: read-only while the game runs, loaded anew in every run of it. Look-ups may
// come from any thread.
#pragma once
#include <memory>
#include <mutex>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/Task.h"
#include "gamedata/GameDatabaseElement.h"

class GameDatabase final : public Asset {
public:
    static constexpr const char* ContentKey = "GameDatabase/GameDatabase.asset";

    // Takes the elements, whatever else belongs to them and the assets that are held for them. The first of several
    // elements with one id keeps it.
    explicit GameDatabase(std::vector<GameDatabaseElement*> allElements, std::vector<Owned<Asset>> others = {},
                          std::vector<Ref<Object>> heldAssets = {});
    ~GameDatabase() override;

    static bool IsDatabaseLoaded() { return _ofThisThread || _database; }
    static void EnsureGameDatabaseLoaded();
    static void SetCurrent(GameDatabase* database);

    // While it lives, this thread finds definitions of its own: a game server within the game keeps its content while
    // the game loads and unloads the player's.
    class OfThisThread {
    public:
        explicit OfThisThread(GameDatabase& database) { _ofThisThread = &database; }
        OfThisThread(const OfThisThread&) = delete;
        ~OfThisThread() { _ofThisThread = nullptr; }
    };

    static Task<> LoadDatabaseFromContentPacks(CancelToken ct);
    static bool IsDatabaseLoadedFromContentPacks() { return _isHeld; }
    static void UnloadDatabaseFromContentPacks();

    static GameDatabaseElement* Lookup(std::string_view id);  // none where no element has the id
    // Throws std::bad_cast where the element is of another type.
    template<class T>
    static T* Lookup(std::string_view id) {
        auto* element = Lookup(id);
        return element ? &dynamic_cast<T&>(*element) : nullptr;
    }
    // An element, or another asset that came with them: what templates refer to by id.
    static Asset* FindAsset(std::string_view id);
    // The one element of a type such as MetagameData.
    template<class T>
    static T& First();
    static const std::vector<GameDatabaseElement*>& GetAllElements();
    template<class T>
    static std::vector<Ref<T>> GetAllElements() {
        return GetAllElementsNonAlloc<T>();
    }
    template<class T>
    static const std::vector<Ref<T>>& GetAllElementsNonAlloc();

    // For authors: they fail while the game runs.
    static void EnsureItemIsInDatabase(GameDatabaseElement& element);
    static void RemoveItemFromDatabase(GameDatabaseElement& element);

private:
    using TypedList = std::shared_ptr<const void>;  // to a std::vector<Ref<T>>
    static GameDatabase& Current();
    void Sort();
    void BuildLookup();
    const void* ListOf(std::type_index type, TypedList (*make)(const GameDatabase&));

    static inline Ref<GameDatabase> _database;
    static inline thread_local GameDatabase* _ofThisThread = nullptr;
    static inline bool _isHeld = false;

    std::vector<GameDatabaseElement*> _allElements;  // by guid
    std::vector<Owned<Asset>> _others;
    std::vector<Ref<Object>> _heldAssets;
    std::unordered_map<std::string_view, GameDatabaseElement*> _lookup;
    std::mutex _mutex;
    std::unordered_map<std::type_index, TypedList> _allOfTypeLookup;
};

template<class T>
const std::vector<Ref<T>>& GameDatabase::GetAllElementsNonAlloc() {
    return *static_cast<const std::vector<Ref<T>>*>(Current().ListOf(typeid(T), [](const GameDatabase& database) {
        auto list = std::make_shared<std::vector<Ref<T>>>();
        for (auto* element : database._allElements)
            if (auto* found = dynamic_cast<T*>(element)) list->emplace_back(found);
        return TypedList(std::move(list));
    }));
}

template<class T>
T& GameDatabase::First() {
    const auto& all = GetAllElementsNonAlloc<T>();
    if (all.empty())
        throw std::runtime_error("Database did not contain any elements of type " + std::string(TypeNameOf<T>()));
    return *all.front();
}
