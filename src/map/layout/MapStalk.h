// Lets an icon of the map stand beside its place, where others need the room. A stalk leads back to the place, where
// the icon has one.
#pragma once
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

class MapStalk final : public Component {
public:
    Vec2 Place() const;  // in its parent's units
    Vec2 Aside() const { return _aside; }
    void SetAside(Vec2 aside);        // where it glides, and stands from the start
    void SetCovered(bool isCovered);  // then it shows through nothing that lies over it

    void Update() override;
    void OnDisable() override { _isPlaced = false; }
    FIELDS(MapStalk, _stalk, _fader)

private:
    void Follow();
    void MoveTo(Vec2 aside);

    Ref<RectTransform> _stalk;
    Ref<CanvasGroup> _fader;
    Vec2 _aside{0};
    bool _isPlaced = false, _isCovered = false;
};
