#include "gamedata/GameDatabase.h"

#include <stdexcept>

#include "foundation/D.h"

GameDatabase::GameDatabase(std::vector<GameDatabaseElement*> allElements) : _allElements(std::move(allElements)) {
    for (auto* element : _allElements) {
        const auto [holder, isNew] = _lookup.emplace(element->GetId(), element);
        if (!isNew)
            D::Log("Key already exists. Can't add {} because it's ID collides with {}", element->DisplayName(),
                   holder->second->DisplayName());
    }
}

GameDatabase::~GameDatabase() {
    for (auto* element : _allElements) element->Retire();
}

void GameDatabase::SetCurrent(GameDatabase* database) { _database = database; }
bool GameDatabase::IsDatabaseLoaded() { return bool(_database); }
void GameDatabase::EnsureGameDatabaseLoaded() {
    if (!IsDatabaseLoaded()) throw std::logic_error("Game database not loaded");
}

GameDatabaseElement* GameDatabase::Lookup(std::string_view id) {
    EnsureGameDatabaseLoaded();
    const auto& lookup = _database->_lookup;
    const auto found = lookup.find(id);
    return found == lookup.end() ? nullptr : found->second;
}
