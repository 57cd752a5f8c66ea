// The places of a hunt on a map.
#pragma once
#include "driving/MinimapIconCollection.h"
#include "engine/tween/AnimationSequence.h"
#include "foundation/DestroyOnDispose.h"
#include "ui/GraphicColorSet.h"

class WorldMapDistrict;

class MarkerMapIcon final : public Component, public IRuntimeDestroyOnDisposeAsync {
public:
    void Setup(const Ref<WorldMapDistrict>& district, Vec2 position, std::optional<ContractColor> color);
    Task<> PreDisposeDestroyAsync() override;
    FIELDS(MarkerMapIcon, IntroAnimation, OutroAnimation, _defaultColors, _orangeContractColors, _blueContractColors,
           _pinkContractColors, _supportsContractColors)

private:
    const GraphicColorSet& ColorsFor(std::optional<ContractColor> color) const;
    Ref<AnimationSequence> IntroAnimation, OutroAnimation;
    Ref<GraphicColorSet> _defaultColors, _orangeContractColors, _blueContractColors, _pinkContractColors;
    bool _supportsContractColors = true;
};

class MarkerMapIconCollection final : public Component, public IRuntimeDestroyOnDisposeAsync {
public:
    Ref<MarkerMapIcon> MarkerTemplate;

    void Setup(const Ref<WorldMapDistrict>& district, const MinimapIconCollection::MarkerCollectionEntry& entry);
    Task<> PreDisposeDestroyAsync() override;
    FIELDS(MarkerMapIconCollection, MarkerTemplate)

private:
    std::vector<Ref<MarkerMapIcon>> _markerInstances;
};
