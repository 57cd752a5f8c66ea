// Fills the numbered places of a text, which may stand in any order: FormatText("{0:N0} of {1}", 1200, name).
// After a colon stands how a number is written; see Culture. Places without a value stay as they are.
#pragma once
#include "foundation/Culture.h"
#include "foundation/LocalizedString.h"

class TextArgument {
public:
    template<class T>
        requires std::is_arithmetic_v<T>
    TextArgument(T number) : _value(fmt::format("{}", number)), _isNumber(!std::is_same_v<T, bool>) {}
    TextArgument(std::string text) : _value(std::move(text)) {}
    TextArgument(std::string_view text) : _value(text) {}
    TextArgument(const char* text) : _value(text) {}
    // In the language of the moment in which the text is filled.
    TextArgument(const Ref<LocalizedString>& text) : _localized(text) {}
    TextArgument(const OptionalLocalizedString& text)
        : _value(text.IsLocalized() ? "" : text.NonLocalizedValue()),
          _localized(text.IsLocalized() ? text.LocalizedValue() : nullptr) {}
    template<HasTextForm T>
    TextArgument(const T& value) : _value(value.ToString()) {}

    std::string Write(std::string_view format) const {
        if (_localized) return TextOf(_localized);
        return _isNumber ? Culture::Current().FormatDecimal(_value, format) : _value;
    }

private:
    std::string _value;
    Ref<LocalizedString> _localized;
    bool _isNumber = false;
};

std::string FormatText(std::string_view pattern, const std::vector<TextArgument>& arguments);
template<class... Arguments>
    requires(sizeof...(Arguments) > 0 && (std::convertible_to<const Arguments&, TextArgument> && ...))
std::string FormatText(std::string_view pattern, const Arguments&... arguments) {
    return FormatText(pattern, std::vector<TextArgument>{TextArgument(arguments)...});
}
