// The sides of tyres, "wheels/tyres/slab", with their relief, "wheels/tyres/slab_nmao": the surface's slope, metalness
// and how open it is to the light.
#include <algorithm>
#include <cmath>

#include "cooker/Generator.h"
#include "cooker/cars/Lettering.h"
#include "cooker/cars/Pictures.h"
#include "cooker/cars/Wheels.h"
#include "engine/graphics/Texture.h"

namespace cook {

struct TyreDocument {
    std::string Name;
    Colour Band{0, 0, 0, 0}, Rope{0, 0, 0, 0}, Ink{1, 1, 1};
    std::string Word;  // twice round the tyre
    FIELDS(TyreDocument, Name, Band, Rope, Ink, Word)
};

namespace {

constexpr int Width = 1024, Height = 80;
constexpr float Round = 1.82f;    // metres, at the middle of the sidewall
constexpr float Middle = 0.027f;  // metres from the tread to where bands lie
constexpr float PixelSize = TyreSidewall / Height;

struct Print {
    float share = 0;   // how much of it covers the rubber
    float height = 0;  // of the relief, in pixels
    Colour colour{0, 0, 0};
};

// Sharp to within a pixel.
float Cover(float distance) { return std::clamp(0.5f - distance / PixelSize, 0.0f, 1.0f); }

class Sidewall {
public:
    explicit Sidewall(const TyreDocument& tyre) : _tyre(tyre) {
        const float height = 0.022f;
        for (auto& stroke : StrokesOf(tyre.Word, height)) {
            // From the lower left of the word's middle.
            const Vec2 corner{float(tyre.Word.size()) * height * 0.375f - height / 8, height / 2};
            _strokes.push_back({stroke.from - corner, stroke.to - corner});
        }
    }

    // Metres round the tyre and inwards from the tread.
    Print At(Vec2 place) const {
        Print print;
        const float off = place.y - Middle;
        // Ribs where nothing else is: worn a little lighter than the rubber, like the edge that guards the rim.
        const float rib = Cover(std::abs(std::remainder(place.y, 0.012f)) - 0.0012f),
                    guard = Cover(std::abs(place.y - 0.044f) - 0.003f);
        print = {0.3f * rib + 0.5f * guard, 0.4f * rib + guard, Colour{0.32f, 0.32f, 0.35f}};
        if (_tyre.Band.a > 0) Lay(print, std::abs(off) - 0.009f, _tyre.Band);
        if (_tyre.Rope.a > 0) {
            // Two strands that pass over and under each other.
            const float turn = place.x / Round * 44 * 3.14159265f, swing = 0.0052f;
            Lay(print, std::abs(off - swing * std::sin(turn)) - 0.0036f, _tyre.Rope);
            Lay(print, std::abs(off + swing * std::sin(turn)) - 0.0036f, _tyre.Rope);
        }
        if (!_strokes.empty()) {
            const Vec2 at{std::remainder(place.x - Round / 4, Round / 2), -off};
            float nearest = 1;
            for (const auto& [a, b] : _strokes) {
                const Vec2 along = b - a;
                const float t = std::clamp(glm::dot(at - a, along) / glm::dot(along, along), 0.0f, 1.0f);
                nearest = std::min(nearest, glm::length(at - a - along * t));
            }
            Lay(print, nearest - 0.0032f, _tyre.Ink);
        }
        return print;
    }

private:
    static void Lay(Print& print, float distance, const Colour& colour) {
        const float share = Cover(distance);
        if (share <= 0) return;
        print.colour = Mix(print.colour, colour, share);
        print.share = std::max(print.share, share);
        print.height = std::max(print.height, 2 * share);
    }

    const TyreDocument& _tyre;
    std::vector<Stroke> _strokes;
};

void CookTyre(Job& job, const TyreDocument& tyre) {
    const Sidewall sidewall(tyre);
    std::vector<Print> prints;
    for (int y = 0; y < Height; ++y)
        for (int x = 0; x < Width; ++x)
            prints.push_back(sidewall.At({(float(x) + 0.5f) / Width * Round, (float(y) + 0.5f) * PixelSize}));
    const auto heightAt = [&](int x, int y) {
        return prints[std::size_t(std::clamp(y, 0, Height - 1) * Width + (x + Width) % Width)].height;
    };
    const TextureShape shape{.width = Width, .height = Height, .hasMips = true};
    const auto colours = MakeOwned<Texture>(shape), relief = MakeOwned<Texture>(shape);
    colours->Wrap = relief->Wrap = TextureWrap::Repeat;
    auto colour = colours->Pixels().begin(), slope = relief->Pixels().begin();
    const auto byte = [](float share) { return std::uint8_t(std::lround(std::clamp(share, 0.0f, 1.0f) * 255)); };
    for (int y = 0; y < Height; ++y) {
        for (int x = 0; x < Width; ++x) {
            const auto& print = prints[std::size_t(y * Width + x)];
            for (const float part : {print.colour.r, print.colour.g, print.colour.b, print.share})
                *colour++ = byte(part);
            *slope++ = byte(0.5f + 0.15f * (heightAt(x - 1, y) - heightAt(x + 1, y)));
            *slope++ = byte(0.5f + 0.15f * (heightAt(x, y + 1) - heightAt(x, y - 1)));
            *slope++ = 0;
            *slope++ = byte(0.7f + 0.15f * print.height);
        }
    }
    job.Add("wheels/tyres/" + tyre.Name, "texture", colours->Write());
    job.Add("wheels/tyres/" + tyre.Name + "_nmao", "texture", relief->Write());
    PhotographTyre(job, tyre.Name, [&](Vec2 place) {
        const auto print = sidewall.At({(place.x - std::floor(place.x)) * Round, place.y * TyreSidewall});
        return print.colour.WithAlpha(print.share);
    });
}

const bool KnowsTyres = AddGenerator({"tyres", "cars/*.tyres.json", [](Job& job) {
                                          for (const auto& tyre : job.Document<std::vector<TyreDocument>>())
                                              CookTyre(job, tyre);
                                      }});

}  // namespace
}  // namespace cook
