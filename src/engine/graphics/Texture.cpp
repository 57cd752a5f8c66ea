#include "engine/graphics/Texture.h"

#include <algorithm>
#include <cstring>

#include "engine/assets/Assets.h"
#include "engine/core/Job.h"
#include "engine/core/Log.h"
#include "engine/data/Bytes.h"
#include "engine/graphics/ImageFile.h"
#include "engine/graphics/Mips.h"
#include "engine/graphics/RenderQuality.h"

namespace {

constexpr std::uint32_t Signature = 0x31584554;  // "TEX1"

int ChannelsOf(TextureFormat format) { return format == TextureFormat::R8 ? 1 : format == TextureFormat::Rgb8 ? 3 : 4; }

std::size_t LayerSize(const TextureShape& shape) {
    return std::size_t(shape.width) * std::size_t(shape.height) * std::size_t(BytesPerPixel(shape.format));
}

std::vector<std::uint8_t> HalfOfLayer(std::span<const std::uint8_t> pixels, const TextureShape& shape) {
    const auto numbers = shape.format == TextureFormat::RgbaFloat ? PixelNumbers::Floats
                         : shape.isSrgb                           ? PixelNumbers::Srgb
                                                                  : PixelNumbers::Plain;
    return Halved(pixels, {shape.width, shape.height}, ChannelsOf(shape.format), numbers);
}
TextureShape HalfOf(TextureShape shape) {
    const IVec2 half = ::HalfOf(IVec2(shape.width, shape.height));
    shape.width = half.x, shape.height = half.y;
    return shape;
}

// With mips, as those that take its place have them: some drivers compile shaders for that.
Texture& BuiltIn(std::uint32_t rgba, std::string name) {
    auto& texture = *Object::New<Texture>(TextureShape{.width = 2, .height = 2, .hasMips = true});
    texture.SetName(std::move(name));
    for (int pixel = 0; pixel < 4; ++pixel) std::memcpy(&texture.Pixels()[pixel * sizeof rgba], &rgba, sizeof rgba);
    return texture;
}

const bool AreKindsKnown = [] {
    Assets::RegisterKind(
        "texture", [](const std::string& key, std::string bytes) -> Asset* { return Texture::Read(key, bytes); },
        Assets::MadeBy::Reader);
    for (const auto* ending : {"png", "jpg"})
        Assets::RegisterKind(
            ending, [](const std::string& key, std::string bytes) -> Asset* { return Texture::FromImage(key, bytes); },
            Assets::MadeBy::Reader);
    return true;
}();

}  // namespace

int BytesPerPixel(TextureFormat format) { return format == TextureFormat::RgbaFloat ? 16 : ChannelsOf(format); }

Texture::Texture(const TextureShape& shape) : _shape(shape) {
    _pixels.resize(LayerSize(shape) * std::size_t(shape.layers));
}

std::span<std::uint8_t> Texture::Pixels(int layer) {
    return {_pixels.data() + LayerSize(_shape) * std::size_t(layer), LayerSize(_shape)};
}
std::span<const std::uint8_t> Texture::Pixels(int layer) const { return const_cast<Texture*>(this)->Pixels(layer); }

Colour Texture::PixelAt(int x, int y, int layer) const {
    if (!IsReadable()) return {0, 0, 0, 0};
    x = std::clamp(x, 0, _shape.width - 1);
    y = std::clamp(y, 0, _shape.height - 1);
    const auto* pixel =
        Pixels(layer).data() + std::size_t(y * _shape.width + x) * std::size_t(BytesPerPixel(_shape.format));
    if (_shape.format == TextureFormat::RgbaFloat) {
        Colour colour;
        std::memcpy(&colour, pixel, sizeof colour);
        return colour;
    }
    const auto part = [&](int index) { return float(pixel[index]) / 255; };
    switch (ChannelsOf(_shape.format)) {
        case 1:
            return {part(0), 0, 0, 1};
        case 3:
            return {part(0), part(1), part(2), 1};
        default:
            return {part(0), part(1), part(2), part(3)};
    }
}

