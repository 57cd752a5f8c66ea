// How the camera goes around something: each point of the orbit has its placement. One asset for whole cars, one for
// each place that takes a part.
//
// A point of the orbit is given in shares of a full turn: (0, 0) is the bottom left, (1, 1) the top right.
#pragma once
#include "engine/assets/DataAsset.h"
#include "foundation/CameraPlacement.h"

struct BeautyCameraPropertyBlendTree {
    CameraFramingPlacementPair TopLeft, TopRight, BottomLeft, BottomRight;
    FIELDS(BeautyCameraPropertyBlendTree, TopLeft, TopRight, BottomLeft, BottomRight)

    CameraFramingPlacementPair Blend(Vec2 point) const;
};

// Bends the camera near a point, less and less towards the end of its range.
struct BeautyCameraOffsetZone {
    enum class ZoneTypes { Horizontal, Vertical, Radial };

    CameraFramingPlacementPair Offset;
    Vec2 ZonePosition{0};
    float ZoneRange = 0.1f;
    ZoneTypes ZoneType = ZoneTypes::Horizontal;
    FIELDS(BeautyCameraOffsetZone, Offset, ZonePosition, ZoneRange, ZoneType)

    CameraFramingPlacementPair GetForPosition(Vec2 point, bool wrapX, bool wrapY) const;
};
ENUM_NAMES(BeautyCameraOffsetZone::ZoneTypes, Horizontal, Vertical, Radial)

class BeautyCameraControllerSettings final : public DataAsset {
public:
    Vec3 Sensitivity{60, 60, 0.5f};  // 360ths of a turn for each inch of a drag; zoom for each inch of a pinch
    float InitialX = 0, InitialY = 0;
    bool WrapX = true, WrapY = false;
    CameraFramingPlacementPair BaseSettings;  // always
    CameraFramingPlacementPair ZoomOffset;    // zoomed in all the way
    BeautyCameraPropertyBlendTree OffsetSettingsBlendTree;
    std::vector<BeautyCameraOffsetZone> OffsetZones;
    FIELDS(BeautyCameraControllerSettings, Sensitivity, InitialX, InitialY, WrapX, WrapY, BaseSettings, ZoomOffset,
           OffsetSettingsBlendTree, OffsetZones)

    CameraFramingPlacementPair At(Vec2 point, float zoom) const;
    // Within a turn, for axes that go around.
    Vec2 Wrap(Vec2 point) const;
};
