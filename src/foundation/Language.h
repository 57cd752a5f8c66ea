// The languages of the game. Whoever adds one adds its region, too; then the cooker asks for its texts, letters and
// flag.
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

inline constexpr int LanguageCount = int(EnumNamesOf(Language{}).size());

// Who speaks it writes numbers and dates as this region does. In the order above.
inline constexpr auto LanguageRegions = std::to_array<std::string_view>(
    {"en-US", "fr-FR", "it-IT", "de-DE", "es-419", "ja-JP", "ko-KR", "pt-BR", "ru-RU", "zh-CN", "pl-PL", "id-ID"});
static_assert(LanguageRegions.size() == LanguageCount, "a language has no region");

// As authored texts name them: "en", "fr", ...
inline constexpr auto LanguageCodes = [] {
    std::array<std::string_view, LanguageCount> codes;
    for (std::size_t i = 0; i < codes.size(); ++i)
        codes[i] = LanguageRegions[i].substr(0, LanguageRegions[i].find('-'));
    return codes;
}();
