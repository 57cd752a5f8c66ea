/*
 * Reads assets of the kind "pictures": a JSON object from language codes to sprite keys becomes a
 * list of languages with their sprites. The sprites are loaded during the reading and belong to
 * the result until its destructor releases them.
 */
#include "foundation/LocalizedSprite.h"

#include "engine/assets/Assets.h"
#include "engine/data/Json.h"

static const bool registered = Assets::RegisterKind(
    "pictures", [](const std::string& key, std::string bytes) -> Asset* { return LocalizedSprite::Read(key, bytes); });

LocalizedSprite::~LocalizedSprite() {
    // The counterpart of LoadNow in Read; it also runs for the sprites loaded so far when Read
    // throws.
    for (const auto& pair : Values) Assets::Release(pair.Value.Get());
}

LocalizedSprite* LocalizedSprite::Read(const std::string& key, std::string_view json) {
    auto pictures = MakeOwned<LocalizedSprite>();
    const auto document = ParseJson(json, true);
    if (!document.is_object()) throw AssetError(key, "expected a picture for each language");
    for (const auto& entry : document.get_object()) {
        const auto language = std::ranges::find(LanguageCodes, std::string_view(entry.key()));
        if (language == LanguageCodes.end() || !entry.value().is_string())
            throw AssetError(key, "\"" + std::string(entry.key()) + "\" is no language with a picture");
        pictures->Values.push_back({Language(language - LanguageCodes.begin()),
                                    &Assets::LoadNow<Sprite>(std::string(entry.value().get_string()))});
    }
    // A single entry is enough, but from two on each language is demanded: "en" and "fr" alone
    // fail at "it".
    for (const auto code : LanguageCodes)
        if (!document.get_object().contains(code) && document.get_object().size() > 1)
            throw AssetError(key, "\"" + std::string(code) + "\" is missing");
    pictures->EnsureValueForAllLanguages();
    return pictures.release();
}
