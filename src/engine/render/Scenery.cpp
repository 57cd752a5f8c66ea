#include "engine/render/Scenery.h"

#include "engine/graphics/Graphics.h"
#include "engine/render/Atmosphere.h"

namespace {

Owned<RenderTexture> MakePicture(const char* name, const RenderTextureShape& shape) {
    auto picture = MakeOwned<RenderTexture>(shape);
    picture->SetName(name);
    return picture;
}

struct Pictures {
    Owned<RenderTexture> noise = MakePicture("Noise", {.width = 1024, .height = 1024, .hasMips = true});
    Owned<RenderTexture> surroundings =
        MakePicture("Surroundings", {.width = 128, .height = 128, .hasMips = true, .kind = TextureKind::Cube});
    // What the surroundings were painted with.
    Ref<Texture> panorama;
    Colour sky, lamps;
};
Pictures& ThePictures() {
    static auto& pictures = *new Pictures;
    return pictures;
}

void PaintNoise(RenderTexture& noise) {
    noise.Wrap = TextureWrap::Repeat;
    Graphics::Blit(nullptr, &noise, MakeOwned<Material>("NoisePicture").get());
    Graphics::GenerateMips(noise);
}

void PaintSurroundings(Pictures& pictures) {
    const auto paint = MakeOwned<Material>("Surroundings");
    paint->SetTexture("_Panorama", pictures.panorama.Get());
    paint->SetColour("_PlainSky", pictures.panorama ? Colour{0, 0, 0} : pictures.sky);
    paint->SetColour("_LampColour", pictures.lamps);
    for (int face = 0; face < 6; ++face) {
        paint->SetInt("_Face", face);
        Graphics::SetActiveTarget(pictures.surroundings.get(), face);
        Graphics::Fill(*paint);
    }
    Graphics::GenerateMips(*pictures.surroundings);
}

}  // namespace

void Scenery::Prepare(const Atmosphere& atmosphere) {
    auto& pictures = ThePictures();
    const auto active = Ref(Graphics::ActiveTarget());
    if (!pictures.noise->IsDrawn()) PaintNoise(*pictures.noise);
    if (!pictures.surroundings->IsDrawn() || pictures.panorama != atmosphere.Panorama ||
        pictures.sky != atmosphere.Fog || pictures.lamps != atmosphere.Lamps) {
        pictures.panorama = atmosphere.Panorama;
        pictures.sky = atmosphere.Fog;
        pictures.lamps = atmosphere.Lamps;
        PaintSurroundings(pictures);
    }
    Graphics::SetActiveTarget(active.Get());
    static const PropertyId Noise = "_Noise", Surroundings = "_Surroundings";
    Graphics::Globals().SetTexture(Noise, pictures.noise.get());
    Graphics::Globals().SetTexture(
        Surroundings, atmosphere.Surroundings ? atmosphere.Surroundings.Get() : pictures.surroundings.get());
}
