// A decal.
#pragma once
#include "gamedata/items/DecalDefinition.h"
#include "ui/DecalPicture.h"

// Remembers the decal it was given last, so that a second call with the same one leaves the
// picture alone.
class DecalUiImage final : public DecalPicture {
public:
    const Ref<::DecalDefinition>& DecalDefinition() const { return _decalDefinition; }
    void SetDecalDefinition(const Ref<::DecalDefinition>& decal);
    FIELDS_OF_DERIVED(DecalUiImage, DecalPicture)

private:
    Ref<::DecalDefinition> _decalDefinition;
};
