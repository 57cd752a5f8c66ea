// An eye in the scene. It looks along its object's forward axis.
#pragma once
#include <array>
#include <optional>

#include "engine/graphics/RenderTexture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"

enum class CameraKind : std::uint32_t { Game = 1, Scene = 2, Preview = 4, Vr = 8, Reflection = 16 };
ENUM_NAMES(CameraKind, Game, Scene, Preview, Vr, Reflection)

struct Lens {
    float FieldOfView = 60;   // degrees from bottom to top
    float FocalLength = 0;    // millimetres; above 0 it gives the field of view, as the sensor fills the width
    Vec2 SensorSize{36, 24};  // millimetres
    Vec2 Shift{0};            // moves the frame by shares of the sensor
    FIELDS(Lens, FieldOfView, FocalLength, SensorSize, Shift)
};

// Wet ground mirrors in the plane that touches the road.
struct GroundPlane {
    Vec3 Point{0};
    Vec3 Normal{0, 1, 0};
    float HeightAt(Vec3 place) const;  // straight below or above it

    // Of the road before an eye; none where there is none. Whoever knows the world's shapes gives it: the physics.
    static inline std::optional<GroundPlane> (*Before)(const SceneObject& eye) = nullptr;
};

class Camera final : public ListedComponent<Camera> {
public:
    ::Lens Lens;
    float Near = 0.25f, Far = 3200;
    CameraKind Kind = CameraKind::Game;
    LayerMask CullingMask = ~0u;
    std::array<float, 32> LayerReach{};  // how far it sees the things of a layer; 0: as far as anything
    int Order = 0;                       // low ones are drawn first
    bool IsOverlay = false;              // over what is there: no sky, no reflections, no post-processing
    bool IsPortrait = false;             // a photo: its edges are fine, also where that is slow
    bool GoesAnywhere = false;           // also where nobody drives: nothing counts as hidden from there
    Ref<RenderTexture> Target;           // none: the screen
    FIELDS(Camera, Lens, Near, Far, Kind, CullingMask, LayerReach, Order, IsOverlay, IsPortrait, GoesAnywhere, Target)

    // The first that draws the game to the screen.
    static Camera* Main();

    float VerticalFieldOfView() const;  // degrees
    Vec2 TargetSize() const;            // pixels
    Mat4 View() const;
    Mat4 Projection() const;
    // Pixels, or shares, from the bottom left; z is the distance along the view, negative behind the eye.
    Vec3 WorldToScreen(Vec3 point) const;
    Vec3 WorldToViewport(Vec3 point) const;

    // How fast it moves, in metres a second, evened out; jumps do not count. The pipeline asks once a frame.
    float MeasureSpeed();
    // The ground before it, evened out as well: all that a wet road shows would jump where its slope changes.
    GroundPlane FollowGround();

private:
    Vec3 _lastPosition{0};
    float _speed = 0;
    std::optional<GroundPlane> _ground;
};
