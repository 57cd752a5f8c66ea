// An asset with one value for each language. Where a translation is missing, English takes its place.
#pragma once
#include <algorithm>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "foundation/Language.h"

class LocalizedValueSettings {
public:
    static Language DefaultLanguageForGetValue() { return _currentLanguage; }
    static void SetDefaultLanguageForGetValue(Language language);  // letters take its forms, too
    static inline Event<> OnLanguageChanged;

private:
    static inline Language _currentLanguage = Language::English;
};

// A pair has a Language, a Value and HasValue().
template<class Pair>
class LocalizedValue : public Asset {
public:
    std::vector<Pair> Values;
    std::string Notes, Limits;  // for translators

    const Pair* GetValue() const { return GetValue(LocalizedValueSettings::DefaultLanguageForGetValue()); }
    const Pair* GetValue(Language language) const {
        const auto* found = Find(language);
        return language == Language::English || (found && found->HasValue()) ? found : Find(Language::English);
    }
    bool HasValue(Language language) const {
        const auto* found = Find(language);
        return found && found->HasValue();
    }
    // Runs whenever one is loaded.
    void EnsureValueForAllLanguages() {
        for (int i = 0; i < LanguageCount; ++i)
            if (!Find(Language(i))) Values.emplace_back().Language = Language(i);
        std::erase_if(Values, [](const Pair& pair) { return std::size_t(pair.Language) >= LanguageCount; });
    }

private:
    const Pair* Find(Language language) const {
        const auto found = std::ranges::find(Values, language, &Pair::Language);
        return found == Values.end() ? nullptr : &*found;
    }
};
