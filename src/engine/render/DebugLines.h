// Coloured lines in the world, for those who build the game. They last for one frame, and show only when they are asked
// for.
#pragma once
#include "engine/math/Math.h"

class DebugLines {
public:
    static bool AreVisible;
    static Colour Tint;  // of the lines that follow
    static void Draw(Vec3 from, Vec3 to);

    static void DrawAll(Vec3 eye);
    static void EndFrame();
};
