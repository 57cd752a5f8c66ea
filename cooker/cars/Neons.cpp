// How the light below cars is spread, "cars/neons/soft_bar": u goes once round the car, v changes with time.
#include <algorithm>
#include <cmath>

#include "cooker/Generator.h"
#include "engine/graphics/Texture.h"

namespace cook {
namespace {

// The argument counts whole turns, not radians, so a mask that multiplies u or v by a whole number
// meets itself at the texture's border.
float Wave(float turns) { return std::sin(turns * 6.2831853f); }
// The ramp from dark to full is where the wave lies within 0.5 / sharpness of 0. At sharpness 12
// that is about 1/75 of a turn, nearly a hard edge; at 2.5 it is visibly soft.
float Edge(float sharpness, float turns) { return std::clamp(sharpness * Wave(turns) + 0.5f, 0.0f, 1.0f); }

// Each mask must stay within 0 to 1, since CookNeons stores it as one byte.
const std::map<std::string, float (*)(Vec2)> Masks{
    {"soft_bar", [](Vec2 place) { return 0.5f + 0.5f * Wave(place.y); }},
    {"three_dashes", [](Vec2 place) { return Edge(2.5f, place.x * 3); }},
    {"half_and_half", [](Vec2 place) { return Edge(12, -place.x); }},
    {"sine_wave", [](Vec2 place) { return 0.5f + 0.5f * Wave(place.x * 2 + 0.2f * Wave(place.y)); }}};

void CookNeons(Job& job) {
    constexpr int Side = 64;
    for (const auto& name : job.Document<std::vector<std::string>>()) {
        const auto mask = Masks.find(name);
        if (mask == Masks.end()) throw std::runtime_error("nobody knows how to draw the neon \"" + name + "\"");
        const auto texture = MakeOwned<Texture>(
            TextureShape{.width = Side, .height = Side, .format = TextureFormat::R8, .hasMips = true});
        // Both u and v run on past 1, which the whole periods of the masks allow without a seam.
        texture->Wrap = TextureWrap::Repeat;
        auto pixel = texture->Pixels().begin();
        for (int y = 0; y < Side; ++y)
            for (int x = 0; x < Side; ++x)
                *pixel++ = std::uint8_t(std::lround(255 * mask->second((Vec2(x, y) + 0.5f) / float(Side))));
        job.Add("cars/neons/" + name, "texture", texture->Write());
    }
}
const bool KnowsNeons = AddGenerator({"neons", "cars/neons.json", CookNeons});

}  // namespace
}  // namespace cook
