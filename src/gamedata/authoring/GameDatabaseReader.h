// Makes the game database out of its documents. Definitions refer to each other by id, whatever document they stand in.
#pragma once
#include <span>

#include "gamedata/GameDatabase.h"
#include "gamedata/authoring/DefinitionDocument.h"

class GameDatabaseReader {
public:
    // Throws AssetError with a line for each mistake, which names the document, the definition and the field.
    static GameDatabase* Read(std::span<const DefinitionDocument> documents);
    // For tests: all documents of content/definitions, as they stand. Definitions of types that are not linked in are
    // left out. Texts must be at hand as assets.
    static GameDatabase* ReadFolder(const std::string& folder);
    static std::vector<DefinitionDocument> DocumentsIn(const std::string& folder);

    // How packs hold it.
    static std::string Pack(std::span<const DefinitionDocument> documents);
    static GameDatabase* Unpack(std::string_view bytes);
    // All that rules ask for, nothing that is only shown: without texts, pictures and other assets, and without
    // definitions of types that are not linked in. On any thread.
    static GameDatabase* UnpackForRules(std::string_view bytes);
};
