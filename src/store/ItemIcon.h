// The picture on a card, in its own proportions. It is held while the card shows it. Items without a picture leave the
// template's.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Fitters.h"
#include "engine/ui/Image.h"

class ItemIcon {
public:
    Ref<RawImage> Image;  // each may be absent
    Ref<::AspectRatioFitter> AspectRatioFitter;

    void Show(const AssetReference<Texture>& picture) {
        if (!picture.IsSet() || (!Image && !AspectRatioFitter)) return;
        _texture.Set(picture);
        if (Image) Image->SetTexture(_texture.Get());
        if (AspectRatioFitter) AspectRatioFitter->SetAspectRatio(Aspect());
    }
    void Release() {
        if (Image && _texture.Get()) Image->SetTexture(nullptr);
        _texture.Set({});
    }
    FIELDS(ItemIcon, Image, AspectRatioFitter)

private:
    float Aspect() const { return float(_texture.Get()->Width()) / float(_texture.Get()->Height()); }
    HeldAsset<Texture> _texture;
};
