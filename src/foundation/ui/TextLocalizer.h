// Keeps a label in the current language.
//
//   TextLocalizerUtility::Localize(*_title, car.Name);                        and it follows every change of language
//   TextLocalizerUtility::Localize(*_level, _levelFormatted, {level + 1});    with values in its numbered places
#pragma once
#include "engine/ui/Label.h"
#include "foundation/TextFormat.h"

class TextLocalizer final : public Component {
public:
    LocalizedString* GetLocalizedString() const { return _localizedString.Get(); }
    void SetLocalizedString(LocalizedString* localizedString);
    void SetFormatArguments(std::vector<TextArgument> arguments);
    void ForceRefresh();

    std::string PreprocessText(const std::string& text);  // what the label shows for its own
    void OnEnable() override;
    void OnDisable() override;
    FIELDS(TextLocalizer, _textElement, _localizedString)

private:
    Ref<Label> _textElement;  // none: the one on the same object
    Ref<LocalizedString> _localizedString;
    std::vector<TextArgument> _formatArguments;
    Subscription _onAnyChange, _onLanguageChanged, _onKeysChanged;
};

class TextLocalizerUtility {
public:
    static void Localize(Label& label, LocalizedString* localizedString);
    static void Localize(Label& label, LocalizedString* localizedString, std::vector<TextArgument> formatArguments);
    static void Localize(Label& label, const Ref<LocalizedString>& localizedString) {
        Localize(label, localizedString.Get());
    }
    static void Localize(Label& label, const Ref<LocalizedString>& localizedString,
                         std::vector<TextArgument> formatArguments) {
        Localize(label, localizedString.Get(), std::move(formatArguments));
    }
    // A literal takes the place of whatever the label was bound to.
    static void Localize(Label& label, const OptionalLocalizedString& localizedString);
};
