#include "gamedata/items/DecalDefinition.h"

void DecalPackDefinition::ListPreviews() {
    PreviewAtlas.Key = "decals/previews/" + GetId();
    PreviewEntries.clear();
    for (const auto& decal : DecalDefinitions)
        if (decal)
            PreviewEntries.push_back({{decal->DecalTexture.Key + "_preview"}, decal->AspectRatio, decal->TreatAsSdf});
}
