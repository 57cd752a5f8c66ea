/*
 * Looks up colours by name in an asset that is loaded at the first call that finds it, with an
 * optional opacity after a space.
 */
#include "engine/ui/Palette.h"

#include <charconv>

REGISTER_TYPE(Palette);

std::optional<Colour> Palette::Find(std::string_view name) {
    static Ref<Palette> palette;  // once it is there, it stays
    if (!palette) {
        if (!Assets::Exists("ui/palette")) return std::nullopt;
        palette = &Assets::LoadNow<Palette>("ui/palette");
    }
    const auto space = name.find(' ');
    const auto found = palette->Colours.find(name.substr(0, space));
    if (found == palette->Colours.end()) return std::nullopt;
    if (space == name.npos) return found->second;
    int percent = 0;
    const auto share = name.substr(space + 1);
    // For "accent 50%" it reads 50 and stops at the sign, which must be all that is left; the
    // alpha becomes 0.5.
    const auto end = std::from_chars(share.data(), share.data() + share.size(), percent).ptr;
    if (std::string_view(end, std::size_t(share.data() + share.size() - end)) != "%") return std::nullopt;
    return found->second.WithAlpha(float(percent) / 100);
}
