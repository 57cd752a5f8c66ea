/*
 * Lays out marked-up text and draws it as quads. Changes through the setters mark the label dirty;
 * Prepare then hands text and style to the TextLayout once, and again when the fonts change.
 * Layout places that result in the current rectangle, which FillMesh, LinkAt and carets rely on,
 * while the size wishes need just the prepared text. Glyph places count from the upper left corner
 * of the rectangle, with y growing upwards.
 */
#include "engine/ui/Label.h"

#include <unicode/ustring.h>

#include "engine/glyphs/Sprite.h"
#include "engine/glyphs/TextLayout.h"

REGISTER_TYPE(Label);

// Constructor and destructor stand here because the header merely declares TextLayout, and the
// unique_ptr needs the whole type to delete it.
Label::Label() : _layout(std::make_unique<TextLayout>()) {}
Label::~Label() = default;

std::string Label::Literal(std::string_view text) { return RichText::Literal(text); }

template<class Value>
void Label::Set(Value& value, const Value& wanted) {
    // An equal value costs no new layout, so setters may be called every frame.
    if (value == wanted) return;
    value = wanted;
    MarkDirty();
}
void Label::SetText(std::string text) { Set(_text, text); }
void Label::SetSize(float size) { Set(_size, size); }
void Label::SetAlignment(ChildAlignment alignment) { Set(_alignment, alignment); }

void Label::SetPreprocessor(Preprocessor preprocess) {
    // Functions can't be compared, so this marks the label dirty each time. The result is kept:
    // when a preprocessor would answer differently for the same text, MarkDirty has to be called.
    _preprocess = std::move(preprocess);
    MarkDirty();
}

void Label::MarkDirty() {
    _isPrepared = false;
    // New text may want another size as well as another mesh, so both are marked.
    SetLayoutDirty();
    SetVerticesDirty();
}

TextLayout& Label::Prepare() {
    // The version catches fonts that changed while the label itself did not.
    if (_isPrepared && _fontsVersion == Fonts::Version()) return *_layout;
    _layout->SetText(_preprocess ? _preprocess(_text) : _text,
                     {.style = _style,
                      .size = _size,
                      .alignment = SharesOf(_alignment),
                      .wraps = _wraps,
                      .endsInEllipsis = _overflow == TextOverflow::Ellipsis,
                      .shrinksTo = _shrinksTo,
                      .maxLines = _maxLines,
                      .lineHeight = _lineHeight,
                      .tracking = _tracking,
                      .isCapitals = _isCapitals,
                      .hasEqualDigits = _isRunning,
                      .isRich = _isRich,
                      .language = _language.empty() ? Fonts::Language() : _language});
    _fontsVersion = Fonts::Version();
    _isPrepared = true;
    return *_layout;
}

const TextLayout& Label::Layout() {
    auto& layout = Prepare();
    // Placed at every call, since the rectangle can change its size without making the text dirty.
    layout.Place(Rectangle().Size());
    return layout;
}

std::string Label::VisibleText() {
    const auto& wide = Prepare().Text().text;
    // A UTF-16 unit takes at most three bytes in UTF-8, and a surrogate pair four for its two
    // units, so the buffer suffices before it is cut to the real length.
    std::string text(wide.size() * 3, '\0');
    std::int32_t length = 0;
    UErrorCode error = U_ZERO_ERROR;
    u_strToUTF8(text.data(), std::int32_t(text.size()), &length, wide.data(), std::int32_t(wide.size()), &error);
    text.resize(std::size_t(length));
    return text;
}

std::string Label::LinkAt(Vec2 screenPoint) {
    const auto point = Rectangle().ScreenToLocal(screenPoint);
    if (!point) return {};
    const Rect area = Rectangle().GetRect();
    const auto& layout = Layout();
    const Vec2 place = *point - Vec2{area.x, area.Top()};
    for (const auto& glyph : layout.Glyphs()) {
        const int link = layout.Text().pieces[std::size_t(glyph.piece)].look.link;
        // The band that counts reaches from 0.3 line heights below the baseline to 0.8 above it: 9
        // and 24 for a line height of 30.
        const float above = place.y - layout.Lines()[std::size_t(glyph.line)].baseline;
        if (link >= 0 && place.x >= glyph.position.x && place.x < glyph.position.x + glyph.advance &&
            above > -layout.LineHeight() * 0.3f && above < layout.LineHeight() * 0.8f)
            return layout.Text().links[std::size_t(link)];
    }
    return {};
}

