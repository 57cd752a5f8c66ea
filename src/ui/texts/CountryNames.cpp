/*
 * Finds names and flags by country code and puts them into a view's labels and images. A content
 * file of texts becomes a name set on loading, and a component later asks that set for the name in
 * the default language. Searches go through the list in order and compare codes exactly.
 */
#include "ui/texts/CountryNames.h"

#include <algorithm>

#include "engine/assets/Assets.h"

REGISTER_TYPE(IsoAlpha2CountryNameSet);
REGISTER_TYPE(IsoAlpha2CountryFlagSet);
REGISTER_TYPE(UiIsoCountryElements);

static const bool IsKindKnown =
    Assets::RegisterKind("countries", [](const std::string& key, std::string bytes) -> Asset* {
        const Owned<TextGroup> texts(TextGroup::Read(key, bytes));
        auto countries = MakeOwned<IsoAlpha2CountryNameSet>();
        for (const auto& text : texts->Texts())
            countries->Countries.push_back({text->Name.substr(text->Name.rfind('.') + 1), text->Values});
        return countries.release();
    });

std::optional<std::string> IsoAlpha2CountryNameSet::IsoCountryName::GetCountryName(Language language) const {
    const auto found = std::ranges::find(Names, language, &LanguageStringPair::Language);
    // English never falls back again, which ends the recursion. An English entry is returned even
    // when blank; only a missing one gives nullopt.
    if (language != Language::English && (found == Names.end() || !found->HasValue()))
        return GetCountryName(Language::English);
    return found == Names.end() ? std::nullopt : std::optional(found->Value);
}

std::optional<std::string> IsoAlpha2CountryNameSet::GetCountryName(std::string_view isoCode) const {
    const auto found = std::ranges::find(Countries, isoCode, &IsoCountryName::IsoCode);
    return found == Countries.end() ? std::nullopt
                                    : found->GetCountryName(LocalizedValueSettings::DefaultLanguageForGetValue());
}

const IsoAlpha2CountryFlagSet::IsoCountryFlag* IsoAlpha2CountryFlagSet::GetFlag(std::string_view isoCode) const {
    const auto found = std::ranges::find(_flags, isoCode, &IsoCountryFlag::ISOCode);
    // Points into the set's own list, so it is valid only while that list stays unchanged.
    return found == _flags.end() ? nullptr : &*found;
}

void UiIsoCountryElements::SetCountryCode(const std::string& code) {
    // Setting the same code again does not redraw anything.
    if (_countryCode == code) return;
    _countryCode = code;
    Refresh();
}

void UiIsoCountryElements::Refresh() const {
    // Any other length leaves images and labels as they were.
    if (_countryCode.size() != 2) return;
    for (const auto& receivers : _flagSpriteReceivers) {
        const auto* flag = receivers.FlagSet ? receivers.FlagSet->GetFlag(_countryCode) : nullptr;
        // Without a flag the images keep their sprite, whereas a label below is emptied when the
        // name is missing.
        if (!flag) continue;
        for (const auto& image : receivers.Images)
            if (image) image->SetSprite(flag->Flag.Get());
    }
    for (const auto& label : _countryNameRecievers)
        if (label) label->SetText(_countryNameSet->GetCountryName(_countryCode).value_or(""));
}

std::string UiIsoCountryElements::GetAlphabetScrollBarTextValue() const {
    if (_countryCode.empty() || !_countryNameSet) return "?";
    return _countryNameSet->GetCountryName(_countryCode).value_or("?");
}
