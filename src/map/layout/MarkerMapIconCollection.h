// The places of a hunt on a map.
#pragma once
#include "driving/MinimapIconCollection.h"
#include "ui/AnimatedScreen.h"
#include "ui/GraphicColorSet.h"

class WorldMapDistrict;

class MarkerMapIcon final : public AnimatedScreen {
public:
    // The position's y becomes z in the district, with height 0.
    void Setup(const Ref<WorldMapDistrict>& district, Vec2 position, std::optional<ContractColor> color);
    FIELDS_OF_DERIVED(MarkerMapIcon, AnimatedScreen, _defaultColors, _orangeContractColors, _blueContractColors,
                      _pinkContractColors, _supportsContractColors)

private:
    const GraphicColorSet& ColorsFor(std::optional<ContractColor> color) const;
    // The default set serves markers without a contract colour, and those that do not support one.
    Ref<GraphicColorSet> _defaultColors, _orangeContractColors, _blueContractColors, _pinkContractColors;
    // When false, the three contract sets are never read and only the default one is needed.
    bool _supportsContractColors = true;
};

class MarkerMapIconCollection final : public Component, public IRuntimeDestroyOnDisposeAsync {
public:
    // Has to be assigned, as Setup hides it before anything else.
    Ref<MarkerMapIcon> MarkerTemplate;

    // Adds to the markers already there without removing them, so a second call would double them.
    void Setup(const Ref<WorldMapDistrict>& district, const MinimapIconCollection::MarkerCollectionEntry& entry);
    Task<> PreDisposeDestroyAsync() override;
    FIELDS(MarkerMapIconCollection, MarkerTemplate)

private:
    // Stays empty for an entry without markers, and then there is nothing to wait for on leaving.
    std::vector<Ref<MarkerMapIcon>> _markerInstances;
};
