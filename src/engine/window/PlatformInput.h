// Turns the platform's events into the state of the devices.
#pragma once
#include "engine/math/Math.h"

union SDL_Event;

class PlatformInput {
public:
    // The size in pixels, and how many there are to a unit of the platform's own.
    static void Take(const SDL_Event& event, Vec2 screen, Vec2 pixelsPerUnit);
    static void FollowWriting(Vec2 screen, Vec2 pixelsPerUnit);  // letters come only while somebody writes
    static void FindDevices();
};
