// Photographs car parts for the cards in shops and garage: a dark plate behind, one key light over the camera's left
// shoulder, a cold light from behind that draws the edges.
#pragma once
#include <functional>
#include <span>
#include <string>

#include "cooker/cars/CarMesh.h"
#include "engine/core/Object.h"

class Texture;

namespace cook {

// What the car is painted with. Colours are linear.
struct Coat {
    Vec3 paint{0.7f}, rim{0.55f}, spoke{0.55f}, calliper{0.1f};
    float metalness = 0, smoothness = 0.75f, pearlescence = 0;
    Vec3 trim{0};  // makes what takes no paint brighter
};
Vec3 LinearOf(const Colour& colour);

// The lens is long, and `reach` is half the width of what it sees at the target.
struct Shot {
    Vec3 target{0};
    float turn = 35;   // degrees round the target, 0 from the front, towards the car's right
    float raise = 10;  // degrees above the ground
    float reach = 2.5f;
};

class Studio {
public:
    static constexpr int Width = 256, Height = 160;

    // `light` is one value for each corner of each face, or empty.
    void Add(const CarMesh& mesh, const Coat& coat, std::span<const float> light = {}, const Pose& pose = {},
             Vec3 scale = Vec3{1});

    Vec2 Footprint{0};                         // half the size of what shades the ground, none at 0
    std::function<Vec3(Vec2)> Glow;            // light on the ground at x and z
    std::function<Colour(Vec2)> TyreSidewall;  // what is printed on it, as far as it covers the rubber

    Owned<Texture> Photograph(const Shot& shot) const;

private:
    struct Vertex {
        Vec3 position, normal;
        Vec2 metres;
        float light;
    };
    struct Piece {
        Vertex corners[3];
        Finish finish;
        int coat;
    };
    struct Sample;
    Vec3 Shade(const Sample& sample, Vec3 eye, Vec3 key) const;
    Vec3 Backdrop(Vec2 place, Vec3 eye, Vec3 direction) const;

    std::vector<Piece> _pieces;
    std::vector<Coat> _coats;
};

}  // namespace cook
