// Lamp posts and traffic lights as one sees them from three metres.
#pragma once
#include "cooker/city/CityModel.h"

namespace cook {

// How high they are: beside the roads in the order of their kinds, at corners, and those that carry traffic lights.
constexpr float PostHeights[] = {8.5f, 8.8f, 7.6f, 5.2f, 8, 9, 5.9f};
constexpr std::uint32_t CornerPost = 5, SignalPost = 6;

// A foot with a small door, and a round shaft.
void AddPost(CityModel& model, float height);
// Three lamps in their box, which hangs around the origin.
void AddSignalHead(CityModel& model, bool isGreen);

}  // namespace cook
