#include "engine/render/Scenery.h"

#include "engine/render/Atmosphere.h"
#include "engine/render/Graphics.h"

namespace {

struct Pictures {
    Owned<RenderTexture> noise, surroundings;
    // What the surroundings were painted with.
    Ref<Texture> panorama;
    Colour sky, lamps;
};
Pictures& ThePictures() {
    static auto& pictures = *new Pictures;
    return pictures;
}

void PaintNoise(Pictures& pictures) {
    pictures.noise = MakeOwned<RenderTexture>(RenderTextureShape{.width = 256, .height = 256, .hasMips = true});
    pictures.noise->SetName("Noise");
    pictures.noise->Wrap = TextureWrap::Repeat;
    Graphics::Blit(nullptr, pictures.noise.get(), MakeOwned<Material>("NoisePicture").get());
    Graphics::GenerateMips(*pictures.noise);
}

void PaintSurroundings(Pictures& pictures) {
    if (!pictures.surroundings) {
        pictures.surroundings = MakeOwned<RenderTexture>(
            RenderTextureShape{.width = 128, .height = 128, .hasMips = true, .kind = TextureKind::Cube});
        pictures.surroundings->SetName("Surroundings");
    }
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
    if (!pictures.noise) PaintNoise(pictures);
    if (!pictures.surroundings || pictures.panorama != atmosphere.Panorama || pictures.sky != atmosphere.Fog ||
        pictures.lamps != atmosphere.Lamps) {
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

void Scenery::Free() { ThePictures() = {}; }
