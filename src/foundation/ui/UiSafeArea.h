// Keeps a panel clear of notches, rounded corners and the home bar.
#pragma once
#include <optional>

#include "engine/ui/RectTransform.h"

class UiSafeArea final : public Component {
public:
    struct Padding {
        float Left = 0, Right = 0, Top = 0, Bottom = 0;
        Vec2 Min() const { return {Left, Bottom}; }
        Vec2 Max() const { return {Right, Top}; }
        FIELDS(Padding, Left, Right, Top, Bottom)
    };

    void ForceRefresh();
    void Awake() override { Refresh(); }
    void Update() override { Refresh(); }
    FIELDS(UiSafeArea, _mirrorHorizontalSafeZone, _applyConsumablePadding, _consumablePadding)

private:
    void Refresh();
    bool _mirrorHorizontalSafeZone = true;  // a notch on one side leaves as much room on the other
    bool _applyConsumablePadding = false;   // at least the padding below, which the device's insets use up
    Padding _consumablePadding;
    std::optional<Rect> _lastSafeArea;
};
