/*
 * Turns a text into placed glyphs in two stages. SetText parses the source, shapes its pieces into
 * one row at full size and notes where lines may begin. Place then picks a scale, copies the row
 * into lines and gives the copies their positions. The row itself stays as it was, so Break can be
 * tried again at other widths and scales until the lines suit. SetText forgets the last room, so
 * Place or HeightFor must follow before lines and glyphs are read. The line breaker and the bidi
 * object are shared by all layouts and hold the text last given to them, so layouts must take
 * turns.
 */
#include "engine/glyphs/TextLayout.h"

#include <unicode/ubidi.h>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include <algorithm>
#include <map>
#include <span>

namespace {

// Where lines may end, by the rules of the language. Making one takes long, so each language keeps its own.
UBreakIterator* LineBreaks(const std::string& language) {
    static auto& known = *new std::map<std::string, UBreakIterator*>;
    auto& found = known[language];
    UErrorCode error = U_ZERO_ERROR;
    // A failed open leaves null in the map: the caller then breaks at newlines alone, and the next
    // call tries again.
    if (!found) found = ubrk_open(UBRK_LINE, language.c_str(), nullptr, 0, &error);
    return found;
}

bool IsSpace(char16_t character) { return character == ' ' || character == '\n' || character == 0x3000; }

// Which way the characters run, each piece by itself: what one player writes turns nothing beside it.
std::vector<UBiDiLevel> LevelsOf(std::u16string_view piece) {
    std::vector<UBiDiLevel> levels(piece.size());
    // No character below 0x590 runs from right to left, so level 0 throughout is right and ICU is
    // spared.
    if (std::ranges::all_of(piece, [](char16_t character) { return character < 0x590; })) return levels;
    static auto& bidi = *ubidi_open();
    UErrorCode error = U_ZERO_ERROR;
    ubidi_setPara(&bidi, reinterpret_cast<const UChar*>(piece.data()), int32_t(piece.size()), UBIDI_DEFAULT_LTR,
                  nullptr, &error);
    // On an error the levels stay 0, and the piece runs from left to right.
    if (const auto* found = ubidi_getLevels(&bidi, &error); U_SUCCESS(error))
        std::copy_n(found, levels.size(), levels.begin());
    return levels;
}

// Of one line and piece, from the order of the text into the one that is seen.
void TurnRound(std::span<TextLayout::Glyph> glyphs) {
    std::vector<UBiDiLevel> levels;
    for (const auto& glyph : glyphs) levels.push_back(glyph.level);
    std::vector<int32_t> seen(glyphs.size());
    // Gives for each place on screen the glyph that stands there: levels 0, 1, 1 yield 0, 2, 1.
    // With advances 10, 20, 30 from x = 0, glyph 2 then stands at 10 and glyph 1 at 40.
    ubidi_reorderVisual(levels.data(), int32_t(levels.size()), seen.data());
    // The left edge has to be read before the loop moves the first glyph. The span must not be
    // empty.
    float x = glyphs.front().position.x - glyphs.front().offset.x;
    for (const int32_t number : seen) {
        auto& glyph = glyphs[std::size_t(number)];
        glyph.position.x = x + glyph.offset.x;
        x += glyph.advance;
    }
}

// The little pictures that people write have one colour here. What gives them another skin would be a box beside them;
// in its place comes a character that nobody sees.
void HideSkinTones(std::u16string& text) {
    // A tone and its replacement are both two UTF-16 units long, so the begin and end of the
    // pieces, already set by the parser, stay true. ShapePiece counts the replacement as neutral,
    // so it starts no new run.
    constexpr std::u16string_view tones[] = {u"🏻", u"🏼", u"🏽", u"🏾", u"🏿"}, unseen = u"\U000E0100";
    for (const auto& tone : tones)
        for (std::size_t at = text.find(tone); at != text.npos; at = text.find(tone, at))
            text.replace(at, tone.size(), unseen);
}

}  // namespace

