// How a room is written down: content/world/rooms/NAME.room.json. Metres and degrees; x right, y up, z ahead, where the
// view lies, from the middle of the floor.
//
// Everything in it is a thing by its name, with its place and its own words:
//
//   { "type": "Chest", "On": "Left", "Place": [3.25, 0, 0.1], "Row": 2, "Step": [1.3, 0, 0], "Paint": "#D8402E" }
//
// Furniture.cpp, Lights.cpp and Structure.cpp beside this file have them all.
#pragma once
#include <memory>
#include <optional>

#include "cooker/city/CityModel.h"

namespace cook {

// Of the array of pictures for rooms, 1024 x 1024 each.
enum class RoomLayer : std::int8_t { Plain, Shine, Timber, Tiles, Marble, Brick, Town, Harbour, Signs, Details, Count };

// What can be seen of a wall or a box.
enum class Cladding { Paint, Timber, Tiles, Marble, Brick, RollerDoor, Mosaic };
ENUM_NAMES(Cladding, Paint, Timber, Tiles, Marble, Brick, RollerDoor, Mosaic)

struct Covering {
    Cladding Of = Cladding::Paint;
    Colour Tint{1, 1, 1};
    float Brightness = 1;
    FIELDS(Covering, Of, Tint, Brightness)

    CityModel::Look Look(Vec2 size) const;  // metres
};

enum class FloorKind { Planks, Tiles, Marble, Water };
ENUM_NAMES(FloorKind, Planks, Tiles, Marble, Water)

// What the open side ahead shows; without a view there is a wall.
enum class RoomView { Nothing, Town, Harbour };
ENUM_NAMES(RoomView, Nothing, Town, Harbour)

enum class RoomSide { Floor, Ceiling, Left, Right, Ahead, Behind };
ENUM_NAMES(RoomSide, Floor, Ceiling, Left, Right, Ahead, Behind)

class Thing {
public:
    // On the floor and the ceiling a place is measured from their middle: right, up, ahead. On a wall from the middle
    // of its foot: along it (ahead or right), up, out into the room, which the thing faces.
    RoomSide On = RoomSide::Floor;
    Vec3 Place{0};
    float Heading = 0;
    bool HasTwin = false;  // its mirror picture on the other side of the room
    int Row = 1;           // so many, a step apart, with its place in their middle
    Vec3 Step{0};
    FIELDS(Thing, On, Place, Heading, HasTwin, Row, Step)

    virtual ~Thing() = default;
    virtual void Build(const struct Site& site) const = 0;
};

// For a car.
struct CarSpot {
    Vec2 Place{0};
    float Heading = 0;
    FIELDS(CarSpot, Place, Heading)
};

struct RoomPlan {
    Vec3 Size{18, 6, 14};  // across, up, deep
    Covering Walls, Ceiling;
    FloorKind Floor = FloorKind::Planks;
    RoomView View = RoomView::Nothing;
    float Opening = 0;  // through which it throws light, as wide as the room where it is 0
    Colour Trim;        // of all frames, beams and fittings
    Colour Lamps;       // the light that they throw
    Colour SoftBoxes;   // mirrored by cars only, as photographers put them up
    // Cameras go round the main car. They see its nose and a flank first: its heading decides what lies behind.
    std::optional<CarSpot> Car;
    std::vector<CarSpot> OwnCars, OtherPlayers;  // the player's other cars, or those of others who are there
    std::vector<std::shared_ptr<Thing>> Things;
    FIELDS(RoomPlan, Size, Walls, Ceiling, Floor, View, Opening, Trim, Lamps, SoftBoxes, Car, OwnCars, OtherPlayers,
           Things)

    void AfterRead() const;  // refuses a room that the game cannot use
};

// A sign's picture is painted for it.
struct SignPicture {
    std::string text;
    Colour letters, frame;
    bool operator==(const SignPicture&) const = default;
};
inline constexpr std::size_t MostSigns = 8;
inline constexpr Vec2 SignShare{0.5f, 0.25f};  // of their layer
inline Vec2 SignCorner(std::size_t number) { return Vec2(number % 2, number / 2) * SignShare; }

// Where a thing is built: z out of its wall, or ahead.
struct Site : Frame3 {
    const RoomPlan& plan;
    CityModel& model;
    std::vector<SignPicture>& signs;  // of all rooms
    Vec3 reach;                       // as far as the room goes: across, up from here, out
    int number;                       // in its row

    CityModel::Look Trim(float share = 1) const { return Painted(plan.Trim, share); }
    Vec3 LampLight() const { return Linear(plan.Lamps); }
    void Throw(Vec3 place, Vec3 light) const { model.Light(place, light, 0); }
    void HangFromCeiling(Vec3 place) const;  // on a cord

    static CityModel::Look Painted(const Colour& colour, float share = 1);
    static CityModel::Look Lit(Vec3 light);
    static CityModel::Look Picture(Detail detail, Vec3 tint = Vec3{1});
};

}  // namespace cook
