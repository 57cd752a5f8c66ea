/*
 * Turns a decal definition into a picture, and shows nothing for a decal without a texture.
 */
#include "customisation/livery/DecalUiImage.h"

REGISTER_TYPE(DecalUiImage);

void DecalUiImage::SetDecalDefinition(const Ref<::DecalDefinition>& decal) {
    if (_decalDefinition == decal) return;
    _decalDefinition = decal;
    if (!decal || !decal->DecalTexture.IsSet()) return ShowNothing();
    Show(decal->DecalTexture, decal->AspectRatio, decal->TreatAsSdf);
}
