/*
 * Keeps a label in step with its localized string, the language and the names of the keys. The
 * translation is not written into the label: OnEnable gives the label a preprocessor that asks
 * PreprocessText for what to show, and a change only marks the label dirty. The Localize functions
 * bind a label to a string or return it to plain text.
 */
#include "foundation/ui/TextLocalizer.h"

#include "engine/input/KeyNames.h"

REGISTER_TYPE(TextLocalizer);

void TextLocalizer::SetLocalizedString(LocalizedString* localizedString) {
    if (_localizedString == localizedString) return;
    _localizedString = localizedString;
    ForceRefresh();
}

void TextLocalizer::SetFormatArguments(std::vector<TextArgument> arguments) {
    _formatArguments = std::move(arguments);
    ForceRefresh();
}

void TextLocalizer::ForceRefresh() {
    // There is no label before the first OnEnable. Values set earlier are kept, and OnEnable
    // refreshes at its end.
    if (_textElement) _textElement->MarkDirty();
}

std::string TextLocalizer::PreprocessText(const std::string& text) {
    const auto shown = _localizedString ? TextOf(_localizedString) : text;
    // Without arguments the text skips FormatText, so its braces stay as they are.
    return _formatArguments.empty() ? shown : FormatText(shown, _formatArguments);
}

void TextLocalizer::OnEnable() {
    if (!_textElement) _textElement = Owner().GetComponent<Label>();
    // OnDisable leaves the preprocessor in place, so it holds a Ref that it checks and not a bare
    // pointer to this component.
    if (_textElement)
        _textElement->SetPreprocessor([localizer = Ref(this)](const std::string& text) {
            return localizer ? localizer->PreprocessText(text) : text;
        });
    _onAnyChange = LocalizedString::OnAnyChange.Subscribe([this](LocalizedString* changed) {
        // The event tells of changes to other strings as well.
        if (_localizedString == changed) ForceRefresh();
    });
    _onLanguageChanged = LocalizedValueSettings::OnLanguageChanged.Subscribe([this] { ForceRefresh(); });
    _onKeysChanged = KeyNames::OnChanged.Subscribe([this] { ForceRefresh(); });
    ForceRefresh();
}

void TextLocalizer::OnDisable() {
    // These handlers use a bare this, so they must end before the component goes.
    _onAnyChange.End();
    _onLanguageChanged.End();
    _onKeysChanged.End();
}

void TextLocalizerUtility::Localize(Label& label, LocalizedString* localizedString) {
    label.Owner().GetOrAddComponent<TextLocalizer>().SetLocalizedString(localizedString);
}

void TextLocalizerUtility::Localize(Label& label, LocalizedString* localizedString,
                                    std::vector<TextArgument> formatArguments) {
    Localize(label, localizedString);
    label.Owner().GetComponent<TextLocalizer>()->SetFormatArguments(std::move(formatArguments));
}

void TextLocalizerUtility::Localize(Label& label, const OptionalLocalizedString& localizedString) {
    if (localizedString.IsLocalized()) return Localize(label, localizedString.LocalizedValue());
    // Only an existing component is cleared; a label that was never bound gets none. Old arguments
    // must go, or they would fill places in the plain text.
    if (auto* bound = label.Owner().GetComponent<TextLocalizer>()) {
        bound->SetLocalizedString(nullptr);
        bound->SetFormatArguments({});
    }
    label.SetText(localizedString.NonLocalizedValue());
}
