// The cards of what changes a car's looks without being a part: neons, stance and paint.
#pragma once
#include "engine/ui/CanvasGroup.h"
#include "gamedata/items/NeonDefinitions.h"
#include "gamedata/items/PaintFinishDefinition.h"
#include "gamedata/items/StanceDefinitions.h"
#include "store/CarItemDisplay.h"
#include "store/ItemIcon.h"

// Each card takes its definition and a resolver through a typed Setup and keeps its labels and
// icon as private fields. The front, rear and side roots are separate objects, so each can be
// switched without the others.
class NeonLayoutDisplay final : public CarItemDisplay {
public:
    void Setup(const Ref<NeonLayoutDefinition>& layout, const IItemDisplayQueryResolver& queryResolver);
    FIELDS_OF_DERIVED(NeonLayoutDisplay, CarItemDisplay, _layoutName, _frontNeonRoot, _rearNeonRoot, _sideNeonsRoot,
                      _icon)

private:
    Ref<Label> _layoutName;
    Ref<SceneObject> _frontNeonRoot, _rearNeonRoot, _sideNeonsRoot;
    ItemIcon _icon;
};

// A second picture fades in and out over the first.
class NeonPulseStyleDisplay final : public CarItemDisplay {
public:
    void Setup(const Ref<NeonPulseStyleDefinition>& style, const IItemDisplayQueryResolver& queryResolver);
    // The fade moves on with time, which is why this card alone among those here has an Update.
    void Update() override;
    FIELDS_OF_DERIVED(NeonPulseStyleDisplay, CarItemDisplay, _pulseStyleName, _icon, _pulseIconCanvasGroup,
                      _pulseIconFadeRate, _pulseIcon)

private:
    Ref<Label> _pulseStyleName;
    ItemIcon _icon;
    Ref<CanvasGroup> _pulseIconCanvasGroup;
    // At 0.5 one fade takes two seconds; a higher rate fades faster.
    float _pulseIconFadeRate = 0.5f;  // fades a second
    // A holder of its own, since an ItemIcon keeps one texture at a time and both pictures are
    // needed together.
    ItemIcon _pulseIcon;
};

class NeonDualColorStyleDisplay final : public CarItemDisplay {
public:
    void Setup(const Ref<NeonDualColorStyleDefinition>& style, const IItemDisplayQueryResolver& queryResolver);
    FIELDS_OF_DERIVED(NeonDualColorStyleDisplay, CarItemDisplay, _dualColorStyleName, _icon)

private:
    Ref<Label> _dualColorStyleName;
    ItemIcon _icon;
};

// One Setup for definitions that have a Name and an Icon; its body is here because a template is
// needed in full wherever it is used. The item must not be null, since both are read through it.
template<class Item>
class StanceDisplay : public CarItemDisplay {
public:
    void Setup(const Ref<Item>& item, const IItemDisplayQueryResolver& queryResolver) {
        ItemMarks::ShowText(_name, TextOf(item->Name));
        // Sets the proportions along with the picture: a texture of 512 by 256 gives an aspect
        // ratio of 2.
        _icon.Show(item->Icon);
        SetupCarItemDisplay(item, queryResolver);
    }
    FIELDS_OF_DERIVED(StanceDisplay, CarItemDisplay, _name, _icon)

private:
    Ref<Label> _name;
    ItemIcon _icon;
};

class SuspensionDisplay final : public StanceDisplay<SuspensionDefinition> {
public:
    FIELDS_OF_DERIVED(SuspensionDisplay, StanceDisplay<SuspensionDefinition>)
};

class CamberDisplay final : public StanceDisplay<CamberDefinition> {
public:
    FIELDS_OF_DERIVED(CamberDisplay, StanceDisplay<CamberDefinition>)
};

class PaintFinishDisplay final : public CarItemDisplay {
public:
    void Setup(const Ref<PaintFinishDefinition>& finish, const IItemDisplayQueryResolver& queryResolver);
    FIELDS_OF_DERIVED(PaintFinishDisplay, CarItemDisplay, _icon, _applicationType, _name)

private:
    ItemIcon _icon;
    Ref<Label> _applicationType, _name;
};
