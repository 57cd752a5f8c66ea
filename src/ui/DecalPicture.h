// What decals are shown by in the interface: their artwork on the picture beside it, in the picture's colour. Decals
// that hold the distance to their edge are drawn sharp.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/ui/Fitters.h"
#include "engine/ui/Image.h"
#include "ui/effects/GraphicEffect.h"

class DecalPicture : public GraphicEffect {
public:
    Material* ModifiedMaterial(Material* base) override;
    FIELDS(DecalPicture, _decalImagePreviewShader, _image, _aspectRatioFitter)

protected:
    void Show(const AssetReference<Texture>& artwork, float aspectRatio, bool treatAsSdf);
    void ShowNothing();  // in the proportions that it had

private:
    void WriteValues(Material& material) const override;
    Ref<Shader> _decalImagePreviewShader;
    Ref<RawImage> _image;
    Ref<AspectRatioFitter> _aspectRatioFitter;
    bool _sdf = false;
    HeldAsset<Texture> _shown;
};
