// In a row that scrolls sideways, the item in the middle of the screen is shown focused. Alone, an item looks whether
// it touches the middle; in a group the nearest one is focused, also where none touches it.
#pragma once
#include "engine/ui/RectTransform.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/lists/BaseComponentGroup.h"

class CenterFocusAnimationGroup;

class CenterFocusAnimation final : public Component {
public:
    IntroOutroAnimationState FocusAnimationState;
    float ScreenCentreFocusAreaWidth = 0;  // a share of the canvas's width
    Ref<RectTransform> Root;

    bool DrivenByGroup() const { return bool(_group); }
    void UpdateStateGrouped(bool state, CenterFocusAnimationGroup& group, bool instant = false);
    std::pair<float, bool> GetSignedDistanceToNearestEdge() const;  // and whether it is inside

    void Start() override;
    void Update() override;
    FIELDS(CenterFocusAnimation, FocusAnimationState, ScreenCentreFocusAreaWidth, Root)

private:
    Ref<CenterFocusAnimationGroup> _group;
};

class CenterFocusAnimationGroup final : public BaseComponentGroup<CenterFocusAnimation> {
public:
    void Start() override;
    void Update() override { UpdateTargets(false); }
    FIELDS(CenterFocusAnimationGroup)

private:
    void UpdateTargets(bool instant);
};
