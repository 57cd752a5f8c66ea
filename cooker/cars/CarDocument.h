// How a car's body is written down: content/cars/NAME.car.json. Metres; x from the middle outwards, y up, z forward
// from halfway between the axles. Lines are drawn in a view of the car: side (z, y), top (x, z), front and rear (x, y).
#pragma once
#include <string>

#include "cars/simulation/CarTuning.h"
#include "cars/visuals/CarSurface.h"
#include "cooker/cars/Skin.h"

ENUM_NAMES(CarSurface, Paint, Glass, Trim, Metal, Headlight, Taillight, Tyre, Dark, Neon, Chrome, BrakeLight,
           ReverseLight, Rim, Spoke, Calliper, Exhaust, Plain, Gap)

namespace cook {

// One point makes a circle of the radius Rounding.
struct Drawing {
    View On = View::Front;
    std::vector<Vec2> Points;
    float Rounding = 0.01f;
    bool IsMiddle = false;  // the right half of a shape across the middle; else its twin comes on the left
    FIELDS(Drawing, On, Points, Rounding, IsMiddle)
};

// A piece that stands on the skin or on the floor of a recess.
struct Inlay : Drawing {
    float Rise = 0.01f;
    float Ring = 0;  // above 0 only an edge that wide
    CarSurface Surface = CarSurface::Trim;
    Colour Tint{0.05f, 0.05f, 0.06f};
    int Repeat = 1;
    Vec2 Step{0};
    FIELDS_OF_DERIVED(Inlay, Drawing, Rise, Ring, Surface, Tint, Repeat, Step)
};

enum class Panel { Body, Bonnet, Front, Tail, Rear };
ENUM_NAMES(Panel, Body, Bonnet, Front, Tail, Rear)

// Lamps, grilles, intakes, handles: a hole in a panel with a floor, and what lies in it. Without depth there is no
// hole.
struct Recess : Drawing {
    Panel In = Panel::Front;
    float Depth = 0;
    CarSurface Surface = CarSurface::Dark;
    Colour Tint{0.03f, 0.03f, 0.035f};
    std::vector<Inlay> Inlays;
    FIELDS_OF_DERIVED(Recess, Drawing, In, Depth, Surface, Tint, Inlays)
};

enum class WindowPlace { Front, Sides, Rear };
ENUM_NAMES(WindowPlace, Front, Sides, Rear)

struct Window : Drawing {
    Panel In = Panel::Body;
    WindowPlace Place = WindowPlace::Sides;
    float Seal = 0.016f;  // black edge
    FIELDS_OF_DERIVED(Window, Drawing, In, Place, Seal)
};

// Where the panels are cut apart.
struct CutDocument {
    float FrontFloor = 0.17f, RearFloor = 0.2f, SkirtFloor = 0.16f, SkirtTop = 0.27f;
    Vec2 BonnetCorner{0.7f, 1.7f};  // in the top view, where bonnet, bumper and wing meet
    float BonnetFront = 1.8f;       // z in the middle
    Vec2 CowlCorner{0.68f, 0.9f};
    float Cowl = 1.05f;
    float FrontGap = 40, RearGap = 40;  // degrees on the arch, up from its outer end, where the bumpers begin
    std::vector<Vec2> FrontGapVia, RearGapVia;
    Vec2 BootCorner{0.65f, -1.8f};
    float Boot = -1.9f;
    float BumperTop = 0.62f;  // height of the line between tail and rear bumper
    FIELDS(CutDocument, FrontFloor, RearFloor, SkirtFloor, SkirtTop, BonnetCorner, BonnetFront, CowlCorner, Cowl,
           FrontGap, RearGap, FrontGapVia, RearGapVia, BootCorner, Boot, BumperTop)
};

struct MirrorDocument {
    Vec3 At{0.86f, 0.95f, 0.55f};
    Vec3 Size{0.1f, 0.065f, 0.05f};
    float Squareness = 0.7f;
    FIELDS(MirrorDocument, At, Size, Squareness)
};

struct ExhaustDocument {
    Vec2 At{0.5f, 0.25f};  // in the rear view
    Vec2 Size{0.045f, 0.045f};
    FIELDS(ExhaustDocument, At, Size)
};

struct InteriorDocument {
    std::vector<float> SeatRows;              // z of the seats' backs
    float SeatBase = 0.3f, Dashboard = 0.6f;  // height of the cushions, z of the windscreen's foot
    FIELDS(InteriorDocument, SeatRows, SeatBase, Dashboard)
};

// Heights on the middle line where the maker's badge sits; 0 for none. The side badge is given in the side view.
struct BadgeDocument {
    std::string Shape;  // gull, wave, bolt
    float Front = 0, Rear = 0;
    Vec2 Side{0};
    FIELDS(BadgeDocument, Shape, Front, Rear, Side)
};

// Its size stands in content/definitions/cars/sizes.json, where its driving has it from, too.
struct CarDocument : CarSize {
    std::string Name, Size;
    float TyreRadius = 0.32f, TyreWidth = 0.22f, ArchGap = 0.035f;
    Vec2 Flare{0.03f, 0.04f};  // front, rear
    HullDocument Tub, Cabin;
    float Blend = 0.03f;
    float AxisHeight = 0.52f;  // of a line inside the whole body, from nose to tail
    std::vector<Ridge> Ridges;
    CutDocument Cuts;
    std::vector<Drawing> Grooves;  // doors, boot lid, fuel flap
    std::vector<Window> Windows;
    std::vector<Recess> Details;
    MirrorDocument Mirror;
    std::vector<ExhaustDocument> Exhausts;
    std::string PlateText;
    float PlateAt = 0.5f;  // height on the rear bumper
    InteriorDocument Interior;
    BadgeDocument Badges;
    float WingHeight = 0.35f;
    Colour Paint;  // and the wheel it wears in its pictures
    std::string Wheel;
    bool IsShowCar = false;  // stands in the pictures of what all cars share
    FIELDS(CarDocument, Name, Size, TyreRadius, TyreWidth, ArchGap, Flare, Tub, Cabin, Blend, AxisHeight, Ridges, Cuts,
           Grooves, Windows, Details, Mirror, Exhausts, PlateText, PlateAt, Interior, Badges, WingHeight, Paint, Wheel,
           IsShowCar)
};

CarDocument ReadCar(class Job& job);

}  // namespace cook
