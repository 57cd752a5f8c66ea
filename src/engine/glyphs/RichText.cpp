/*
 * Splits marked text into pieces of one look each. Parser walks the UTF-8 source once, adds the
 * plain runs between marks to the result as UTF-16 and keeps the current look, which each new
 * piece copies. Knows decides whether a mark is one at all, and Apply acts only on those that
 * passed, so the two must agree on names and values. Icons and spaces take one placeholder
 * character, so that they too cover a range of the text.
 */
#include "engine/glyphs/RichText.h"

#include <unicode/ustring.h>

#include <algorithm>
#include <charconv>
#include <utility>

#include "engine/assets/Assets.h"
#include "engine/assets/Palette.h"

namespace {

// UTF-16 never needs more units than UTF-8 has bytes, so the first size is enough. Broken
// sequences become U+FFFD instead of an error.
std::u16string ToUtf16(std::string_view text) {
    std::u16string wide(text.size(), u'\0');
    int32_t length = 0;
    UErrorCode error = U_ZERO_ERROR;
    u_strFromUTF8WithSub(wide.data(), int32_t(wide.size()), &length, text.data(), int32_t(text.size()), 0xFFFD, nullptr,
                         &error);
    wide.resize(std::size_t(length));
    return wide;
}

// Capitals can be longer than the letters they come from, as "ß" becomes "SS"; hence three units
// for each. The language matters too: Turkish turns "i" into "İ".
std::u16string Capitals(const std::u16string& text, const std::string& language) {
    std::u16string upper(text.size() * 3 + 1, u'\0');
    UErrorCode error = U_ZERO_ERROR;
    const int32_t length =
        u_strToUpper(upper.data(), int32_t(upper.size()), text.data(), int32_t(text.size()), language.c_str(), &error);
    upper.resize(std::size_t(std::max(0, length)));
    return upper;
}

// The unit must be all that follows the number: with "%", "120%" gives 120, but "120" and "120 %"
// give nothing.
std::optional<float> Number(std::string_view text, std::string_view unit) {
    float value = 0;
    const auto result = std::from_chars(text.data(), text.data() + text.size(), value);
    if (result.ec != std::errc{} ||
        std::string_view(result.ptr, std::size_t(text.data() + text.size() - result.ptr)) != unit)
        return std::nullopt;
    return value;
}

std::optional<Colour> ColourOf(std::string_view text) {
    if (text == "white") return Colour{};
    if (const auto named = text.starts_with('#') ? std::nullopt : Palette::Find(text)) return named;
    std::uint32_t value = 0;
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return std::nullopt;
    if (std::from_chars(text.data() + 1, text.data() + text.size(), value, 16).ptr != text.data() + text.size())
        return std::nullopt;
    // With eight digits the last two are the opacity: "#FF000080" gives FF0000 and 128 / 255,
    // about 0.5.
    return text.size() == 7 ? Colour::FromHex(value) : Colour::FromHex(value >> 8, float(value & 255) / 255);
}

std::optional<float> Alpha(std::string_view text) {
    if (!text.starts_with('#') || text.size() != 3) return std::nullopt;
    const auto colour = ColourOf("#000000" + std::string(text.substr(1)));
    return colour ? std::optional(colour->a) : std::nullopt;
}

class Parser {
public:
    Parser(RichText& result, bool isCapitals, const std::string& language)
        : _result(result), _isCapitals(isCapitals), _language(language) {}

    // Text from plain up to i is read but not yet added. flush adds it with the look that held so
    // far, so it must run before a mark changes anything.
    void Parse(std::string_view source) {
        bool isLiteral = false, isUnparsed = false;
        std::size_t plain = 0;
        const auto flush = [&](std::size_t end) { Add(source.substr(plain, end - plain)); };
        for (std::size_t i = 0; i < source.size();) {
            const char character = source[i];
            if (character == RichText::LiteralBegin || character == RichText::LiteralEnd) {
                flush(i);
                isLiteral = character == RichText::LiteralBegin;
                plain = ++i;
                continue;
            }
            if (character == '[' && !isLiteral && !isUnparsed) {
                if (const auto icon = IconAt(source.substr(i)); !icon.empty()) {
                    flush(i);
                    Piece({RichText::Placeholder}).sprite = icon;
                    plain = i += icon.size() + 2;
                    continue;
                }
            }
            const auto end = character == '<' && !isLiteral ? source.find('>', i) : std::string_view::npos;
            if (end == std::string_view::npos) {
                ++i;
                continue;
            }
            const auto mark = source.substr(i + 1, end - i - 1);
            if (isUnparsed ? mark != "/noparse" : !Knows(mark)) {
                // Only the bracket is passed, since a real mark may begin before the same ">": in
                // "<3 <b>" the first try reads "3 <b", a later one "b".
                ++i;
                continue;
            }
            flush(i);
            isUnparsed = mark == "noparse";
            if (mark != "noparse" && mark != "/noparse") Apply(mark);
            plain = i = end + 1;
        }
        flush(source.size());
    }

private:
    void Add(std::string_view text) {
        if (text.empty()) return;
        auto wide = ToUtf16(text);
        if (_isCapitals) wide = Capitals(wide, _language);
        Piece(wide);
    }
    // The reference holds only until the next piece is added; callers use it at once to set a
    // sprite or a space.
    RichText::Piece& Piece(const std::u16string& text) {
        const int begin = int(_result.text.size());
        _result.text += text;
        return _result.pieces.emplace_back(RichText::Piece{begin, int(_result.text.size()), _look, {}, 0});
    }

