// Letters on plates and tyres.
#pragma once
#include <string>

#include "cooker/cars/CarMesh.h"

namespace cook {

// Letters are strokes: from the origin on, to the right and up.
struct Stroke {
    Vec2 from, to;
};
std::vector<Stroke> StrokesOf(const std::string& text, float height);
// Letters of thin strips from the pose's origin on, as read by who looks along its z.
void AddLettering(CarMesh& mesh, const std::string& text, const Pose& pose, float height, const Finish& finish);

}  // namespace cook