void Texture::Apply(bool dropPixels) {
    _mips.clear();
    _dropsPixels = dropPixels;
    if (OnDevice) OnDevice->isOutdated = true;
}
std::vector<std::vector<std::uint8_t>> Texture::MakeMips() const {
    std::vector<std::vector<std::uint8_t>> mips;
    if (!_shape.hasMips) return mips;
    for (auto larger = _shape; larger.width > 1 || larger.height > 1; larger = HalfOf(larger)) {
        const std::span<const std::uint8_t> pixels = mips.empty() ? _pixels : mips.back();
        const std::size_t size = LayerSize(larger);
        std::vector<std::uint8_t> smaller;
        smaller.reserve(LayerSize(HalfOf(larger)) * std::size_t(_shape.layers));
        for (std::size_t start = 0; start < pixels.size(); start += size)
            std::ranges::copy(HalfOfLayer(pixels.subspan(start, size), larger), std::back_inserter(smaller));
        mips.push_back(std::move(smaller));
    }
    return mips;
}
std::vector<std::vector<std::uint8_t>> Texture::TakeMips() {
    return _mips.empty() ? MakeMips() : std::exchange(_mips, {});
}

void Texture::PixelsArrived() {
    if (_dropsPixels) std::vector<std::uint8_t>().swap(_pixels);
}

Texture& Texture::White() {
    static auto& texture = BuiltIn(0xffffffff, "White");
    return texture;
}
Texture& Texture::Black() {
    static auto& texture = BuiltIn(0xff000000, "Black");
    return texture;
}
Texture& Texture::Clear() {
    static auto& texture = BuiltIn(0, "Clear");
    return texture;
}
Texture& Texture::BlackCube() {
    static auto& texture = *[] {
        auto* cube = Object::New<Texture>(
            TextureShape{.width = 2, .height = 2, .kind = TextureKind::Cube, .layers = 6, .hasMips = true});
        cube->SetName("Black cube");
        return cube;
    }();
    return texture;
}

Texture* Texture::FromImage(const std::string& key, std::string_view bytes, bool hasMips) {
    try {
        auto image = ReadImage(bytes);
        const TextureShape shape{.width = image.width, .height = image.height, .hasMips = hasMips};
        auto* texture = Object::New<Texture>(shape, std::move(image.pixels));
        texture->_mips = texture->MakeMips();
        return texture;
    } catch (const std::runtime_error& error) {
        throw AssetError(key, error.what());
    }
}

std::string Texture::ToPng() const {
    return WritePng(_shape.width, _shape.height, ChannelsOf(_shape.format), Pixels());
}
std::string Texture::ToJpeg(int quality) const {
    return WriteJpeg(_shape.width, _shape.height, ChannelsOf(_shape.format), Pixels(), quality);
}

std::string Texture::Write() const {
    ByteWriter out;
    out.Add(Signature);
    out.Add(std::uint16_t(_shape.width));
    out.Add(std::uint16_t(_shape.height));
    out.Add(std::uint16_t(_shape.layers));
    out.Add(_shape.format);
    out.Add(_shape.kind);
    out.Add(std::uint8_t(_shape.hasMips));
    out.Add(std::uint8_t(_shape.isSrgb));
    out.Add(Filter);
    out.Add(Wrap);
    out.Add(Anisotropy);
    for (int layer = 0; layer < _shape.layers; ++layer) {
        if (_shape.format == TextureFormat::RgbaFloat)
            out.AddList(Pixels(layer));
        else
            out.AddText(WritePng(_shape.width, _shape.height, ChannelsOf(_shape.format), Pixels(layer)));
    }
    return std::move(out.bytes);
}

static bool IsReadHalved(const TextureShape& shape) {
    return RenderQuality::IsLow() && shape.kind == TextureKind::Array && shape.format == TextureFormat::Rgba8 &&
           shape.hasMips && shape.width >= 1024;
}

