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

    // The name under which it was authored. An id made of it stays when the name changes.
    const std::string& AssetName() const { return _assetName; }
    void SetAssetName(std::string name) { _assetName = std::move(name); }
    std::string DisplayName() const override;  // "nibbet (CarDefinition)"

    // For authors: these fail while the game runs.
    void SetGuid(std::string guid);
    void SetCustomId(std::string id);
    void SetNameAsId();
    void SetGuidAsId();

    FIELDS(GameDatabaseElement, _guid, _idType, _id)

private:
    std::string _guid;
    GameDatabaseElementIdType _idType = GameDatabaseElementIdType::Guid;
    std::string _id;
    std::string _assetName;
};
