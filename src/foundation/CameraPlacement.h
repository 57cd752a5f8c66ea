// How an orbit camera frames its subject, and from where. All offsets of orbit cameras are sums of these.
#pragma once
#include "engine/data/Fields.h"
#include "foundation/MathUtility.h"

// Serves both as a full framing and as an offset to one, so negative parts are valid. The
// operators work part by part and limit nothing: focal lengths 35 and -10 add up to 25.
struct CameraFraming {
    // Lerp and the operators fill the parts by position, so a new or moved part has to be followed
    // there and in FIELDS.
    Vec2 LensShift{0};
    float FocalLength = 0;
    float Tilt = 0;  // degrees about the viewing axis

    // Only declared here, since the struct is not yet complete and cannot hold a value of its own
    // type; the definition follows below it.
    static const CameraFraming Zero;
    static CameraFraming Lerp(const CameraFraming& a, const CameraFraming& b, float t);
    friend CameraFraming operator+(const CameraFraming& a, const CameraFraming& b) {
        return {a.LensShift + b.LensShift, a.FocalLength + b.FocalLength, a.Tilt + b.Tilt};
    }
    // The counterpart of the sum: b + (a - b) gives a again, but for rounding, so a difference can
    // be kept as an offset.
    friend CameraFraming operator-(const CameraFraming& a, const CameraFraming& b) {
        return {a.LensShift - b.LensShift, a.FocalLength - b.FocalLength, a.Tilt - b.Tilt};
    }
    FIELDS(CameraFraming, LensShift, FocalLength, Tilt)
};
// Being inline, it may stand in a header that many sources include and is still one object.
inline const CameraFraming CameraFraming::Zero{};

struct CameraPlacement {
    Vec3 LocalPivotPosition{0};  // in the focus target's space, or the world's where there is none
    Vec2 PitchAndYaw{0};         // degrees
    Vec2 PositionOffset{0};      // along the camera's right and up axes
    float Distance = 0;

    static const CameraPlacement Zero;
    static CameraPlacement Lerp(const CameraPlacement& a, const CameraPlacement& b, float t);
    friend CameraPlacement operator+(const CameraPlacement& a, const CameraPlacement& b) {
        return {a.LocalPivotPosition + b.LocalPivotPosition, a.PitchAndYaw + b.PitchAndYaw,
                a.PositionOffset + b.PositionOffset, a.Distance + b.Distance};
    }
    // Yaw is not brought back into one turn: 10 - 350 gives -340, which still leads back to 10
    // when 350 is added.
    friend CameraPlacement operator-(const CameraPlacement& a, const CameraPlacement& b) {
        return {a.LocalPivotPosition - b.LocalPivotPosition, a.PitchAndYaw - b.PitchAndYaw,
                a.PositionOffset - b.PositionOffset, a.Distance - b.Distance};
    }
    FIELDS(CameraPlacement, LocalPivotPosition, PitchAndYaw, PositionOffset, Distance)
};
inline const CameraPlacement CameraPlacement::Zero{};

// Carries both halves through sums and blends together; each operation passes them on to the
// structs above and adds no rule of its own.
struct CameraFramingPlacementPair {
    CameraFraming Framing;
    CameraPlacement Placement;

    static const CameraFramingPlacementPair Zero;
    static CameraFramingPlacementPair Lerp(const CameraFramingPlacementPair& a, const CameraFramingPlacementPair& b,
                                           float t) {
        // t goes on as it is because both halves clamp it themselves: 1.5 gives b.
        return {CameraFraming::Lerp(a.Framing, b.Framing, t), CameraPlacement::Lerp(a.Placement, b.Placement, t)};
    }
    friend CameraFramingPlacementPair operator+(const CameraFramingPlacementPair& a,
                                                const CameraFramingPlacementPair& b) {
        return {a.Framing + b.Framing, a.Placement + b.Placement};
    }
    friend CameraFramingPlacementPair operator-(const CameraFramingPlacementPair& a,
                                                const CameraFramingPlacementPair& b) {
        return {a.Framing - b.Framing, a.Placement - b.Placement};
    }
    FIELDS(CameraFramingPlacementPair, Framing, Placement)
};
inline const CameraFramingPlacementPair CameraFramingPlacementPair::Zero{};