// Pictures are unpacked side by side.
static std::vector<std::uint8_t> ReadLayers(ByteReader& in, const TextureShape& shape, bool isHalved) {
    using Pixels = std::vector<std::uint8_t>;
    std::vector<Pixels> layers(std::size_t(shape.layers));
    std::vector<std::exception_ptr> errors(layers.size());
    {
        std::vector<Job> jobs;
        for (std::size_t i = 0; i < layers.size(); ++i) {
            if (shape.format == TextureFormat::RgbaFloat) {
                layers[i] = in.GetList<std::uint8_t>();
                continue;
            }
            jobs.emplace_back([&layer = layers[i], &error = errors[i], &shape, isHalved, image = in.GetText()] {
                try {
                    layer = ReadImage(image, ChannelsOf(shape.format)).pixels;
                    if (isHalved && layer.size() == LayerSize(shape)) layer = HalfOfLayer(layer, shape);
                } catch (...) {
                    error = std::current_exception();
                }
            });
        }
    }
    for (const auto& error : errors)
        if (error) std::rethrow_exception(error);
    const std::size_t size = LayerSize(shape) / (isHalved ? 4 : 1);
    if (std::ranges::any_of(layers, [&](const Pixels& layer) { return layer.size() != size; }))
        throw std::runtime_error("the texture is damaged: a layer has another size");
    if (layers.size() == 1) return std::move(layers.front());
    Pixels pixels;
    pixels.reserve(layers.size() * size);
    for (auto& layer : layers) {
        pixels.insert(pixels.end(), layer.begin(), layer.end());
        Pixels().swap(layer);
    }
    return pixels;
}

Texture* Texture::Read(const std::string& key, std::string_view bytes) {
    try {
        ByteReader in(bytes);
        if (in.Get<std::uint32_t>() != Signature) throw std::runtime_error("it is no texture");
        TextureShape shape;
        shape.width = in.Get<std::uint16_t>();
        shape.height = in.Get<std::uint16_t>();
        shape.layers = in.Get<std::uint16_t>();
        const auto choice = [&]<class T>(T last) {
            const auto value = in.Get<std::uint8_t>();
            if (value > std::uint8_t(last)) throw std::runtime_error("the texture is damaged: an unknown setting");
            return T(value);
        };
        shape.format = choice(TextureFormat::RgbaFloat);
        shape.kind = choice(TextureKind::Cube);
        shape.hasMips = choice(std::uint8_t(1)) != 0;
        shape.isSrgb = choice(std::uint8_t(1)) != 0;
        const auto filter = choice(TextureFilter::Smooth);
        const auto wrap = choice(TextureWrap::Repeat);
        const auto anisotropy = in.Get<float>();
        if (shape.width == 0 || shape.height == 0 || shape.layers == 0 ||
            (shape.kind == TextureKind::Cube && shape.layers != 6))
            throw std::runtime_error("the texture is damaged: it has no size");

        const bool isHalved = IsReadHalved(shape);
        auto pixels = ReadLayers(in, shape, isHalved);
        if (isHalved) shape = HalfOf(shape);
        auto* texture = Object::New<Texture>(shape, std::move(pixels));
        texture->_isHalved = isHalved;
        texture->Filter = filter;
        texture->Wrap = wrap;
        texture->Anisotropy = anisotropy;
        // Only the graphics card reads them; code looks at maps of light, which are seen from nowhere afar.
        if (shape.hasMips) texture->Apply(true);
        texture->_mips = texture->MakeMips();
        return texture;
    } catch (const std::runtime_error& error) {
        throw AssetError(key, error.what());
    }
}

void Texture::FollowQuality() {
    if (!_isHalved || RenderQuality::IsLow()) return;
    _isHalved = false;
    try {
        const Owned<Texture> whole(Read(Key(), Assets::Reader()(Key()).bytes));
        OnDevice.reset();
        _shape = whole->_shape;
        _pixels = std::move(whole->_pixels);
        _mips = std::move(whole->_mips);
    } catch (const AssetError& error) {
        Log::Warning(std::string("It stays half as fine. ") + error.what());
    }
}
