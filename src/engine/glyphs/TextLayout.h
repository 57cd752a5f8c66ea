// Where each letter of a text stands.
#pragma once
#include "engine/glyphs/Font.h"
#include "engine/glyphs/RichText.h"

class TextLayout {
public:
    struct Settings {
        TextStyle style = TextStyle::Medium;
        float size = 30;
        Vec2 alignment{0, 0.5f};  // shares of the spare room that lie on its left and above it
        bool wraps = false;
        bool endsInEllipsis = false;
        float shrinksTo = 1;
        int maxLines = 0;
        float lineHeight = 1.25f;
        float tracking = 0;
        bool isCapitals = false;
        bool hasEqualDigits = false;
        bool isRich = true;
        std::string language;
        friend bool operator==(const Settings&, const Settings&) = default;
    };
    struct Glyph {
        const FontFace* face = nullptr;  // none: a sprite or a space
        std::uint32_t number = 0;
        float slant = 0;
        float size = 0;     // units to the em
        float advance = 0;  // units
        Vec2 offset{0};     // from its place in the row
        Vec2 position{0};   // with the offset: of its origin, from the rectangle's top left corner, y upwards
        int character = 0;  // in the text
        int piece = 0;
        int line = 0;
        std::uint8_t level = 0;  // odd: runs from right to left
    };
    struct Line {
        int begin = 0, end = 0;  // characters
        float width = 0;
        float baseline = 0;  // from the rectangle's top, negative
    };

    void SetText(const std::string& source, const Settings& settings);
    void Place(Vec2 room);

    float NaturalWidth() const { return _naturalWidth; }  // of the longest line, unbroken
    float HeightFor(float width);                         // what it takes where it may be that wide
    const RichText& Text() const { return _text; }
    const std::vector<Glyph>& Glyphs() const { return _placed; }
    const std::vector<Line>& Lines() const { return _lines; }
    float LineHeight() const;
    bool IsCut() const { return _isCut; }  // some of it found no room

private:
    void Shape();
    void ShapePiece(int number);
    // Text in one face that runs one way.
    void ShapeRun(int begin, int end, const Fonts::Choice& choice, int piece, std::uint8_t level);
    void FindBreaks();
    void Break(float width, float scale);
    void GrowBack(Vec2 room);
    void EvenOut(float width);
    int EndOfLine(int begin, std::size_t nextBreak, float room) const;
    float Width(int begin, int end) const;  // of these glyphs, without spaces at the end
    void AddEllipsis(Line& line, float width, float scale);

    std::string _source;
    Settings _settings;
    RichText _text;
    std::vector<Glyph> _glyphs;  // in one row, at full size
    std::vector<int> _breaks;    // glyphs before which a line may begin; negative: must
    float _naturalWidth = 0, _longestWord = 0;
    bool _hasRightToLeft = false;

    std::optional<Vec2> _room;
    float _scale = 1;
    bool _isCut = false, _growsWithHeight = false;
    std::vector<Glyph> _placed;
    std::vector<Line> _lines;
};
