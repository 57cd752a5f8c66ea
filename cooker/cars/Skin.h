// The smooth outside of a car, before anything is cut from it.
//
// It is two hulls grown together, the tub and the cabin. A hull is closed by a side, a front, a rear and a top face,
// each a curve that people write; corners between side and front are superellipses. Ridges and hollows are drawn as
// lines or areas in a view of the car.
#pragma once
#include <optional>
#include <string>

#include "cooker/cars/ShapeCurve.h"
#include "engine/data/Fields.h"

namespace cook {

using Path = std::vector<Vec3>;  // along the skin

enum class View { Side, Top, Front, Rear };
ENUM_NAMES(View, Side, Top, Front, Rear)
// Side: (z, y), top: (x, z), front and rear: (x, y).
Vec2 InView(View view, Vec3 place);

struct HullDocument {
    Keys HalfWidth;  // z: half the width
    Keys Section;    // share of the height, floor to top: metres added to the half width
    float Floor = 0.2f;
    Keys Top;                                          // z: height in the middle
    float Crown = 0;                                   // how much lower the top is at its sides
    Keys Nose, Tail;                                   // y: z of the face in the middle
    float FrontCorner = 0.4f, FrontSquareness = 2.8f;  // length of the corner seen from above
    float RearCorner = 0.4f, RearSquareness = 3;
    Keys Edge;  // z: radius between side and top
    FIELDS(HullDocument, HalfWidth, Section, Floor, Top, Crown, Nose, Tail, FrontCorner, FrontSquareness, RearCorner,
           RearSquareness, Edge)
};

// Raises the skin by Height within Flat metres of the line (or inside the area), fading out until Flat + Fade.
struct Ridge {
    View On = View::Side;  // x counts from the middle
    std::vector<Vec2> Line;
    bool IsArea = false;
    float Height = 0.01f, Flat = 0, Fade = 0.05f;
    FIELDS(Ridge, On, Line, IsArea, Height, Flat, Fade)
};

struct WheelArch {
    float z = 0, height = 0.33f, radius = 0.37f, flare = 0.04f;
};

class Hull {
public:
    Hull() = default;
    explicit Hull(const HullDocument& document);
    // Below 0 inside, near the true distance close to the surface. The raises move the four faces outwards.
    float Distance(Vec3 point, float side = 0, float top = 0, float front = 0, float rear = 0) const;

private:
    HullDocument _document;
    ShapeCurve _halfWidth, _section, _top, _nose, _tail, _edge;
};

class Skin {
public:
    Skin(const HullDocument& tub, const HullDocument& cabin, std::vector<Ridge> ridges, std::vector<WheelArch> arches,
         float blend);

    float Distance(Vec3 point) const;
    Vec3 Normal(Vec3 point, float reach = 0.004f) const;  // over so many metres to each side
    // Where the ray leaves the body; it starts inside.
    Vec3 Along(Vec3 origin, Vec3 direction) const;
    // The point that a view shows at a place, on the car's right.
    Vec3 Seen(View view, Vec2 place) const;
    std::optional<Vec3> FindSeen(View view, Vec2 place) const;  // none where the view shows no car

private:
    Hull _tub, _cabin;
    float _cabinFloor;
    std::vector<Ridge> _ridges;
    std::vector<WheelArch> _arches;
    float _blend;
};

}  // namespace cook
