// The typefaces of the interface. Each style has one for Latin, Polish and Cyrillic and, behind it, those of Japanese,
// Korean and Chinese, the current language's first, and those of all other scripts that players write.
#pragma once
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/glyphs/Atlas.h"

enum class TextStyle { Display, Medium, SemiBold, Bold };

class FontFace {
public:
    struct Glyph {
        std::uint32_t number = 0;  // in the face
        int cluster = 0;           // where its text begins
        float advance = 0;         // all in em
        Vec2 offset{0};
    };

    // By the name of its file, without ending: "Inter-Medium". Throws where the system has no such file.
    static const FontFace& Get(const std::string& name, int number = 0);

    bool Has(char32_t character) const;
    // The glyphs of a piece of text in one style and direction, in the order of the text. For numbers that run, digits
    // are drawn for columns.
    std::vector<Glyph> Shape(std::u16string_view text, int begin, int end, std::string_view language,
                             bool forColumns = false, bool isRightToLeft = false) const;
    float DigitWidth() const;  // of the widest one for columns, in em
    // Drawn so that its origin lies at a fraction of a pixel; with a slant and blurred by so many pixels where asked.
    const Atlas::Entry& Draw(std::uint32_t glyph, float pixelsPerEm, float fraction, float slant, float blur) const;

    float Ascender() const;   // in em
    float Descender() const;  // below the line, negative

    ~FontFace();

private:
    struct Insides;
    explicit FontFace(std::unique_ptr<Insides> insides);
    std::unique_ptr<Insides> _insides;
};

class Fonts {
public:
    struct Choice {
        const FontFace* face;
        float slant;  // added where the face has no slanted form of its own
    };
    // The face that has the character.
    static Choice For(TextStyle style, char32_t character, std::string_view language);

    // "en", "ja", "zh"...: decides between the forms that characters have in different languages.
    static const std::string& Language();
    static void SetLanguage(std::string language);
    static int Version();  // differs after the language changed
};
