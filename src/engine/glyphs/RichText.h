// Text taken apart into what is read and how it looks. Marks are written <b>, <color=...> and so on; "[cash]" is the
// icon with that name.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Math.h"

struct TextLook {
    std::optional<Colour> colour;  // otherwise the label's
    std::optional<float> alpha;
    float size = 1;            // of the label's
    float characterWidth = 0;  // em, for all alike; 0: as they are
    bool isBold = false;
    int link = -1;
    friend bool operator==(const TextLook&, const TextLook&) = default;
};

struct RichText {
    static constexpr char16_t Placeholder = 0xFFFC;  // stands for a sprite or a space
    // Around what players wrote: nothing between them is a mark.
    static constexpr char LiteralBegin = '\x02', LiteralEnd = '\x03';

    struct Piece {
        int begin = 0, end = 0;  // in the text
        TextLook look;
        std::string sprite;  // its name, where the piece is one
        float space = 0;     // em
    };
    std::u16string text;
    std::vector<Piece> pieces;
    std::vector<std::string> links;

    static std::string Literal(std::string_view text);
    static RichText Parse(std::string_view source, bool hasMarks, bool isCapitals, const std::string& language);
};
