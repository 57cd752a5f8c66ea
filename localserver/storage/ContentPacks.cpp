#include "localserver/storage/ContentPacks.h"

#include <fmt/ranges.h>

#include "engine/data/Hash.h"
#include "gamedata/authoring/GameDatabaseReader.h"
#include "gamedata/packs/PackVersion.h"
#include "localserver/storage/RuleNeeds.h"

ContentPacks::ContentPacks(std::string folder) : _folder(std::move(folder)), _pack(Pack::Open(_folder)) {
    const auto definitions = _pack->Read(GameDatabase::ContentKey);
    if (!definitions) throw std::runtime_error(_folder + " holds no definitions");
    _definitions.reset(GameDatabaseReader::UnpackForRules(definitions->bytes));
    const GameDatabase::OfThisThread current(*_definitions);
    if (const auto gaps = FindRuleGaps(); !gaps.empty())
        throw PackError(_folder, fmt::format("{}", fmt::join(gaps, "; ")));
    _version = SemVer(GameDatabase::First<PackVersion>().Version);
    _path = "/packs/" + HashOf(_pack->Catalog().Write()).substr(0, 16);
}

std::string ContentPacks::FileAt(std::string_view path) const {
    if (!path.starts_with(_path + "/")) return {};
    const auto file = path.substr(_path.size() + 1);
    const auto isBundle = std::ranges::find(_pack->Catalog().Bundles, file, &PackBundle::File);
    if (file != PackCatalog::FileName && file != PackCatalog::HashFileName &&
        isBundle == _pack->Catalog().Bundles.end())
        return {};
    return _folder + "/" + std::string(file);
}

std::vector<const PackAsset*> ContentPacks::AssetsIn(std::string_view folder) const {
    std::vector<const PackAsset*> assets;
    for (const auto& asset : _pack->Catalog().Assets)
        if (asset.Key.starts_with(folder)) assets.push_back(&asset);
    return assets;
}
