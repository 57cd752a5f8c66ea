/*
 * Moves corners and points from shares of a ware's height to metres on the stage, scales a cord's
 * half width likewise, and leaves the drawing to Stage.
 */
#include "cooker/city/paint/shops/Wares.h"

#include <vector>

namespace cook {

void Spot::Shape(std::initializer_list<Vec2> corners, Vec3 cover) const {
    std::vector<Vec2> placed;
    for (const Vec2& corner : corners) placed.push_back(At(corner.x, corner.y));
    stage.Shape(placed, cover);
}

void Spot::Cord(std::initializer_list<Vec2> points, float half, Vec3 cover) const {
    std::vector<Vec2> placed;
    for (const Vec2& point : points) placed.push_back(At(point.x, point.y));
    stage.Cord(placed, half * height, cover);
}

}  // namespace cook
