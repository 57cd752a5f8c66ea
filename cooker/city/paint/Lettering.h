// Letters as strokes on a grid of 4 x 6, drawn as neon tubes or as paint.
#pragma once
#include <string_view>
#include <vector>

#include "cooker/city/paint/Canvas.h"

namespace cook {

struct Stroke {
    Vec2 from, to;
};

float TextWidth(std::string_view text, float height);
std::vector<Stroke> LayText(std::string_view text, Vec2 bottomLeft, float height, float slant = 0);
void RefuseUnknownLetters(std::string_view text);  // by an exception: documents ask before anything is painted
std::vector<Stroke> StackText(std::string_view text, Vec2 topMiddle, float height);  // letter below letter
std::vector<Stroke> Frame(Canvas::Area area, float inset);

struct Pen {
    Vec3 colour{1};
    float width = 2;  // half of the line's
    float glow = 0;   // how far light spreads around a tube; 0: paint
    float shine = 1;
    Canvas::Area within{0, 0, 1 << 20, 1 << 20};
};
void Draw(Canvas& canvas, const std::vector<Stroke>& strokes, const Pen& pen);

// In the middle of an area, as high as wanted or as its width allows.
void WriteWithin(Canvas& canvas, std::string_view text, Canvas::Area area, float height, Pen pen, float slant = 0);

}  // namespace cook
