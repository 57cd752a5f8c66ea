/*
 * Rebuilds a pack's preview list from its decals, skipping empty references.
 */
#include "gamedata/items/DecalDefinition.h"

void DecalPackDefinition::ListPreviews() {
    PreviewEntries.clear();
    for (const auto& decal : DecalDefinitions)
        if (decal) PreviewEntries.push_back({decal->DecalTexture, decal->AspectRatio, decal->TreatAsSdf});
}
