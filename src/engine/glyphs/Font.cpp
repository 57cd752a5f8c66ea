/*
 * Loads typefaces, shapes text with HarfBuzz, draws glyphs with FreeType and chooses a face for
 * each character. FontFace::Get opens a face once, for both libraries over the same bytes. Shape
 * gives glyph numbers with advances and offsets in shares of the em, and Draw puts such a glyph
 * into the Atlas at a size in pixels. Fonts::For tries faces in a fixed order by style, character
 * and language. A new language raises the version and empties the Atlas.
 */
#include "engine/glyphs/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ot.h>
#include <unicode/uscript.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <stdexcept>

#include "engine/glyphs/FreeType.h"
#include "engine/glyphs/VectorShape.h"

namespace {

// Where the system keeps its typefaces, in the order in which programs look.
std::string FindFontFile(const std::string& name) {
    const char* shared = std::getenv("XDG_DATA_DIRS");
    // A variable that is set but empty counts as unset.
    std::string folders = shared && *shared ? shared : "/usr/local/share:/usr/share";
    for (std::size_t begin = 0; begin < folders.size();) {
        // The last folder has no colon behind it, so its end is the end of the text. In "/a:/b"
        // the parts are 0 to 2 and 3 to 5, and begin = 6 ends the loop.
        const auto end = std::min(folders.find(':', begin), folders.size());
        const auto folder = std::filesystem::path(folders.substr(begin, end - begin)) / "fonts";
        begin = end + 1;
        // With this a folder that does not exist is simply empty, where the iterator would
        // otherwise throw.
        std::error_code missing;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(
                 folder, std::filesystem::directory_options::skip_permission_denied, missing))
            if (entry.path().stem() == name && entry.path().extension() != ".gz") return entry.path().string();
    }
    throw std::runtime_error("The typeface \"" + name + "\" is not installed");
}

}  // namespace

struct FontFace::Insides {
    std::string name;
    hb_blob_t* data = nullptr;
    hb_font_t* font = nullptr;
    FT_Face face = nullptr;
    float unitsPerEm = 1000;
    float digitWidth = 0;
    ~Insides() {
        // The face and the font read straight from the bytes in `data`, so these go last. When
        // loading breaks off half way, some of the three are still null, which each of the calls
        // accepts.
        FT_Done_Face(face);
        hb_font_destroy(font);
        hb_blob_destroy(data);
    }
};

FontFace::FontFace(std::unique_ptr<Insides> insides) : _insides(std::move(insides)) {}
// Defined here because deleting the Insides needs their full type.
FontFace::~FontFace() = default;

const FontFace& FontFace::Get(const std::string& name, int number) {
    static auto& faces = *new std::map<std::pair<std::string, int>, std::unique_ptr<FontFace>>;
    // The slot exists before the face does. If loading throws, it stays null and the next call
    // tries again.
    auto& found = faces[{name, number}];
    if (found) return *found;
    auto insides = std::make_unique<Insides>();
    // The number keeps faces of one file apart in the Atlas keys that Draw builds.
    insides->name = name + '#' + std::to_string(number);
    const auto file = FindFontFile(name);
    insides->data = hb_blob_create_from_file(file.c_str());
    unsigned length = 0;
    const char* bytes = hb_blob_get_data(insides->data, &length);
    // A file that could not be opened gives an empty blob, which FreeType refuses, so this check
    // covers that as well. FreeType does not copy the bytes.
    if (FT_New_Memory_Face(FreeTypeLibrary(), reinterpret_cast<const FT_Byte*>(bytes), FT_Long(length), number,
                           &insides->face) != 0)
        throw std::runtime_error("The typeface \"" + name + "\" cannot be read");
    auto* face = hb_face_create(insides->data, unsigned(number));
    // The font takes its own reference to the face, so ours is given back at once. With no scale
    // set, HarfBuzz measures in font units, which Shape divides by the em.
    insides->font = hb_font_create(face);
    hb_face_destroy(face);
    insides->unitsPerEm = float(insides->face->units_per_EM);
    found.reset(new FontFace(std::move(insides)));
    return *found;
}

