// A picture for each language. Content: { "en": "ui/flags/English", "fr": "ui/flags/French", ... }
#pragma once
#include "engine/glyphs/Sprite.h"
#include "foundation/LocalizedValue.h"

struct LanguageSpritePair {
    ::Language Language = ::Language::English;
    Ref<Sprite> Value;

    bool HasValue() const { return bool(Value); }
    FIELDS(LanguageSpritePair, Language, Value)
};

class LocalizedSprite final : public LocalizedValue<LanguageSpritePair> {
public:
    ~LocalizedSprite() override;
    // Throws AssetError, which names the language.
    static LocalizedSprite* Read(const std::string& key, std::string_view json);
};
