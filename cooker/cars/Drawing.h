// Turns what is drawn in a view into paths on the skin.
#pragma once
#include "cooker/cars/CarDocument.h"
#include "cooker/cars/Skin.h"

namespace cook {

// Points at small, even steps. Corners of a closed shape are rounded; one point makes a circle.
std::vector<Vec2> Draw(const std::vector<Vec2>& points, float rounding, bool isClosed = true);
// The shape's corners moved inwards.
std::vector<Vec2> Inset(const std::vector<Vec2>& points, float distance);

// The shape on the car's right, or whole where it lies across the middle.
std::vector<Vec2> OutlineOf(const Drawing& drawing);
Path OnSkin(const Skin& skin, View view, const std::vector<Vec2>& line);
Path Mirrored(Path path);

}  // namespace cook
