// Smaller copies of a picture, for where it is seen from afar. They are made here and not by the graphics driver: one
// without a graphics card would compile a program for each format first, in the middle of a frame.
#pragma once
#include "engine/graphics/Texture.h"

// One layer at half its width and height, each pixel the mean of those that it stands for.
std::vector<std::uint8_t> Halved(std::span<const std::uint8_t> pixels, const TextureShape& shape);
TextureShape HalfOf(TextureShape shape);
