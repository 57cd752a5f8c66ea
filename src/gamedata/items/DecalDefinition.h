// Pictures for liveries, and the packs in which a car earns them.
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/LocalizedString.h"
#include "gamedata/items/EarnableDefinition.h"

class Texture;

class DecalDefinition : public GameDatabaseElement {
public:
    AssetReference<Texture> DecalTexture;
    bool ApplyMirrorCorrection = false;  // on the car's other side it still reads from left to right
    bool TreatAsSdf = false;             // the texture holds distances to the edge
    float AspectRatio = 1;
    float ComplexityMultiplier = 1;  // of each layer that shows it
    FIELDS_OF_DERIVED(DecalDefinition, GameDatabaseElement, DecalTexture, ApplyMirrorCorrection, TreatAsSdf,
                      AspectRatio, ComplexityMultiplier)
};

class DecalPackDefinition : public CarEarnableDefinition {
public:
    struct Preview {
        AssetReference<Texture> Sprite;
        float AspectRatio = 1;
        bool TreatAsSdf = false;
        FIELDS(Preview, Sprite, AspectRatio, TreatAsSdf)
    };
    OptionalLocalizedString Name;
    std::vector<Ref<DecalDefinition>> DecalDefinitions;
    AssetReference<Texture> PreviewAtlas;
    std::vector<Preview> PreviewEntries;

    void ListPreviews();  // for authors: the decals are small enough to show themselves
    FIELDS_OF_DERIVED(DecalPackDefinition, CarEarnableDefinition, Name, DecalDefinitions, PreviewAtlas, PreviewEntries)
};
