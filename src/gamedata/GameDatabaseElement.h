// The base of every definition: a piece of authored content with an id that never changes.
#pragma once
#include <string>

#include "engine/assets/Asset.h"
#include "engine/data/Fields.h"

enum class GameDatabaseElementIdType { Guid, Name, Custom };
ENUM_NAMES(GameDatabaseElementIdType, Guid, Name, Custom)

class GameDatabaseElement : public Asset {
public:
    const std::string& GetGuid() const { return _guid; }
    const std::string& GetId() const { return _id; }  // its form on every wire and in every file
    GameDatabaseElementIdType GetIdType() const { return _idType; }

    FIELDS(GameDatabaseElement, _guid, _idType, _id)

private:
    std::string _guid;
    GameDatabaseElementIdType _idType = GameDatabaseElementIdType::Guid;
    std::string _id;
};
