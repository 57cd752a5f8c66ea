// Around all that a rectangle and what is below it show and feel, in the world: canvases and pointers pass over
// everything that cannot reach the place that they ask for.
#pragma once
#include "engine/ui/RectTransform.h"

class Reach {
public:
    // For the eye it is endless until all of it has been drawn once; pointers need not wait for that.
    static Bounds Of(const RectTransform& rectangle, bool isSeen = true);
    // Whether a child may be found within an area. Asks no child, and holds after Of: for long lists.
    static bool MayTouch(const RectTransform& rectangle, std::size_t child, const Bounds& area);

private:
    static Bounds Measure(const RectTransform& rectangle, bool isSeen, std::vector<Bounds>& children);
};
