/*
 * Turns outlines into grey pictures and softens them. DrawOutline finds the whole pixels that an
 * outline touches, lets FreeType fill them and reports where the picture's upper left corner lies;
 * Blur takes such a picture with its offset and grows both. FreeTypeLibrary hands out the one
 * library handle that the drawing needs.
 */
#include "engine/glyphs/FreeType.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>
#include <stdexcept>

// Starts the library at the first call and keeps it. If the start throws, the static stays unset
// and the next call tries again.
FT_LibraryRec_* FreeTypeLibrary() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) throw std::runtime_error("The text library does not start");
        return made;
    }();
    return library;
}

Atlas::Bitmap DrawOutline(FT_Outline_& outline, Vec2& offset) {
    if (outline.n_points == 0) return {};
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    // Rounds outwards to whole pixels, below zero too: a box from -10 to 70 becomes -64 to 128,
    // three pixels.
    const FT_Pos left = box.xMin & ~63, bottom = box.yMin & ~63, right = (box.xMax + 63) & ~63,
                 top = (box.yMax + 63) & ~63;
    Atlas::Bitmap bitmap{int((right - left) / 64), int((top - bottom) / 64), {}};
    offset = {float(left) / 64, float(top) / 64};
    if (bitmap.width <= 0 || bitmap.height <= 0 || bitmap.width > 4096 || bitmap.height > 4096) return {};
    bitmap.coverage.resize(std::size_t(bitmap.width) * std::size_t(bitmap.height));
    // The caller's own outline moves, so that its lower left corner meets the bitmap's origin.
    FT_Outline_Translate(&outline, -left, -bottom);
    FT_Bitmap target{};
    target.rows = unsigned(bitmap.height);
    target.width = unsigned(bitmap.width);
    target.pitch = bitmap.width;
    target.buffer = bitmap.coverage.data();
    target.num_grays = 256;
    target.pixel_mode = FT_PIXEL_MODE_GRAY;
    if (FT_Outline_Get_Bitmap(FreeTypeLibrary(), &outline, &target) != 0) return {};
    return bitmap;
}

void Blur(Atlas::Bitmap& bitmap, float pixels, Vec2& offset) {
    // Three boxes in a row come close to the bell that a blur of this size has.
    const int reach = std::max(1, int(std::lround(pixels * 0.47f))), margin = reach * 3;
    if (bitmap.width == 0) return;
    // Each of the three passes carries coverage further by reach, which is what the margin has
    // room for.
    Atlas::Bitmap grown{bitmap.width + 2 * margin, bitmap.height + 2 * margin, {}};
    grown.coverage.resize(std::size_t(grown.width) * std::size_t(grown.height));
    for (int y = 0; y < bitmap.height; ++y)
        std::copy_n(bitmap.coverage.begin() + y * bitmap.width, bitmap.width,
                    grown.coverage.begin() + (y + margin) * grown.width + margin);
    std::vector<int> line;
    const auto soften = [&](int start, int step, int count) {
        line.resize(std::size_t(count));
        for (int pass = 0; pass < 3; ++pass) {
            for (int i = 0; i < count; ++i) line[std::size_t(i)] = grown.coverage[std::size_t(start + i * step)];
            int sum = 0;
            // A running sum over 2 * reach + 1 pixels. Starting at -reach fills the window before
            // the first result is written; line keeps the old values that the writing replaces.
            for (int i = -reach; i < count; ++i) {
                if (i + reach < count) sum += line[std::size_t(i + reach)];
                if (i - reach - 1 >= 0) sum -= line[std::size_t(i - reach - 1)];
                if (i >= 0) grown.coverage[std::size_t(start + i * step)] = std::uint8_t(sum / (2 * reach + 1));
            }
        }
    };
    for (int y = 0; y < grown.height; ++y) soften(y * grown.width, 1, grown.width);
    for (int x = 0; x < grown.width; ++x) soften(x, grown.width, grown.height);
    offset += Vec2{-margin, margin};
    bitmap = std::move(grown);
}
