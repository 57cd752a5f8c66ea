// A small game database, written down as content is. Texts read as their names.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "foundation/LocalizedString.h"
#include "gamedata/authoring/GameDatabaseReader.h"

class TestDatabase {
public:
    explicit TestDatabase(std::string_view definitions, std::string_view texts = "{}") {
        Assets::Add("texts/T", TextGroup::Read("texts/T", texts));
        const std::vector documents{DefinitionDocument::Read("test", definitions, DateTime{})};
        _database.reset(GameDatabaseReader::Read(documents));
        GameDatabase::SetCurrent(_database.get());
    }
    ~TestDatabase() {
        _database.reset();
        Assets::Remove("texts/T");
    }

private:
    Owned<GameDatabase> _database;
};

// What is logged while it lives; the console stays silent.
class LogLines {
public:
    LogLines() : _sink(Log::AddSink([this](const LogEntry& entry) { lines.emplace_back(entry.message); })) {
        Log::SetConsole(false);
    }
    ~LogLines() {
        Log::RemoveSink(_sink);
        Log::SetConsole(true);
    }
    std::vector<std::string> lines;

private:
    int _sink;
};
