// The authored definitions as they stand, for as long as it lives.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/FolderSource.h"
#include "gamedata/authoring/GameDatabaseReader.h"

class ContentDatabase {
public:
    ContentDatabase() {
        Assets::AddSource(_source);
        _database.reset(GameDatabaseReader::ReadFolder("content/definitions"));
        GameDatabase::SetCurrent(_database.get());
    }
    ~ContentDatabase() {
        _database.reset();
        Assets::RemoveSource(_source.get());
    }

private:
    std::shared_ptr<AssetSource> _source = MakeFolderSource("content");
    Owned<GameDatabase> _database;
};
