// Trees, palms and planters from near. What is seen of them from afar has the same outlines.
#pragma once
#include "cooker/city/near/Foliage.h"

namespace cook {

constexpr float TreeHeight = 5.7f;
Crown CrownOf(std::uint32_t kind);  // each second one is pink

constexpr Vec3 PalmMiddle(0.2f, 4.25f, 0), PalmTop(0.7f, 7.7f, 0);  // of its trunk
struct PalmFan {
    float angle, droop;
};
using PalmFans = std::array<PalmFan, 8>;
PalmFans PalmFansOf(std::uint32_t kind);

void AddCloseTree(CityModel& model, std::uint32_t kind);
void AddClosePalm(CityModel& model, std::uint32_t kind);
void AddClosePlanter(CityModel& model);

}  // namespace cook
