// How cameras treat this particular car. It sits on the car's root.
#pragma once
#include "engine/scene/SceneObject.h"
#include "foundation/CameraPlacement.h"

class CarCameraOverrides final : public Component {
public:
    CameraFramingPlacementPair OrbitCameraOffset;  // added while the orbit camera looks at this car
    Ref<SceneObject> GameplayCameraAnchor;         // followed by the driving camera in place of the car
    FIELDS(CarCameraOverrides, OrbitCameraOffset, GameplayCameraAnchor)
};
