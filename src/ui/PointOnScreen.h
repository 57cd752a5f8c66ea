// Where the interface stands over a place in the world: pixels from the bottom left, and how deep it lies in the view.
//
// The camera may draw a picture of another size than the screen: its height is the screen's, its middle stays.
#pragma once
#include "engine/input/Devices.h"
#include "engine/render/Camera.h"

inline Vec3 PointOnScreen(const Camera& camera, Vec3 place) {
    const Vec2 screen = Devices::ScreenSize(), picture = camera.TargetSize();
    const Vec3 seen = camera.WorldToScreen(place);
    return {screen * 0.5f + (Vec2(seen) - picture * 0.5f) * (screen.y / picture.y), seen.z};
}
