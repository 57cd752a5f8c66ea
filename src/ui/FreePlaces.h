// Where the views of the screen leave room: no control lies there and nothing to read.
#pragma once
#include <vector>

#include "engine/math/Math.h"

class Canvas;

class FreePlaces {
public:
    explicit FreePlaces(const Canvas& layer);  // as the views below it stand now
    bool Has(Rect place) const;                // in pixels of the screen

    static std::vector<const Canvas*> ViewsBelow(const Canvas& layer);  // the highest first

private:
    std::vector<Rect> _taken;
};