void TextLayout::SetText(const std::string& source, const Settings& settings) {
    if (!_glyphs.empty() && source == _source && settings == _settings) return;
    _source = source;
    _settings = settings;
    _text = RichText::Parse(source, settings.isRich, settings.isCapitals, settings.language);
    HideSkinTones(_text.text);
    // Without this, Place would return early for an unchanged room and keep the lines of the old
    // text.
    _room.reset();
    Shape();
}

float TextLayout::LineHeight() const { return _settings.size * _scale * _settings.lineHeight; }

void TextLayout::Shape() {
    _glyphs.clear();
    _hasRightToLeft = false;
    for (int i = 0; i < int(_text.pieces.size()); ++i) ShapePiece(i);
    FindBreaks();
}

void TextLayout::ShapePiece(int number) {
    const auto& piece = _text.pieces[std::size_t(number)];
    // A sprite or a space becomes a single glyph without a face. Its width is in ems: a sprite at
    // size 30 takes 1.15 * 30 = 34.5 units.
    if (!piece.sprite.empty() || piece.space != 0) {
        const float size = _settings.size * piece.look.size, width = piece.space != 0 ? piece.space : 1.15f;
        _glyphs.push_back({.size = size, .advance = size * width, .character = piece.begin, .piece = number});
        return;
    }
    const auto style = piece.look.isBold && _settings.style != TextStyle::Display ? TextStyle::Bold : _settings.style;
    const auto levels = LevelsOf(
        std::u16string_view(_text.text).substr(std::size_t(piece.begin), std::size_t(piece.end - piece.begin)));
    const auto levelAt = [&](int character) { return levels[std::size_t(character - piece.begin)]; };
    for (int begin = piece.begin; begin < piece.end;) {
        // As far as one face has the characters, and they run the same way.
        const auto level = levelAt(begin);
        Fonts::Choice choice{};
        int end = begin;
        // The first character always joins, since no face is chosen yet, so each round moves on by
        // at least one character.
        while (end < piece.end && levelAt(end) == level) {
            int next = end;
            char32_t character;
            U16_NEXT(_text.text.data(), next, piece.end, character);
            // Spaces, combining marks and invisible characters stay in the run they follow, even
            // if their own face would be another. A mark torn from its letter could not be shaped
            // with it.
            const bool isNeutral = IsSpace(char16_t(character)) || u_getCombiningClass(UChar32(character)) != 0 ||
                                   u_hasBinaryProperty(UChar32(character), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
            const auto own = Fonts::For(style, character, _settings.language);
            if (choice.face && !isNeutral && own.face != choice.face) break;
            if (!choice.face) choice = own;
            end = next;
        }
        ShapeRun(begin, end, choice, number, level);
        begin = end;
    }
}

void TextLayout::ShapeRun(int begin, int end, const Fonts::Choice& choice, int piece, std::uint8_t level) {
    const auto& look = _text.pieces[std::size_t(piece)].look;
    const float size = _settings.size * look.size;
    const bool isRightToLeft = level % 2 == 1;
    _hasRightToLeft |= isRightToLeft;
    for (const auto& shaped :
         choice.face->Shape(_text.text, begin, end, _settings.language, _settings.hasEqualDigits, isRightToLeft)) {
        Glyph glyph{.face = choice.face,
                    .number = shaped.number,
                    .slant = choice.slant,
                    .size = size,
                    .advance = (shaped.advance + _settings.tracking) * size,
                    .offset = shaped.offset * size,
                    .character = shaped.cluster,
                    .piece = piece,
                    .level = level};
        const char16_t character = _text.text[std::size_t(shaped.cluster)];
        const bool isRunning = _settings.hasEqualDigits && character >= '0' && character <= '9';
        const bool isSign = IsSpace(character) || character == '%';  // these stand as close as ever
        if ((look.characterWidth > 0 && !isSign) || isRunning) {
            // The glyph is centred in its fixed cell: an advance of 12 in a cell of 16 moves it
            // right by 2. The cell replaces the whole advance, tracking included, and digits of
            // equal width go before the look's own width.
            const float width = (isRunning ? choice.face->DigitWidth() : look.characterWidth) * size;
            glyph.offset.x += (width - glyph.advance) / 2;
            glyph.advance = width;
        }
        // The newline stays in the row with no width, so that an empty line still has a glyph:
        // "a\n\nb" gives three lines.
        if (character == '\n') glyph.advance = 0, glyph.face = nullptr;
        _glyphs.push_back(glyph);
    }
}

void TextLayout::FindBreaks() {
    _breaks.clear();
    // One more than the characters, because ICU also reports the end of the text as a boundary.
    std::vector<bool> mayBegin(_text.text.size() + 1);
    if (auto* breaks = LineBreaks(_settings.language)) {
        UErrorCode error = U_ZERO_ERROR;
        ubrk_setText(breaks, reinterpret_cast<const UChar*>(_text.text.data()), int32_t(_text.text.size()), &error);
        for (int32_t at = ubrk_first(breaks); at != UBRK_DONE; at = ubrk_next(breaks)) mayBegin[std::size_t(at)] = true;
    }
    int lineStart = 0, wordStart = 0;
    _naturalWidth = _longestWord = 0;
    const auto endWord = [&](int end) {
        _longestWord = std::max(_longestWord, Width(wordStart, end));
        wordStart = end;
    };
    for (int i = 1; i < int(_glyphs.size()); ++i) {
        const int character = _glyphs[std::size_t(i)].character;
        // Glyphs of one cluster share their character, and no line may begin between them.
        if (character == _glyphs[std::size_t(i) - 1].character) continue;
        if (_text.text[std::size_t(character) - 1] == '\n') {
            _naturalWidth = std::max(_naturalWidth, Width(lineStart, i));
            // The sign can carry the meaning because i starts at 1 and is never 0. Absolute values
            // rise along the list, which the binary search in Break needs.
            _breaks.push_back(-i);
            endWord(i);
            lineStart = i;
        } else if (mayBegin[std::size_t(character)]) {
            _breaks.push_back(i);
            endWord(i);
        }
    }
    endWord(int(_glyphs.size()));
    _naturalWidth = std::max(_naturalWidth, Width(lineStart, int(_glyphs.size())));
}

float TextLayout::Width(int begin, int end) const {
    float width = 0, withSpaces = 0;
    for (int i = begin; i < end; ++i) {
        const auto& glyph = _glyphs[std::size_t(i)];
        withSpaces += glyph.advance;
        // Spaces count once something visible follows: advances 10, 10 and a last space of 5 give
        // 20, not 25.
        if (!IsSpace(_text.text[std::size_t(glyph.character)])) width = withSpaces;
    }
    return width;
}

int TextLayout::EndOfLine(int begin, std::size_t nextBreak, float room) const {
    const int count = int(_glyphs.size());
    int end = begin;
    // Keeps the last break that fits. With 40, 90 and 130 units up to the breaks and a room of
    // 100, the line ends at the second. The index past the last break stands for the end of the
    // text.
    for (std::size_t i = nextBreak; i <= _breaks.size(); ++i) {
        const bool isForced = i == _breaks.size() || _breaks[i] < 0;
        const int at = i == _breaks.size() ? count : std::abs(_breaks[i]);
        if (Width(begin, at) > room) break;
        end = at;
        if (isForced) return end;
    }
    if (end > begin) return end;
    // Takes at least one glyph, however narrow the room, or the loop in Break would never end.
    for (end = begin + 1; end < count && Width(begin, end + 1) <= room;) ++end;  // a word longer than the line
    return end;
}

void TextLayout::Break(float width, float scale) {
    _scale = scale;
    _isCut = false;
    _lines.clear();
    _placed.clear();
    // The row is measured at full size, so the room is scaled up instead: 100 units at scale 0.8
    // hold about 125. The small extra keeps a text that was shrunk to fit exactly from wrapping
    // through rounding.
    const float room = (width + 0.01f) / scale;
    const int count = int(_glyphs.size());
    std::size_t next = 0;
    for (int begin = 0; begin < count;) {
        while (next < _breaks.size() && std::abs(_breaks[next]) <= begin) ++next;
        const bool isLast = _settings.maxLines > 0 && int(_lines.size()) + 1 == _settings.maxLines;
        // The last line allowed runs on to the next forced break, so that what is too wide shows
        // up as cut below.
        const int end = EndOfLine(begin, next, _settings.wraps && !isLast ? room : INFINITY);
        Line line{.begin = begin, .end = end, .width = Width(begin, end) * scale};
        for (int i = begin; i < end; ++i) {
            auto glyph = _glyphs[std::size_t(i)];
            glyph.size *= scale, glyph.advance *= scale, glyph.offset *= scale;
            glyph.line = int(_lines.size());
            _placed.push_back(glyph);
        }
        const bool isCut = line.width > width + 0.5f || (isLast && end < count);
        // An end that is neither a known break nor the end of the text lies inside a word.
        const bool isWordCut =
            end < count && !std::ranges::binary_search(_breaks, end, {}, [](int at) { return std::abs(at); });
        // A line that overflows with neither wrapping nor an ellipsis is not reported as cut.
        _isCut |= isWordCut || (isCut && (_settings.endsInEllipsis || _settings.wraps));
        if (_settings.endsInEllipsis && isCut) AddEllipsis(line, width, scale);
        _lines.push_back(line);
        begin = end;
        if (isLast) break;
    }
}

// What wraps after all is only as small as saves a line, or as the height asks for.
void TextLayout::GrowBack(Vec2 room) {
    const float smallest = _scale;
    const auto count = _lines.size();
    const auto isLow = [&] { return room.y <= 0 || float(count) * LineHeight() <= room.y + 0.5f; };
    // Tries from full size downwards and keeps the first scale with as few lines as the smallest
    // had. Two lines at size 30 and line height 1.25 take 75 units; a room 65 high is first met at
    // 0.85, with 63.75.
    for (float scale = 1; scale > smallest; scale -= 0.05f) {
        Break(room.x, scale);
        if (_lines.size() == count && !_isCut && isLow()) return;
    }
    // The trials have overwritten the lines, so they are made once more.
    Break(room.x, smallest);
}

// Lines that stand below each other's middle are as long as each other: none is left with a last short word.
void TextLayout::EvenOut(float width) {
    const auto count = _lines.size();
    float tooNarrow = std::max(width / 2, _longestWord * _scale), fits = width;
    // Halves the gap between a width that needs more lines and one that does not. From 200 and 400
    // at size 30, five rounds bring it to 6.25, below the 7.5 where it stops.
    for (int i = 0; i < 6 && fits - tooNarrow > _settings.size / 4; ++i) {
        const float middle = (tooNarrow + fits) / 2;
        Break(middle, _scale);
        (_lines.size() > count || _isCut ? tooNarrow : fits) = middle;
    }
    // The last trial may have been the one too narrow.
    Break(fits, _scale);
}

void TextLayout::AddEllipsis(Line& line, float width, float scale) {
    const auto& face = *Fonts::For(_settings.style, u'…', _settings.language).face;
    const auto shaped = face.Shape(u"…", 0, 1, _settings.language);
    if (shaped.empty()) return;
    // The copy takes over line, piece and level, so that Place and TurnRound treat the dots as
    // part of the text they follow. Break must have placed the line's glyphs before.
    Glyph dots = _placed.back();
    dots.face = &face;
    dots.slant = 0;
    dots.number = shaped[0].number;
    dots.size = _settings.size * scale;
    dots.advance = shaped[0].advance * dots.size;
    dots.offset = Vec2{0};
    float used = 0;
    for (const auto& glyph : _placed)
        if (glyph.line == dots.line) used += glyph.advance;
    const auto isSpace = [&] { return IsSpace(_text.text[std::size_t(_placed.back().character)]); };
    // Drops glyphs until the dots fit and no space stands before them. With a width of 100, dots
    // of 12 and eleven glyphs of 10, three go and the line is 92 wide. If nothing fits, the dots
    // stand alone.
    while (!_placed.empty() && _placed.back().line == dots.line && (used + dots.advance > width || isSpace())) {
        used -= _placed.back().advance;
        _placed.pop_back();
    }
    _placed.push_back(dots);
    line.width = used + dots.advance;
}

float TextLayout::HeightFor(float width) {
    // This replaces the room and the positions, so Place must be called with the real room before
    // drawing. A height of 0 sets no limit for GrowBack.
    Place({width, 0});
    return float(std::max<std::size_t>(1, _lines.size())) * LineHeight();
}

void TextLayout::Place(Vec2 room) {
    if (_room == room) return;
    const bool isSameWidth = _room && _room->x == room.x;
    _room = room;
    // Height alone changes the lines just where GrowBack had a say; otherwise they are kept and
    // merely moved.
    if (!isSameWidth || _growsWithHeight) {
        constexpr float smallestWord = 0.6f, smallest = 0.7f;  // before a word is broken, or the end is cut
        const auto shareOf = [&](float width) { return width > room.x && room.x > 0 ? room.x / width : 1; };
        // A natural width of 200 in a room of 150 asks for 0.75; with shrinksTo at 0.8 it stays at
        // 0.8 and the rest must wrap or overflow.
        float scale = std::max(shareOf(_naturalWidth), std::min(1.0f, _settings.shrinksTo));
        const bool mayShrink = _settings.wraps && scale < 1;
        // Goes below shrinksTo if the longest word needs it, but not below 0.6: a word of 180 in a
        // room of 120 gives about 0.666.
        if (mayShrink) scale = std::min(scale, std::max(shareOf(_longestWord) * 0.999f, smallestWord));
        Break(room.x, scale);
        while (mayShrink && _isCut && scale > smallest) Break(room.x, scale = std::max(scale - 0.05f, smallest));
        _growsWithHeight = mayShrink && _lines.size() > 1 && !_isCut;
        if (_growsWithHeight) GrowBack(room);
        if (_settings.wraps && _settings.alignment.x == 0.5f && _lines.size() > 1 && !_isCut) EvenOut(room.x);
    }
    const auto& face = *Fonts::For(_settings.style, 'x', _settings.language).face;
    const float lineHeight = LineHeight(), size = _settings.size * _scale;
    const float height = lineHeight * float(_lines.size());
    // y runs upwards, so places below the top are negative: 75 units of text centred in 100 begin
    // at -12.5.
    const float top = -(room.y - height) * _settings.alignment.y;
    // Centres the face's height in the line. Ascender 0.9 and descender -0.3 at size 30 in a line
    // of 37.5 put the baseline 0.75 + 27 = 27.75 below the line's top.
    const float toBaseline = (lineHeight - (face.Ascender() - face.Descender()) * size) / 2 + face.Ascender() * size;
    std::size_t glyph = 0;
    for (std::size_t i = 0; i < _lines.size(); ++i) {
        auto& line = _lines[i];
        line.baseline = top - lineHeight * float(i) - toBaseline;
        float x = (room.x - line.width) * _settings.alignment.x;
        // Goes by the line number in the glyph, since an ellipsis may have changed how many glyphs
        // the line has.
        for (; glyph < _placed.size() && _placed[glyph].line == int(i); ++glyph) {
            auto& placed = _placed[glyph];
            placed.position = Vec2{x, line.baseline} + placed.offset;
            x += placed.advance;
        }
    }
    if (!_hasRightToLeft) return;
    // Levels were found for each piece by itself, so each stretch of one piece in one line is
    // turned alone, after the loop above has set its left edge.
    for (auto begin = _placed.begin(); begin != _placed.end();) {
        const auto end = std::find_if(begin, _placed.end(), [&](const Glyph& other) {
            return other.line != begin->line || other.piece != begin->piece;
        });
        TurnRound({begin, end});
        begin = end;
    }
}
