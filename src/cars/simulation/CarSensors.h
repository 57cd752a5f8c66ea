// What a car feels its surroundings with: the box that touches walls, below it the air cushion that keeps the body off
// the ground, and a ray down each corner for a wheel. All of it fills one volume; the origin is the middle of its
// bottom.
#pragma once
#include "cars/simulation/SimulatorStates.h"
#include "engine/physics/Collider.h"
#include "engine/scene/LayerSet.h"

struct AirCushionDetectorInfo {
    Percent Size;       // the share of the height, from below, that is air cushion
    Percent EdgeInset;  // how much narrower and shorter than the volume it is
    FIELDS(AirCushionDetectorInfo, Size, EdgeInset)
};

struct WheelDetectorInfo {
    float WheelAndSuspensionLength = 0;              // from the top of the air cushion's height downwards
    Percent FrontBackEdgeInset, LeftRightEdgeInset;  // how far the rays stand inside the corners
    FIELDS(WheelDetectorInfo, WheelAndSuspensionLength, FrontBackEdgeInset, LeftRightEdgeInset)
};

class CarSensors final : public Component {
public:
    struct Box {
        Vec3 Offset{0};  // its centre
        Vec3 Size{0};
    };
    struct WheelDetector {
        Vec3 Origin{0};
        float AirCushionBufferLength = 0;
        float Length = 0;
    };

    Box GetBoxColliderOffsetAndSize() const;
    Box GetAirCushionOffsetAndSize() const;
    WheelDetector GetWheelDetectorOriginAndLength(WheelIdentifier wheelIdentifier) const;
    LayerMask DrivableSurfaceLayerMask() const { return _drivableSurfaceLayerMask; }
    BoxCollider* GetBoxCollider() const { return _boxCollider.Get(); }

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    FIELDS(CarSensors, _boxCollider, _totalColliderSize, _physicMaterial, _airCushionDetector, _wheelDetectors,
           _drivableSurfaceLayerMask)

private:
    friend class CarTuner;
    Ref<BoxCollider> _boxCollider;
    Vec3 _totalColliderSize{0};
    PhysicsMaterial _physicMaterial;
    AirCushionDetectorInfo _airCushionDetector;
    WheelDetectorInfo _wheelDetectors;
    LayerSet _drivableSurfaceLayerMask;
};
