// Smaller copies of a picture, for where it is seen from afar. They are made here and not by the graphics driver: one
// without a graphics card would compile a program for each format first, in the middle of a frame.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/math/Math.h"

enum class PixelNumbers { Plain, Srgb, Floats };  // bytes, but for the last

IVec2 HalfOf(IVec2 size);
// Each pixel is the mean of those that it stands for.
std::vector<std::uint8_t> Halved(std::span<const std::uint8_t> pixels, IVec2 size, int channels, PixelNumbers numbers);