    // "[cash]": amounts of money name their icons so.
    static std::string_view IconAt(std::string_view text) {
        const auto end = text.find(']');
        const auto name = end == text.npos ? "" : text.substr(1, end - 1);
        return !name.empty() && Assets::Exists("ui/icons/" + std::string(name)) ? name : "";
    }

    // A mark that says nothing known is text like any other.
    bool Knows(std::string_view mark) {
        const bool isEnd = mark.starts_with('/');
        // isEnd counts as 0 or 1 here and skips the slash: "/color" and "color=#FF0000" both give
        // "color".
        const auto name = mark.substr(isEnd, mark.find_first_of("= ", isEnd) - isEnd);
        const auto value = ValueOf(mark);
        if (name == "link") return isEnd || !value.empty();
        if (name == "color") return isEnd || ColourOf(value);
        if (name == "alpha") return isEnd || Alpha(value);
        if (name == "size") return isEnd || Number(value, "%");
        if (name == "sprite") return !isEnd && !value.empty();
        if (name == "mspace") return isEnd || Number(value, "em");
        if (name == "space") return !isEnd && Number(value, "em");
        return name == "b" || name == "noparse";
    }

    // Whatever stands before the "=" is ignored: sprite name="cash" and sprite=cash both give
    // "cash".
    static std::string_view ValueOf(std::string_view mark) {
        const auto equals = mark.find('=');
        if (equals == std::string_view::npos) return {};
        auto value = mark.substr(equals + 1);
        if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
        return value;
    }

    // An opening mark saves the whole look; its end restores only the one member it changed, from
    // the latest open mark of that name. So marks may overlap: in "<b><alpha=#80>x</b>y</alpha>"
    // the y is no longer bold but still half transparent. An end without a beginning changes
    // nothing.
    void Apply(std::string_view mark) {
        const bool isEnd = mark.starts_with('/');
        const auto name = mark.substr(isEnd, mark.find_first_of("= ", isEnd) - isEnd);
        const auto value = ValueOf(mark);
        const auto change = [&](auto TextLook::* member, auto next) {
            if (isEnd) {
                // What stood before the mark that this one ends.
                for (std::size_t i = _open.size(); i-- > 0;) {
                    if (_open[i].first != name) continue;
                    _look.*member = _open[i].second.*member;
                    _open.erase(_open.begin() + std::ptrdiff_t(i));
                    return;
                }
            } else {
                _open.emplace_back(name, _look);
                _look.*member = next;
            }
        };
        if (name == "link") {
            if (!isEnd) _result.links.emplace_back(value);
            // For an end this index goes unused, and the link from before comes back.
            change(&TextLook::link, int(_result.links.size()) - 1);
        } else if (name == "color") {
            change(&TextLook::colour, ColourOf(value));
        } else if (name == "alpha") {
            change(&TextLook::alpha, Alpha(value));
        } else if (name == "size") {
            change(&TextLook::size, Number(value, "%").value_or(100) / 100);
        } else if (name == "mspace") {
            change(&TextLook::characterWidth, Number(value, "em").value_or(0));
        } else if (name == "b") {
            change(&TextLook::isBold, true);
        } else if (name == "sprite") {
            Piece({RichText::Placeholder}).sprite = value;
        } else if (name == "space") {
            // Knows let the mark through only with a number in em, so there is a value to take.
            Piece({RichText::Placeholder}).space = *Number(value, "em");
        }
    }

    RichText& _result;
    bool _isCapitals;
    const std::string& _language;
    TextLook _look;
    // Marks not yet ended, each with the look from before it.
    std::vector<std::pair<std::string, TextLook>> _open;
};

}  // namespace

// Text without marks goes through the same parser, fenced so that brackets in it stay text.
RichText RichText::Parse(std::string_view source, bool hasMarks, bool isCapitals, const std::string& language) {
    RichText result;
    Parser parser(result, isCapitals, language);
    if (hasMarks)
        parser.Parse(source);
    else
        parser.Parse(Literal(source));
    return result;
}

// Fence characters inside are dropped, or a text could end its own fence early and have its
// remainder read as marks.
std::string RichText::Literal(std::string_view text) {
    std::string literal{LiteralBegin};
    for (const char character : text)
        if (character != LiteralBegin && character != LiteralEnd) literal += character;
    return literal + LiteralEnd;
}
