#include "engine/graphics/ImageFile.h"

#include <fmt/format.h>
#include <png.h>
#include <turbojpeg.h>

#include <memory>
#include <stdexcept>

namespace {

// Pictures come from other players, too. A few bytes may claim to be a huge one.
constexpr std::uint32_t LongestSide = 16384;
constexpr std::uint64_t MostPixels = 1 << 26;          // 8192 x 8192
constexpr std::uint64_t MostPixelsPerByte = 8 * 1032;  // black and white, packed as tightly as it goes
constexpr std::uint64_t MostPixelsInScans = 1 << 28;   // a JPEG may go over its pixels again and again

void CheckSize(std::uint32_t width, std::uint32_t height, std::size_t bytes, std::uint64_t scans = 1) {
    const std::uint64_t pixels = std::uint64_t(width) * height;
    if (pixels == 0 || width > LongestSide || height > LongestSide || pixels > MostPixels ||
        pixels > bytes * MostPixelsPerByte || pixels * scans > MostPixelsInScans)
        throw std::runtime_error(fmt::format("a picture of {} x {} pixels in {} bytes and {} scans cannot be used",
                                             width, height, bytes, scans));
}

png_uint_32 PngFormat(int channels) {
    return channels == 1 ? PNG_FORMAT_GRAY : channels == 3 ? PNG_FORMAT_RGB : PNG_FORMAT_RGBA;
}

struct PngCodec : png_image {
    PngCodec() : png_image{} { version = PNG_IMAGE_VERSION; }
    ~PngCodec() { png_image_free(this); }
};

ImagePixels ReadPng(std::string_view bytes, int channels) {
    PngCodec png;
    const auto fail = [&] { throw std::runtime_error("damaged PNG: " + std::string(png.message)); };
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) fail();
    CheckSize(png.width, png.height, bytes.size());
    png.format = PngFormat(channels);
    ImagePixels image{int(png.width), int(png.height), channels, {}};
    image.pixels.resize(PNG_IMAGE_SIZE(png));
    const png_color black{};
    if (!png_image_finish_read(&png, &black, image.pixels.data(), 0, nullptr)) fail();
    return image;
}

using JpegCodec = std::unique_ptr<void, decltype(&tjDestroy)>;

int JpegFormat(int channels) { return channels == 1 ? TJPF_GRAY : channels == 3 ? TJPF_RGB : TJPF_RGBA; }

ImagePixels ReadJpeg(std::string_view bytes, int channels) {
    const JpegCodec jpeg(tjInitDecompress(), &tjDestroy);
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    const auto fail = [&] { throw std::runtime_error("damaged JPEG: " + std::string(tjGetErrorStr2(jpeg.get()))); };
    int width = 0, height = 0, sampling = 0, space = 0;
    if (tjDecompressHeader3(jpeg.get(), data, bytes.size(), &width, &height, &sampling, &space)) fail();
    std::uint64_t scans = 0;
    constexpr std::string_view scan = "\xff\xda";
    for (auto at = bytes.find(scan); at != bytes.npos; at = bytes.find(scan, at + scan.size())) ++scans;
    CheckSize(std::uint32_t(width), std::uint32_t(height), bytes.size(), scans);
    ImagePixels image{width, height, channels, {}};
    image.pixels.resize(std::size_t(width) * std::size_t(height) * std::size_t(channels));
    if (tjDecompress2(jpeg.get(), data, bytes.size(), image.pixels.data(), width, 0, height, JpegFormat(channels), 0))
        fail();
    return image;
}

}  // namespace

ImagePixels ReadImage(std::string_view bytes, int channels) {
    if (bytes.starts_with("\x89PNG")) return ReadPng(bytes, channels);
    if (bytes.starts_with("\xff\xd8")) return ReadJpeg(bytes, channels);
    throw std::runtime_error("it is no picture (PNG or JPEG)");
}

std::string WritePng(int width, int height, int channels, std::span<const std::uint8_t> pixels) {
    PngCodec png;
    png.width = png_uint_32(width);
    png.height = png_uint_32(height);
    png.format = PngFormat(channels);
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, pixels.data(), 0, nullptr))
        throw std::runtime_error("cannot write a PNG: " + std::string(png.message));
    bytes.resize(size);
    return bytes;
}

std::string WriteJpeg(int width, int height, int channels, std::span<const std::uint8_t> pixels, int quality) {
    const JpegCodec jpeg(tjInitCompress(), &tjDestroy);
    const int sampling = channels == 1 ? TJSAMP_GRAY : TJSAMP_420;
    std::string bytes(tjBufSize(width, height, sampling), '\0');
    auto* data = reinterpret_cast<unsigned char*>(bytes.data());
    unsigned long size = bytes.size();
    if (tjCompress2(jpeg.get(), pixels.data(), width, 0, height, JpegFormat(channels), &data, &size, sampling, quality,
                    TJFLAG_NOREALLOC))
        throw std::runtime_error("cannot write a JPEG: " + std::string(tjGetErrorStr2(jpeg.get())));
    bytes.resize(size);
    return bytes;
}
