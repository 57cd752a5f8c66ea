// All definitions of the game's content. Read-only while the game runs; look-ups may come from any thread.
#pragma once
#include <map>
#include <vector>

#include "gamedata/GameDatabaseElement.h"

class GameDatabase final : public Asset {
public:
    // The first of several elements with one id keeps it.
    explicit GameDatabase(std::vector<GameDatabaseElement*> allElements);
    ~GameDatabase() override;

    static void SetCurrent(GameDatabase* database);
    static bool IsDatabaseLoaded();
    static void EnsureGameDatabaseLoaded();

    static GameDatabaseElement* Lookup(std::string_view id);  // none where no element has the id

private:
    std::vector<GameDatabaseElement*> _allElements;
    std::map<std::string, GameDatabaseElement*, std::less<>> _lookup;
    static inline Ref<GameDatabase> _database;
};
