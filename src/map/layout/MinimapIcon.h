// An entry of the icon collection on one of the maps. Its template says how it looks there.
#pragma once
#include "driving/MinimapIconCollection.h"
#include "ui/AnimatedScreen.h"

class OverlayUiOnDistrictPosition;
class WorldMapDistrict;

class MinimapIcon final : public AnimatedScreen {
public:
    Colour PrimaryColor;            // of its arrow at the edge of the minimap
    bool VisibleOffscreen = false;  // whether it has one
    int SortingOrder = 0;           // higher ones lie on top

    void Setup(const Ref<WorldMapDistrict>& district, std::shared_ptr<const MinimapIconCollection::IconEntry> entry);
    void Update() override;
    FIELDS_OF_DERIVED(MinimapIcon, AnimatedScreen, PrimaryColor, VisibleOffscreen, SortingOrder)

private:
    void TakeLocation();

    Ref<OverlayUiOnDistrictPosition> _overlayOnDistrictPosition;
    std::shared_ptr<const MinimapIconCollection::IconEntry> _entry;
};
