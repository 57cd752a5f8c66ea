// How finely parts are cooked: whatever can be taken off a car has so many levels of detail.
#pragma once
#include <string>
#include <vector>

namespace cook {

class TemplateObject;

constexpr int Levels = 2;
constexpr float Reaches[Levels]{11, 34};  // metres
constexpr float PartTolerance = 0.002f;   // metres that the coarser level of a part may differ by

// The renderers change their level together. Beyond the last reach a single one stands for all of them, or nothing
// does.
void AddLevels(TemplateObject& root, const std::vector<std::string>& renderers, const std::string& far = {});

}  // namespace cook
