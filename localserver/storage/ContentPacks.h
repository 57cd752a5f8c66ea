// The cooked content that the server plays by and hands out to games.
#pragma once
#include "engine/assets/Pack.h"
#include "foundation/SemVer.h"
#include "gamedata/GameDatabase.h"

class ContentPacks {
public:
    explicit ContentPacks(std::string folder);

    GameDatabase& Definitions() const { return *_definitions; }
    const SemVer& Version() const { return _version; }

    // Where games get the pack: another place for other content, as games keep what they have once fetched.
    const std::string& Path() const { return _path; }
    // The file behind an address below that path. None where the pack has no such file.
    std::string FileAt(std::string_view path) const;

    // For what the server itself needs of it beside the definitions.
    std::vector<const PackAsset*> AssetsIn(std::string_view folder) const;
    std::string Read(const PackAsset& asset) const { return _pack->Read(asset.Key)->bytes; }

private:
    std::string _folder, _path;
    std::shared_ptr<Pack> _pack;
    Owned<GameDatabase> _definitions;
    SemVer _version;
};
