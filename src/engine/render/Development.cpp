#include "engine/render/Development.h"

#include <algorithm>

#include "engine/graphics/Graphics.h"
#include "engine/graphics/RenderQuality.h"
#include "engine/graphics/ShaderPrograms.h"
#include "engine/graphics/TemporaryTexture.h"
#include "engine/input/Devices.h"
#include "engine/render/Volume.h"

namespace {

const PropertyId Step = "_Step", SpeedBlur = "_SpeedBlur", BlursSpeed = "_SPEED_BLUR", SmoothsEdges = "_SMOOTH_EDGES";

// On the street; what photos ask for besides comes with them.
const bool AreChoicesKnown = ShaderPrograms::Expect("Develop", []() -> ShaderPrograms::Choices {
    if (RenderQuality::IsLow()) return {{}};
    if (RenderQuality::IsSparing()) return {{SmoothsEdges}, {SmoothsEdges, BlursSpeed}};
    return {{}, {BlursSpeed}};
});

TemporaryTexture Shrink(const RenderTexture& source, IVec2 size, Vec2 step, bool takesGlow) {
    static auto& plain = *Object::New<Material>("Shrink");
    static auto& glowing = *[] {
        auto* material = Object::New<Material>("Shrink");
        material->SetKeyword("_GLOW", true);
        return material;
    }();
    auto& material = takesGlow ? glowing : plain;
    TemporaryTexture result({.width = std::max(size.x, 1), .height = std::max(size.y, 1)});
    material.SetVector(Step, Vec4(step, 0, 0));
    Graphics::Blit(&source, result.Get(), &material);
    return result;
}

// Away from the middle, as the edges of the view rush past.
TemporaryTexture Smear(const RenderTexture& source, IVec2 size, float strength) {
    static auto& material = *Object::New<Material>("Smear");
    TemporaryTexture result({.width = size.x, .height = size.y});
    material.SetFloat(SpeedBlur, strength);
    Graphics::Blit(&source, result.Get(), &material);
    return result;
}

void Blur(RenderTexture& texture, float radius) {
    static auto& material = *Object::New<Material>("Blur");
    const Vec2 texel = 1.0f / Vec2(texture.Width(), texture.Height());
    const TemporaryTexture other({.width = texture.Width(), .height = texture.Height()});
    material.SetVector(Step, {radius * texel.x, 0, 0, 0});
    Graphics::Blit(&texture, other.Get(), &material);
    material.SetVector(Step, {0, radius * texel.y, 0, 0});
    Graphics::Blit(other.Get(), &texture, &material);
}

// What blooms: close around bright places, and far.
TemporaryTexture GlowOf(const RenderTexture& picture, Vec2 screen) {
    const IVec2 quarter(screen / 4.0f);
    const auto close = Shrink(picture, quarter, 1.0f / screen, true),
               wide = Shrink(*close, quarter / 4, 1.0f / Vec2(quarter), false);
    Blur(*wide, 1.5f);
    static auto& material = *Object::New<Material>("Glow");
    material.SetTexture("_Wide", wide.Get());
    TemporaryTexture glow({.width = close->Width(), .height = close->Height()});
    Graphics::Blit(close.Get(), glow.Get(), &material);
    return glow;
}

// From 50 km/h on, most at 200.
float SmearAt(float speed) {
    if (RenderQuality::IsLow()) return 0;
    const float haste = std::clamp((speed - 14) / 42, 0.0f, 1.0f) * 0.45f;
    return haste * float(Volume::Current<SpeedBlurOverride>().Intensity);
}

// What lies out of focus takes its colours from the result.
TemporaryTexture SetFocus(Material& material, const RenderTexture& picture, Vec2 screen) {
    TemporaryTexture blurred = Shrink(picture, IVec2(screen / 2.0f), 0.5f / screen, false);
    for (const float radius : {1.0f, 2.2f}) Blur(*blurred, radius);
    const auto focus = Volume::Current<DepthOfFieldOverride>();
    material.SetTexture("_Depth", picture.Depth());
    material.SetTexture("_Blurred", blurred.Get());
    material.SetVector("_Focus", {focus.Start, focus.End, focus.FocusPreview, 0});
    // The projection backwards.
    const Mat4 projection = Graphics::Projection();
    material.SetVector("_DepthToMetres", {-projection[3][2] / 2, (1 + projection[2][2]) / 2, 0, 0});
    return blurred;
}

// Before a coarse picture is enlarged, and its steps with it.
TemporaryTexture SmoothEdges(const RenderTexture& picture) {
    static auto& material = *Object::New<Material>("AlongEdges");
    TemporaryTexture result({.width = picture.Width(), .height = picture.Height()});
    Graphics::Blit(&picture, result.Get(), &material);
    return result;
}

}  // namespace

void Develop(const RenderTexture& picture, RenderTexture* target, float speed) {
    static const PropertyId Bloom = "_Bloom", BloomIntensity = "_BloomIntensity", Vignette = "_Vignette",
                            Smeared = "_Smeared", FilmGrain = "_FilmGrain";
    static auto& material = *Object::New<Material>("Develop");
    const Vec2 screen = target ? Vec2{target->Width(), target->Height()} : Devices::ScreenSize();

    const float bloom = RenderQuality::IsLow() ? 0 : float(Volume::Current<BloomOverride>().Intensity);
    const auto glow = bloom > 0 ? GlowOf(picture, screen) : TemporaryTexture{};
    material.SetTexture(Bloom, glow.Get());
    material.SetFloat(BloomIntensity, bloom);
    material.SetFloat(Vignette, Volume::Current<VignetteOverride>().Intensity);

    const float smear = SmearAt(speed);
    TemporaryTexture smeared;
    const float coarser = RenderQuality::IsSparing() ? 3 : 2;
    if (smear > 0) smeared = Smear(picture, glm::max(IVec2(screen / coarser), IVec2{1}), smear);
    material.SetTexture(Smeared, smeared.Get());
    material.SetKeyword(BlursSpeed, smear > 0);
    material.SetKeyword(SmoothsEdges, !RenderQuality::IsLow() && picture.Samples() == 1);

    const float grain = Volume::Current<FilmGrainOverride>().Intensity;
    material.SetFloat(FilmGrain, grain);
    material.SetKeyword("_FILM_GRAIN", grain > 0);

    TemporaryTexture blurred;
    if (picture.Depth()) blurred = SetFocus(material, picture, screen);
    material.SetKeyword("_DEPTH_OF_FIELD", picture.Depth() != nullptr);
    TemporaryTexture smooth;
    if (RenderQuality::IsLow()) smooth = SmoothEdges(picture);
    Graphics::Blit(smooth.Get() ? smooth.Get() : &picture, target, &material);
}