// Words may be cut or wrapped, numbers only shrink.
float Label::Min(int axis) {
    if (axis == 1) return Preferred(axis);
    // A running number that prefers 100 and may shrink to 0.5 needs at least 50. The cap keeps the
    // minimum from exceeding the preferred width.
    return _isRunning ? Preferred(axis) * std::min(1.0f, _shrinksTo) : 0;
}
float Label::Preferred(int axis) {
    // A hair more than it takes, so that rounding never breaks or shrinks it.
    if (axis == 0) return std::ceil(Prepare().NaturalWidth() * 8 + 0.5f) / 8;
    // The height follows from the width the rectangle has now, so the width must be placed before
    // this is asked.
    return Prepare().HeightFor(Rectangle().Size().x);
}

void Label::FillMesh(UiMesh& mesh) {
    const auto& layout = Layout();
    const Rect area = Rectangle().GetRect();

    const auto draw = [&](const TextLayout::Glyph& glyph, Colour colour, float pixels, float blur, Vec2 offset) {
        // From here on in pixels of this pass. A column of 10.3 becomes 10.25 and 10.9 becomes 11,
        // so there are four images of a letter at most for its place between pixels.
        const Vec2 place = (glyph.position + offset) * pixels;
        // Letters stand on whole pixels; between two they have four places.
        const float column = std::floor(place.x * 4 + 0.5f) / 4, fraction = column - std::floor(column);
        const auto& entry = glyph.face->Draw(glyph.number, glyph.size * pixels, fraction, glyph.slant, blur);
        if (entry.width == 0) return;
        // The fraction is already in the letter's image, so the quad itself starts on a whole
        // pixel and stays sharp.
        const Vec2 corner = Vec2{std::floor(column), std::round(place.y)} + entry.offset;
        mesh.AddQuad({area.x + corner.x / pixels, area.Top() + (corner.y - float(entry.height)) / pixels,
                      float(entry.width) / pixels, float(entry.height) / pixels},
                     {entry.uv.x, entry.uv.y, entry.uv.z - entry.uv.x, entry.uv.w - entry.uv.y}, colour);
    };
    // The label's alpha multiplies in every case, so fading the label fades marked text too. An
    // alpha mark replaces that of the colour mark: 0.25 in a label at 0.5 gives 0.125.
    const auto colourOf = [&](const TextLayout::Glyph& glyph) {
        const auto& look = layout.Text().pieces[std::size_t(glyph.piece)].look;
        Colour colour = look.colour ? *look.colour : GetColour();
        if (look.colour) colour.a *= GetColour().a;
        if (look.alpha) colour.a = *look.alpha * GetColour().a;
        return colour;
    };
    const float pixels = PixelsPerUnit();
    if (_shadow.a > 0) {
        // A soft one shows no more when it is drawn coarsely, and takes a fraction of the room.
        constexpr float softest = 8;  // pixels
        // Halves the resolution until the blur is below 16 pixels. A blur of 20 units at 2 pixels
        // each is 40 pixels; 40 / 8 = 5 rounds down to the power 4, so it is drawn at 0.5 pixels
        // per unit with a blur of 10.
        const float coarse = pixels / std::exp2(std::floor(std::log2(std::max(1.0f, _shadowBlur * pixels / softest))));
        // All shadows come before the first letter, so none falls on a neighbour. Sprites cast
        // none.
        for (const auto& glyph : layout.Glyphs())
            if (glyph.face)
                draw(glyph, _shadow.WithAlpha(_shadow.a * colourOf(glyph).a), coarse, _shadowBlur * coarse,
                     _shadowOffset);
    }
    for (const auto& glyph : layout.Glyphs()) {
        if (glyph.face) {
            draw(glyph, colourOf(glyph), pixels, 0, Vec2{0});
            continue;
        }
        const auto& name = layout.Text().pieces[std::size_t(glyph.piece)].sprite;
        // A glyph without a face stands for a sprite; without a name or a known sprite nothing is
        // drawn.
        const auto* sprite = name.empty() ? nullptr : Sprite::InText(name);
        if (!sprite) continue;
        // As high as a capital letter and a little more, in its middle.
        const Vec2 place = glyph.position + Vec2{glyph.size * 0.05f, -glyph.size * 0.16f};
        // For a size of 100 the square is 105 wide and reaches from 16 below the glyph's position
        // to 89 above it.
        sprite->Draw(mesh, {area.x + place.x, area.Top() + place.y, glyph.size * 1.05f, glyph.size * 1.05f},
                     colourOf(glyph), pixels, {area.x, area.Top()});
    }
}
