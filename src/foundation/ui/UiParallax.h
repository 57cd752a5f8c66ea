// Moves a part of the interface with its place on the screen, as if it lay behind or before the rest.
#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/ui/RectTransform.h"

class UiParallaxConfig final : public DataAsset {
public:
    float Depth = 0;                                // units at the edge of the screen
    Vec2 ScreenCenterDistanceParallaxFactor{0, 0};  // for each direction
    float OverallMultiplier = -0.5f;
    float SmoothingRate = 30;  // a second
    FIELDS(UiParallaxConfig, Depth, ScreenCenterDistanceParallaxFactor, OverallMultiplier, SmoothingRate)
};

class UiParallax final : public Component {
public:
    Ref<UiParallaxConfig> Settings;
    Ref<RectTransform> ParallaxRoot;    // is moved
    Ref<RectTransform> ParallaxBounds;  // in its middle the root stands while that is the middle of the screen

    void Start() override { UpdatePositions(true); }
    void Update() override { UpdatePositions(false); }
    FIELDS(UiParallax, Settings, ParallaxRoot, ParallaxBounds)

private:
    void UpdatePositions(bool instant);
};
