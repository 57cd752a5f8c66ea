// The pictures that the graphics device paints by itself: the sky, what cars mirror, and the noise of wet ground. They
// are painted anew when the atmosphere changes.
#pragma once

class Atmosphere;

class Scenery {
public:
    static void Prepare(const Atmosphere& atmosphere);  // and gives them to the shaders
};
