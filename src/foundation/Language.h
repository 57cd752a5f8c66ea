// The languages of the game.
#pragma once
#include <array>

#include "engine/data/Fields.h"

enum class Language {
    English,
    French,
    Italian,
    German,
    SpanishLatam,
    Japanese,
    Korean,
    PortugueseBrazil,
    Russian,
    ChineseSimplified,
    Polish,
    Indonesian
};
ENUM_NAMES(Language, English, French, Italian, German, SpanishLatam, Japanese, Korean, PortugueseBrazil, Russian,
           ChineseSimplified, Polish, Indonesian)
TRAVELS_BY_NAME(Language)

inline constexpr int LanguageCount = 12;
// As authored texts name them, in the order above.
inline constexpr std::array<std::string_view, LanguageCount> LanguageCodes = {"en", "fr", "it", "de", "es", "ja",
                                                                              "ko", "pt", "ru", "zh", "pl", "id"};
