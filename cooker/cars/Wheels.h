// Wheels, tyres and brakes: content/cars/seven.wheels.json. A wheel is drawn for a tyre of radius 0.33 and stands
// upright, its outer side towards +x.
#pragma once
#include <string>

#include "cooker/cars/CarDocument.h"
#include "cooker/cars/CarMesh.h"

namespace cook {

struct WheelDocument {
    std::string Name;
    int Spokes = 5;
    Keys Width;      // radius: half the spoke's width
    Keys Sweep;      // radius: degrees that the spoke is turned on by
    Keys Face;       // radius: how far the spoke lies from the wheel's middle plane
    float Twin = 0;  // degrees between the two blades of a spoke
    int Holes = 0;   // above 0 a closed disc with that many holes
    float HoleRadius = 0.02f, HoleAt = 0.15f;
    float Hub = 0.05f, Lip = 0.012f;
    float Hoop = 0;  // width of a ring that holds the spokes' ends
    CarSurface HubSurface = CarSurface::Spoke;
    Colour HubTint{1, 1, 1};
    bool IsSpinner = false;                                           // the spokes turn by themselves
    Colour RimPaint{0.8f, 0.8f, 0.8f}, SpokePaint{0.8f, 0.8f, 0.8f};  // in its picture
    FIELDS(WheelDocument, Name, Spokes, Width, Sweep, Face, Twin, Holes, HoleRadius, HoleAt, Hub, Lip, Hoop, HubSurface,
           HubTint, IsSpinner, RimPaint, SpokePaint)
};

struct WheelParts {
    CarMesh rim, spokes;  // at the largest rim size
};
inline constexpr int CloseUp = -1;  // a level for pictures
WheelParts BuildWheel(const WheelDocument& document, int level);
inline constexpr float TyreSidewall = 0.15f;  // metres that the height of a tyre's texture stands for
CarMesh BuildTyre(float width, int level);
CarMesh BuildBrake(int level);  // disc and calliper: they do not turn with the wheel

}  // namespace cook
