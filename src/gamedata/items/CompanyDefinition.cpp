/*
 * Splits an item's file name at its underscores, counted from the end: the last part becomes a
 * readable name, the one before it is matched against the companies in the database.
 */
#include "gamedata/items/CompanyDefinition.h"

#include <cctype>

#include "gamedata/GameDatabase.h"

// Counted from the end.
static std::string_view PartOf(std::string_view fileName, int place) {
    // Each round drops the last part. Place 1 of "Mod_hestrel_VentedBonnet" leaves "Mod_hestrel",
    // and so yields "hestrel".
    for (; place > 0; --place) {
        const auto cut = fileName.rfind('_');
        if (cut == fileName.npos) return {};
        fileName = fileName.substr(0, cut);
    }
    // Without an underscore rfind gives npos, and adding 1 wraps to 0, so the whole name is
    // returned.
    return fileName.substr(fileName.rfind('_') + 1);
}

static std::string Plain(std::string_view name) {
    std::string plain;
    for (const char c : name)
        if (c != ' ') plain += char(std::tolower(static_cast<unsigned char>(c)));
    return plain;
}

std::string ItemFileName::NameIn(std::string_view fileName) {
    std::string name;
    for (const char c : PartOf(fileName, 0)) {
        const auto isIn = [](auto test, char letter) { return test(static_cast<unsigned char>(letter)) != 0; };
        // Each capital after a letter or digit starts a word, so "GTWing" becomes "G T Wing".
        if (!name.empty() && isIn(isupper, c) && isIn(isalnum, name.back())) name += ' ';
        name += c;
    }
    return name;
}

Ref<CompanyDefinition> ItemFileName::CompanyIn(std::string_view fileName) {
    // Both sides lose case and spaces before they are compared.
    const auto wanted = Plain(PartOf(fileName, 1));
    for (const auto& company : GameDatabase::GetAllElements<CompanyDefinition>())
        if (Plain(company->Name.ToString()) == wanted) return company;
    return {};
}
