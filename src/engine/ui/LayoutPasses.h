// Works out the layouts of a canvas that have changed, the outer ones first. A layout is a chain of groups, one in the
// other; a rectangle without a group ends it.
#pragma once
#include <vector>

#include "engine/ui/RectTransform.h"

class LayoutPasses {
public:
    explicit LayoutPasses(SceneObject& canvas) : _canvas(canvas) {}
    // Says whether there was anything to do.
    bool Run();

private:
    void Collect(SceneObject& object, RectTransform* chain);
    static void Measure(RectTransform& rectangle, int axis);
    static void Place(RectTransform& rectangle, int axis);

    SceneObject& _canvas;
    std::vector<RectTransform*> _roots;
};
