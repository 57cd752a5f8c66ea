// A text in all languages of the game.
//
// Texts lie in groups, all languages of a text side by side: content/texts/Garage.texts.json
//
//   {
//     "Repair": { "en": "Repair", "fr": "Réparer", ... },      in all twelve languages
//     "Motto": "Every night is a new line",                    in English only
//     "Spent": { "notes": "{0} is an amount of money", "limits": "20 characters", "en": "Spent {0}", ... }
//   }
//
// Content names a text by group and name: "Garage.Repair".
#pragma once
#include "foundation/LocalizedValue.h"
#include "foundation/StringUtility.h"
#include "foundation/ValueType.h"

struct LanguageStringPair {
    ::Language Language = ::Language::English;
    std::string Value;

    bool HasValue() const { return !StringUtility::IsBlank(Value); }
    FIELDS(LanguageStringPair, Language, Value)
};

class LocalizedString final : public LocalizedValue<LanguageStringPair> {
public:
    // Raised by tools that change a text while the game runs.
    static inline Event<LocalizedString*> OnAnyChange;

    // In the current language.
    const std::string& ToString() const {
        static const std::string none;
        const auto* pair = GetValue();
        return pair ? pair->Value : none;
    }
    std::string DisplayName() const override { return Name; }  // "Garage.Repair"
    std::string Name;
};

// What a screen shows of a text that may be missing.
std::string TextOf(const LocalizedString* text);
inline std::string TextOf(const Ref<LocalizedString>& text) { return TextOf(text.Get()); }
template<>
struct fmt::formatter<Ref<LocalizedString>> : fmt::formatter<std::string_view> {
    auto format(const Ref<LocalizedString>& text, fmt::format_context& context) const {
        return fmt::formatter<std::string_view>::format(TextOf(text), context);
    }
};

// All texts of one file.
class TextGroup final : public Asset {
public:
    const std::vector<Owned<LocalizedString>>& Texts() const { return _texts; }
    LocalizedString* Find(std::string_view name) const;

    // Throws AssetError, which names the text.
    static TextGroup* Read(const std::string& key, std::string_view json);

private:
    std::vector<Owned<LocalizedString>> _texts;
};

// Either a text in all languages, or a plain one. Content writes the latter as {"text": "DUSKLINE"}.
class OptionalLocalizedString {
public:
    OptionalLocalizedString() = default;
    OptionalLocalizedString(std::string text) : _nonLocalizedValue(std::move(text)) {}
    OptionalLocalizedString(const char* text) : _nonLocalizedValue(text) {}
    OptionalLocalizedString(Ref<LocalizedString> text) : _localized(true), _localizedValue(text) {}
    OptionalLocalizedString(LocalizedString* text) : OptionalLocalizedString(Ref(text)) {}

    bool IsLocalized() const { return _localized; }
    const std::string& NonLocalizedValue() const { return _nonLocalizedValue; }
    LocalizedString* LocalizedValue() const { return _localizedValue.Get(); }
    void SetNonLocalized(std::string text) { _nonLocalizedValue = std::move(text); }  // changes nothing else

    std::string ToString() const { return _localized ? TextOf(_localizedValue) : _nonLocalizedValue; }
    friend bool operator==(const OptionalLocalizedString&, const OptionalLocalizedString&) = default;

    FIELDS(OptionalLocalizedString, _localized, _nonLocalizedValue, _localizedValue)

private:
    bool _localized = false;
    std::string _nonLocalizedValue;
    Ref<LocalizedString> _localizedValue;
};
