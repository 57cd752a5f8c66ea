/*
 * Implements the naming and the authoring setters of a definition. Each setter first checks that
 * the game is not playing, then changes the stored values. The id is a copy of its source, and
 * _idType only records where it came from.
 */
#include "gamedata/GameDatabaseElement.h"

#include <stdexcept>

#include "engine/frame/App.h"

static void EnsureNotPlaying(const char* part) {
    if (App::IsPlaying())
        throw std::logic_error("You can't change the " + std::string(part) +
                               " of an item in the database while the game is running.");
}

std::string GameDatabaseElement::DisplayName() const {
    // Looks up the dynamic type, so a derived definition shows its own name; an unregistered one
    // shows the base's.
    const auto* type = TypeRegistry::Find(typeid(*this));
    return _assetName + " (" + std::string(type ? type->name : "GameDatabaseElement") + ")";
}

void GameDatabaseElement::SetGuid(std::string guid) {
    EnsureNotPlaying("Guid");
    // Does not touch the id, even one made of the former guid; SetGuidAsId has to be called to
    // copy the new one.
    _guid = std::move(guid);
}
void GameDatabaseElement::SetCustomId(std::string id) {
    EnsureNotPlaying("Id");
    _idType = GameDatabaseElementIdType::Custom;
    _id = std::move(id);
}
void GameDatabaseElement::SetNameAsId() {
    EnsureNotPlaying("Id");
    _idType = GameDatabaseElementIdType::Name;
    // Copies the name as it is now, so it has to be set beforehand.
    _id = _assetName;
}
void GameDatabaseElement::SetGuidAsId() {
    EnsureNotPlaying("Id");
    _idType = GameDatabaseElementIdType::Guid;
    _id = _guid;
}
