// A decal.
#pragma once
#include "customisation/DecalPicture.h"
#include "gamedata/items/DecalDefinition.h"

class DecalUiImage final : public DecalPicture {
public:
    const Ref<::DecalDefinition>& DecalDefinition() const { return _decalDefinition; }
    void SetDecalDefinition(const Ref<::DecalDefinition>& decal);
    FIELDS_OF_DERIVED(DecalUiImage, DecalPicture)

private:
    Ref<::DecalDefinition> _decalDefinition;
};
