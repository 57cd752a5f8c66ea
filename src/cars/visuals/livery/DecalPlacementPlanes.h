// Where the livery editor lets decals lie: squares about the car, each knowing its neighbours.
#pragma once
#include "foundation/PosAndRot.h"
#include "gamedata/items/DecalCategory.h"

// The square from -0.5 to 0.5 in its object's x and y. Decals on it are thrown along its z.
class DecalPlacementPlane final : public Component {
public:
    Ref<DecalPlacementPlane> TopConnection, BottomConnection, LeftConnection, RightConnection;
    float ProjectDistance = 2.5f;  // how deep
    bool SetDecalCategoryOnEnter = false;
    DecalCategory CategoryOnEnter = DecalCategory::None;
    FIELDS(DecalPlacementPlane, TopConnection, BottomConnection, LeftConnection, RightConnection, ProjectDistance,
           SetDecalCategoryOnEnter, CategoryOnEnter)

    Vec3 TopEdge() const { return Owner().ToWorld({0, 0.5f, 0}); }
    Vec3 BottomEdge() const { return Owner().ToWorld({0, -0.5f, 0}); }
    Vec3 LeftEdge() const { return Owner().ToWorld({-0.5f, 0, 0}); }
    Vec3 RightEdge() const { return Owner().ToWorld({0.5f, 0, 0}); }

    bool CanNavigateUp() const { return bool(TopConnection); }
    bool CanNavigateDown() const { return bool(BottomConnection); }
    bool CanNavigateLeft() const { return bool(LeftConnection); }
    bool CanNavigateRight() const { return bool(RightConnection); }

    Vec3 SnapToPlane(Vec3 worldPosition) const;  // the nearest point of the square
    void SnapToPlane(SceneObject& target, bool position, bool rotation) const;

    void MirrorConnectionsToConnectedPlanes();  // for authors: every way leads back, too
};

class DecalPlacementPlanesContainer final : public Component {
public:
    std::vector<Ref<DecalPlacementPlane>> Planes;
    bool SetDecalCategoryOnEnter = false;  // for planes that set none
    DecalCategory CategoryOnEnter = DecalCategory::None;
    FIELDS(DecalPlacementPlanesContainer, Planes, SetDecalCategoryOnEnter, CategoryOnEnter)

    struct Aligned {
        Ref<DecalPlacementPlanesContainer> Container;
        Ref<DecalPlacementPlane> Plane;
    };
    // The plane that faces most like the pose, none where all face away.
    static Aligned TryGetMostAlignedPlane(const PosAndRot& posAndRot,
                                          const std::vector<Ref<DecalPlacementPlanesContainer>>& containers);
};
