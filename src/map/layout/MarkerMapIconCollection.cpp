/*
 * Puts a copied marker on each position of a hunt and colours it for the entry's contract. The
 * collection's Setup creates the markers, and each marker's own Setup ties it to the district
 * through an overlay component that keeps it in place. When the collection goes,
 * PreDisposeDestroyAsync waits for them.
 */
#include "map/layout/MarkerMapIconCollection.h"

#include "foundation/InstancingStage.h"
#include "map/layout/OverlayUi.h"
#include "model/ByContractColor.h"

REGISTER_TYPE(MarkerMapIcon);
REGISTER_TYPE(MarkerMapIconCollection);

void MarkerMapIcon::Setup(const Ref<WorldMapDistrict>& district, Vec2 position, std::optional<ContractColor> color) {
    auto& overlay = Owner().GetOrAddComponent<OverlayUiOnDistrictPosition>();
    overlay.WorldMapDistrict = district;
    overlay.PositionInDistrict = {position.x, 0, position.y};
    // Placed at once, before the intro starts, rather than at the next LateUpdate.
    overlay.SyncPosition();
    PlayIntro();
    ColorsFor(color).Apply();
}

const GraphicColorSet& MarkerMapIcon::ColorsFor(std::optional<ContractColor> color) const {
    if (color && _supportsContractColors)
        return *ByContractColor(*color, _orangeContractColors, _blueContractColors, _pinkContractColors);
    return *_defaultColors;
}

void MarkerMapIconCollection::Setup(const Ref<WorldMapDistrict>& district,
                                    const MinimapIconCollection::MarkerCollectionEntry& entry) {
    // Hidden before the check below, so the template does not show when there are no markers
    // either.
    MarkerTemplate->Owner().SetActive(false);
    if (!entry.MarkerData.HasMarkers) return;
    for (const Vec2& position : entry.MarkerData.MarkerPositions)
        _markerInstances.emplace_back(&InstancingStage::InstantiateUiTemplate(
            *MarkerTemplate, [&](MarkerMapIcon& marker) { marker.Setup(district, position, entry.ContractColor); }));
}

Task<> MarkerMapIconCollection::PreDisposeDestroyAsync() {
    std::vector<Task<>> leaving;
    // All start leaving together and are awaited as a group, so many take no longer than the
    // slowest.
    for (const auto& marker : _markerInstances) leaving.push_back(DisposeDestroyAsync(marker));
    co_await WhenAll(std::move(leaving));
}
