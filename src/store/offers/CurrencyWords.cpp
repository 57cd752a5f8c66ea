/*
 * Writes amounts of currency in the current language, as a number with a name or icon, or as a
 * list for a bundle.
 */
#include "store/CurrencyWords.h"

#include "gamedata/GameDatabase.h"
#include "ui/texts/CommonLocalization.h"

std::string CurrencyWords::Name(const CurrencyDefinition& currency, bool isSingle) {
    const auto& culture = Culture::Current();
    const auto name = TextOf(isSingle ? currency.NameSingular : currency.NamePlural);
    // German nouns keep their capital inside a sentence; in other languages a name such as "Coins"
    // becomes "coins".
    return culture.Tag().starts_with("de") ? name : culture.ToLower(name);
}

std::string CurrencyWords::WithIcon(const CurrencyDefinition& currency, int amount) {
    return fmt::format("{} [{}]", Culture::Current().FormatNumber(amount, "N0"), currency.TextIcon);
}

std::string CurrencyWords::Of(const CurrencyDefinition& currency, int amount) {
    const auto& culture = Culture::Current();
    for (const char* language : {"ru", "pl"})  // which have more forms of the word: the icon says it
        if (culture.Tag().starts_with(language)) return WithIcon(currency, amount);
    // Only exactly 1 takes the singular, so 0 is written with the plural.
    return fmt::format("{} {}", culture.FormatNumber(amount, "N0"), Name(currency, amount == 1));
}

std::string CurrencyWords::Of(const CurrencyBundle& bundle) {
    std::vector<std::string> words;
    // Parts of zero are left out, and a bundle of nothing but zeros hands an empty list to
    // Localize.
    for (const auto& part : bundle)
        if (part.Amount != 0) words.push_back(Of(*part.CurrencyDefinition, part.Amount));
    return GameDatabase::First<CommonLocalization>().ItemList.Localize(words);
}
