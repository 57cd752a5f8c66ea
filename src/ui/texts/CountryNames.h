// Countries by their two-letter codes: what they are called in each language, and their flags.
#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "foundation/LocalizedString.h"
#include "ui/lists/AlphabetScrollBar.h"

// Content writes it as a list of texts: { "DE": { "en": "Germany", ... }, ... }
class IsoAlpha2CountryNameSet final : public DataAsset {
public:
    struct IsoCountryName {
        std::string IsoCode;
        std::vector<LanguageStringPair> Names;
        // English where the language has none, or a blank one.
        std::optional<std::string> GetCountryName(Language language) const;
        FIELDS(IsoCountryName, IsoCode, Names)
    };
    std::vector<IsoCountryName> Countries;
    std::optional<std::string> GetCountryName(std::string_view isoCode) const;  // in the current language
    FIELDS(IsoAlpha2CountryNameSet, Countries)
};

class IsoAlpha2CountryFlagSet final : public DataAsset {
public:
    struct IsoCountryFlag {
        std::string ISOCode;
        Ref<Sprite> Flag;
        FIELDS(IsoCountryFlag, ISOCode, Flag)
    };
    const std::vector<IsoCountryFlag>& Flags() const { return _flags; }
    const IsoCountryFlag* GetFlag(std::string_view isoCode) const;
    FIELDS(IsoAlpha2CountryFlagSet, _flags)

private:
    std::vector<IsoCountryFlag> _flags;
};

// Shows the country that it is given.
class UiIsoCountryElements final : public Component, public IAlphabetScrollBarLetterResolver {
public:
    struct FlagSpriteReceivers {
        Ref<IsoAlpha2CountryFlagSet> FlagSet;
        std::vector<Ref<Image>> Images;
        FIELDS(FlagSpriteReceivers, FlagSet, Images)
    };
    const std::string& CountryCode() const { return _countryCode; }
    void SetCountryCode(const std::string& code);
    std::string GetAlphabetScrollBarTextValue() const override;
    void OnEnable() override { Refresh(); }
    FIELDS(UiIsoCountryElements, _flagSpriteReceivers, _countryNameSet, _countryNameRecievers, _countryCode)

private:
    void Refresh() const;
    std::vector<FlagSpriteReceivers> _flagSpriteReceivers;
    Ref<IsoAlpha2CountryNameSet> _countryNameSet;
    std::vector<Ref<Label>> _countryNameRecievers;
    std::string _countryCode;
};
