// An entry of the icon collection on one of the maps. Its template says how it looks there.
#pragma once
#include "driving/MinimapIconCollection.h"
#include "engine/tween/AnimationSequence.h"
#include "foundation/DestroyOnDispose.h"

class OverlayUiOnDistrictPosition;
class WorldMapDistrict;

class MinimapIcon final : public Component, public IRuntimeDestroyOnDisposeAsync {
public:
    Ref<AnimationSequence> IntroAnimation, OutroAnimation;
    Colour PrimaryColor;            // of its arrow at the edge of the minimap
    bool VisibleOffscreen = false;  // whether it has one
    int SortingOrder = 0;           // higher ones lie on top

    void Setup(const Ref<WorldMapDistrict>& district, std::shared_ptr<const MinimapIconCollection::IconEntry> entry);
    void Update() override;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS(MinimapIcon, IntroAnimation, OutroAnimation, PrimaryColor, VisibleOffscreen, SortingOrder)

private:
    void TakeLocation();

    Ref<OverlayUiOnDistrictPosition> _overlayOnDistrictPosition;
    std::shared_ptr<const MinimapIconCollection::IconEntry> _entry;
};
