/*
 * Converts colours between text and values. The functions registered for Colour write hex digits
 * and read either those or a name, which is looked up in the palette asset. That asset is loaded
 * at the first lookup that finds it to exist, and then kept.
 */
#include "engine/assets/Palette.h"

#include <charconv>

#include "engine/data/ContentStyle.h"

REGISTER_TYPE(Palette);

static Colour ReadColour(std::string_view text, const JsonInput& input) {
    if (!text.starts_with('#'))
        if (const auto named = Palette::Find(text)) return *named;
    std::uint32_t value = 0;
    // Text without "#" that named no colour leaves no digits, and so fails below with the same
    // message.
    const auto digits = text.starts_with('#') ? text.substr(1) : std::string_view{};
    const auto end = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16).ptr;
    // Parsing stops at the first character that is no hex digit, so "#12345G" does not reach the
    // end.
    if (end != digits.data() + digits.size() || (digits.size() != 6 && digits.size() != 8))
        input.Fail("expected a colour by its name in ui/palette or like \"#F2C230\" or \"#F2C230C0\", found \"" +
                   std::string(text) + "\"");
    // "#F2C230C0" splits into F2C230 and C0, which is 192 of 255, an alpha of about 0.75.
    return digits.size() == 6 ? Colour::FromHex(value) : Colour::FromHex(value >> 8, float(value & 255) / 255);
}

static const bool AreColoursWritten = ContentStyle::Add(
    TableOf<Colour>(), {[](const void* value, JsonOutput& output) {
                            const auto& colour = *static_cast<const Colour*>(value);
                            const auto part = [](float share) {
                                // Clamped so that each part fits two digits: 0.5 gives 127.5,
                                // rounded to 128, written "80".
                                return int(std::lround(std::clamp(share, 0.0f, 1.0f) * 255));
                            };
                            char text[12];
                            // An opaque colour takes the short form, where the last argument is
                            // ignored.
                            std::snprintf(text, sizeof text, colour.a == 1 ? "#%02X%02X%02X" : "#%02X%02X%02X%02X",
                                          part(colour.r), part(colour.g), part(colour.b), part(colour.a));
                            output.Text(text);
                        },
                        [](void* value, const JsonValue& json, JsonInput& input) {
                            if (!json.is_string()) input.Fail("expected a colour like \"#F2C230\"");
                            *static_cast<Colour*>(value) = ReadColour(json.get_string(), input);
                        }});

std::optional<Colour> Palette::Find(std::string_view name) {
    static Ref<Palette> palette;  // once it is there, it stays
    if (!palette) {
        // The absence is not remembered: the next call looks again.
        if (!Assets::Exists("ui/palette")) return std::nullopt;
        palette = &Assets::LoadNow<Palette>("ui/palette");
    }
    // "volt 16%" splits into "volt" and "16%"; the number leaves "%" over, and the alpha becomes
    // 0.16. "volt 16" gives nothing, for lack of the sign.
    const auto space = name.find(' ');
    const auto found = palette->Colours.find(name.substr(0, space));
    if (found == palette->Colours.end()) return std::nullopt;
    if (space == name.npos) return found->second;
    int percent = 0;
    const auto share = name.substr(space + 1);
    const auto end = std::from_chars(share.data(), share.data() + share.size(), percent).ptr;
    if (std::string_view(end, std::size_t(share.data() + share.size() - end)) != "%") return std::nullopt;
    return found->second.WithAlpha(float(percent) / 100);
}
