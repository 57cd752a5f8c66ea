// Pictures as files hold them: PNG and JPEG.
#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct ImagePixels {
    int width = 0, height = 0;
    int channels = 4;                  // 1, 3 or 4
    std::vector<std::uint8_t> pixels;  // rows from the top, without gaps
};

// Throws std::runtime_error, which says what is wrong, where the bytes are no picture.
ImagePixels ReadImage(std::string_view bytes, int channels = 4);
std::string WritePng(int width, int height, int channels, std::span<const std::uint8_t> pixels);
std::string WriteJpeg(int width, int height, int channels, std::span<const std::uint8_t> pixels, int quality);
