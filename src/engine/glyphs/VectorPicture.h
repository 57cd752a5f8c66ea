// A drawing made of filled and stroked shapes, as artists write it in SVG: paths, circles, ellipses, rectangles, groups
// with transforms, and linear gradients. Anything else in a document is refused by name.
#pragma once
#include "engine/glyphs/UiMesh.h"
#include "engine/glyphs/VectorShape.h"

struct VectorPicture {
    struct Stop {
        float place = 0;
        Colour colour;
    };
    struct Layer {
        VectorShape shape;       // in the picture's units, y downwards
        bool takesTint = false;  // drawn in the colour that the picture is shown with
        std::vector<Stop> fill;  // more than one: a gradient
        Vec2 gradientFrom{0}, gradientTo{0};
    };
    Vec2 size{24};
    std::vector<Layer> layers;

    bool IsIcon() const;  // all of it takes the tint
    // How much of each pixel an icon covers when it has this height.
    Atlas::Bitmap DrawIcon(float pixelsHigh, Vec2 fraction, Vec2& offset) const;
    // Eight bits each for red, green, blue and alpha, not multiplied, from the top left.
    std::vector<std::uint8_t> DrawColours(int width, int height) const;

    // Throws std::runtime_error, which names the element.
    static VectorPicture FromSvg(std::string_view text);
};
