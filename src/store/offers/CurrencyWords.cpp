#include "store/CurrencyWords.h"

#include "gamedata/GameDatabase.h"
#include "ui/texts/CommonLocalization.h"

std::string CurrencyWords::Name(const CurrencyDefinition& currency, bool isSingle) {
    const auto& culture = Culture::Current();
    const auto name = TextOf(isSingle ? currency.NameSingular : currency.NamePlural);
    return culture.Tag().starts_with("de") ? name : culture.ToLower(name);
}

static std::string WordsOf(const CurrencyBundlePart& part) {
    const auto& culture = Culture::Current();
    const auto& currency = *part.CurrencyDefinition;
    for (const char* language : {"ru", "pl"})  // which have more forms of the word: the icon says it
        if (culture.Tag().starts_with(language)) return currency.FormatAmount(part.Amount);
    return fmt::format("{} {}", culture.FormatNumber(part.Amount, "N0"),
                       CurrencyWords::Name(currency, part.Amount == 1));
}

std::string CurrencyWords::Of(const CurrencyBundle& bundle) {
    std::vector<std::string> words;
    for (const auto& part : bundle)
        if (part.Amount != 0) words.push_back(WordsOf(part));
    return GameDatabase::First<CommonLocalization>().ItemList.Localize(words);
}
