// A picture, a stack of pictures or the six sides of a cube.
//
// The first row is the top one, and v runs downwards from it, as in picture files. Render textures are the same.
// The pixels lie in main memory until they are dropped; the graphics card gets them when the texture is first drawn.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/graphics/DeviceCopy.h"
#include "engine/math/Math.h"

enum class TextureFormat : std::uint8_t { Rgba8, Rgb8, R8, RgbaFloat, Depth };  // the last one is only drawn into
enum class TextureKind : std::uint8_t { Flat, Array, Cube };
enum class TextureFilter : std::uint8_t { Point, Smooth };
enum class TextureWrap : std::uint8_t { Clamp, Repeat };

int BytesPerPixel(TextureFormat format);

struct TextureShape {
    int width = 1, height = 1;
    TextureFormat format = TextureFormat::Rgba8;
    TextureKind kind = TextureKind::Flat;
    int layers = 1;  // of an array; a cube has six: right, left, top, bottom, front, back
    bool hasMips = false;
    bool isSrgb = false;  // shaders read linear values

    friend bool operator==(const TextureShape&, const TextureShape&) = default;
};

class Texture : public Asset {
public:
    explicit Texture(const TextureShape& shape);  // transparent black
    Texture(const TextureShape& shape, std::vector<std::uint8_t> pixels) : _shape(shape), _pixels(std::move(pixels)) {}

    const TextureShape& Shape() const { return _shape; }
    int Width() const { return _shape.width; }
    int Height() const { return _shape.height; }
    std::string DisplayName() const override { return _name.empty() ? Key() : _name; }
    void SetName(std::string name) { _name = std::move(name); }

    // How it is read between and beyond its pixels. May change at any time.
    TextureFilter Filter = TextureFilter::Smooth;
    TextureWrap Wrap = TextureWrap::Clamp;
    float Anisotropy = 1;

    // Rows from the top, without gaps. After changes say Apply.
    std::span<std::uint8_t> Pixels(int layer = 0);
    std::span<const std::uint8_t> Pixels(int layer = 0) const;
    bool IsReadable() const { return !_pixels.empty(); }
    Colour PixelAt(int x, int y, int layer = 0) const;
    void Apply(bool dropPixels = false);  // dropped ones leave main memory when they have reached the graphics card

    // Built in. The cube is black.
    static Texture& White();
    static Texture& Black();
    static Texture& Clear();
    static Texture& BlackCube();

    // Throw an error that names the texture where the bytes are no picture. PNG and JPEG.
    static Texture* FromImage(const std::string& key, std::string_view bytes, bool hasMips = true);
    std::string ToPng() const;
    std::string ToJpeg(int quality = 75) const;

    // As packs hold it, with layers and settings. In low quality large stacks are read half as fine, and anew when the
    // quality rises.
    static Texture* Read(const std::string& key, std::string_view bytes);
    std::string Write() const;

    // For the graphics device: before the texture is drawn, and when the pixels have arrived.
    void FollowQuality();
    std::vector<std::vector<std::uint8_t>> TakeMips();  // all layers of each smaller size, the largest first
    void PixelsArrived();
    DeviceCopy::Holder OnDevice;

private:
    std::vector<std::vector<std::uint8_t>> MakeMips() const;

    TextureShape _shape;
    std::string _name;
    std::vector<std::uint8_t> _pixels;
    std::vector<std::vector<std::uint8_t>> _mips;  // made by the thread that read it, until they are drawn
    bool _dropsPixels = false;
    bool _isHalved = false;
};
