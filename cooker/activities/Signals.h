// Signs of light on the street: gates of races, start lines of challenges, rings on the ground. The shader of
// content/gameplay/Signal.glsl draws them.
#pragma once
#include "engine/graphics/MeshData.h"

namespace cook {

// All stand on the ground at the origin and face those who come, whose way leads forwards.
MeshData MakeRaceGate();
MeshData MakeGatePlate();  // over the gate, with room for an icon
MeshData MakeRing(float radius);
MeshData MakeBarrier(float width);   // across a closed road
constexpr float StartHalfWidth = 7;  // metres
MeshData MakeStartLine();            // with arrows that light up one after another

}  // namespace cook