bool FontFace::Has(char32_t character) const { return FT_Get_Char_Index(_insides->face, character) != 0; }
float FontFace::Ascender() const { return float(_insides->face->ascender) / _insides->unitsPerEm; }
float FontFace::Descender() const { return float(_insides->face->descender) / _insides->unitsPerEm; }

std::vector<FontFace::Glyph> FontFace::Shape(std::u16string_view text, int begin, int end, std::string_view language,
                                             bool forColumns, bool isRightToLeft) const {
    auto* buffer = hb_buffer_create();
    // HarfBuzz gets the whole text and shapes only begin to end: letters just outside still decide
    // how those at the edges join. The clusters are therefore places in the whole text, not in the
    // part.
    hb_buffer_add_utf16(buffer, reinterpret_cast<const std::uint16_t*>(text.data()), int(text.size()), unsigned(begin),
                        end - begin);
    hb_buffer_set_language(buffer, hb_language_from_string(language.data(), int(language.size())));
    hb_buffer_set_direction(buffer, isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    // Fills in only what is not set yet, here the script.
    hb_buffer_guess_segment_properties(buffer);
    static constexpr hb_feature_t columnDigits{HB_TAG('t', 'n', 'u', 'm'), 1, HB_FEATURE_GLOBAL_START,
                                               HB_FEATURE_GLOBAL_END};
    hb_shape(_insides->font, buffer, &columnDigits, forColumns ? 1 : 0);
    // Right-to-left glyphs come out in the order seen from left to right; reversed, they follow
    // the text.
    if (isRightToLeft) hb_buffer_reverse(buffer);
    unsigned count = 0;
    const auto* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const auto* places = hb_buffer_get_glyph_positions(buffer, &count);
    std::vector<Glyph> glyphs;
    glyphs.reserve(count);
    for (unsigned i = 0; i < count; ++i) {
        glyphs.push_back({infos[i].codepoint, int(infos[i].cluster), float(places[i].x_advance) / _insides->unitsPerEm,
                          Vec2(places[i].x_offset, places[i].y_offset) / _insides->unitsPerEm});
    }
    hb_buffer_destroy(buffer);
    return glyphs;
}

float FontFace::DigitWidth() const {
    // Measured at the first call, since 0 stands for not yet known. The widest of the ten digits
    // counts, with the digits made for columns.
    if (_insides->digitWidth == 0)
        for (const auto& digit : Shape(u"0123456789", 0, 10, "en", true))
            _insides->digitWidth = std::max(_insides->digitWidth, digit.advance);
    return _insides->digitWidth;
}

const Atlas::Entry& FontFace::Draw(std::uint32_t glyph, float pixelsPerEm, float fraction, float slant,
                                   float blur) const {
    // The bytes of this struct become the key, so it must have no padding, whose contents would be
    // left to chance. Five members of 4 bytes leave none.
    const struct {
        std::uint32_t glyph;
        float size, fraction, slant, blur;
    } look{glyph, pixelsPerEm, fraction, slant, blur};
    std::string key(reinterpret_cast<const char*>(&look), sizeof look);
    key += _insides->name;
    return Atlas::Get(key, [&](Atlas::Bitmap& bitmap) -> Atlas::Entry {
        Atlas::Entry entry;
        // The outline comes in font units. A glyph that cannot be loaded leaves the bitmap empty,
        // and the Atlas remembers that too, so it is not tried again for each text.
        if (FT_Load_Glyph(_insides->face, glyph, FT_LOAD_NO_SCALE) != 0) return entry;
        auto& outline = _insides->face->glyph->outline;
        // Font units to 64ths of a pixel, with more precision on the way than whole units would keep.
        const float scale = pixelsPerEm / _insides->unitsPerEm * 64;
        // At 32 pixels per em and 2048 units the scale is 1, one unit to a 64th of a pixel. A
        // slant of 1/6 moves a point 600 units up by 100 to the right, and a fraction of 0.5 adds
        // 32. The outline is changed in place, which is fine as the next load fills it anew.
        for (short i = 0; i < outline.n_points; ++i) {
            auto& point = outline.points[i];
            const float x = (float(point.x) + slant * float(point.y)) * scale + fraction * 64;
            point = {FT_Pos(std::lround(x)), FT_Pos(std::lround(float(point.y) * scale))};
        }
        bitmap = DrawOutline(outline, entry.offset);
        if (blur > 0) Blur(bitmap, blur, entry.offset);
        return entry;
    });
}

// --------------------------------------------------------------------------------------------------------------- fonts

static struct {
    std::string language = "en";
    int version = 0;
} current;

const std::string& Fonts::Language() { return current.language; }
int Fonts::Version() { return current.version; }
void Fonts::SetLanguage(std::string language) {
    // Setting the same language again must not cost a whole new Atlas.
    if (current.language == language) return;
    current.language = std::move(language);
    ++current.version;
    Atlas::Reset();  // all text is drawn anew
}

// None where it is not installed: what strangers write must not depend on a typeface.
static const FontFace* FindFace(const std::string& name) {
    static auto& known = *new std::map<std::string, const FontFace*>;
    const auto [found, isNew] = known.try_emplace(name, nullptr);
    // A failed search is remembered as null, so the folders are walked only once for each name.
    if (isNew) {
        try {
            found->second = &FontFace::Get(name);
        } catch (const std::runtime_error&) {
        }
    }
    return found->second;
}

// "Arabic": the first one of those that share the character.
static std::string ScriptOf(char32_t character) {
    UScriptCode scripts[32];
    UErrorCode error = U_ZERO_ERROR;
    // More than 32 scripts would be an error, and the name then stays empty.
    const int count = uscript_getScriptExtensions(UChar32(character), scripts, 32, &error);
    std::string name = count > 0 && U_SUCCESS(error) ? uscript_getName(scripts[0]) : "";
    // Typeface files are named without the underscore: Canadian_Aboriginal becomes
    // CanadianAboriginal.
    std::erase(name, '_');
    return name;
}

Fonts::Choice Fonts::For(TextStyle style, char32_t character, std::string_view language) {
    // Indexed by the style's number, so the order must match that of TextStyle.
    static const char* const western[] = {"InterDisplay-BlackItalic", "Inter-Medium", "Inter-SemiBold", "Inter-Bold"};
    constexpr float italic = 1.0f / 6;
    // The italic face has some Cyrillic letters leaning backwards.
    if (style == TextStyle::Display && character >= 0x400 && character < 0x530)
        return {&FontFace::Get("InterDisplay-Black"), italic};
    const auto& first = FontFace::Get(western[int(style)]);
    // Characters below 0x530 stay with the first face even if it lacks them; only later ones go on
    // to the other typefaces.
    if (character < 0x530 || first.Has(character)) return {&first, 0};
    // The faces of one file, in its order.
    static constexpr std::string_view eastern[] = {"ja", "ko", "zh"};
    const std::string weight = style == TextStyle::Display || style == TextStyle::Bold ? "-Bold" : "-Regular";
    // Only the first two letters of the language count: "ja-JP" gives face 0, and a language not
    // in the list gets face 2, as "zh" does. This matters because one character can look different
    // in each of the faces.
    const auto own = std::ranges::find(eastern, language.substr(0, 2));
    const int wanted = own == std::end(eastern) ? 2 : int(own - eastern);
    const auto& second = FontFace::Get("NotoSansCJK" + weight, wanted);
    // This typeface is upright, so the Display style leans it by the slant that Draw applies.
    if (second.Has(character)) return {&second, style == TextStyle::Display ? italic : 0};
    // People also write in scripts that the game has no texts in, and like little pictures.
    for (const auto& name : {"NotoSans" + ScriptOf(character) + weight, std::string("Symbola_hint")})
        if (const auto* face = FindFace(name); face && face->Has(character)) return {face, 0};
    // No face has the character, so the first one shows its sign for a missing glyph.
    return {&first, 0};
}
