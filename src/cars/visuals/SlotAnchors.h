// Marks on cars and mods that tell other parts of the game where things belong.
#pragma once
#include "cars/CarReceivers.h"
#include "engine/scene/SceneObject.h"
#include "gamedata/items/SlotDefinition.h"

// Mods of this slot are fitted here.
class SlotDefinitionAnchor final : public Component, public IDecalCategoryProvider {
public:
    Ref<::SlotDefinition> SlotDefinition;
    ::DecalCategory DecalCategory() const override {
        return SlotDefinition ? SlotDefinition->DefaultDecalCategory : ::DecalCategory::None;
    }
    FIELDS(SlotDefinitionAnchor, SlotDefinition)
};

// Where the orbit camera looks for a slot: that of the anchor above, or a named one.
class SlotCameraAnchor : public Component {
public:
    FIELDS(SlotCameraAnchor)
};
class SlotCameraAnchorOverride final : public SlotCameraAnchor {
public:
    Ref<::SlotDefinition> SlotDefinition;
    FIELDS(SlotCameraAnchorOverride, SlotDefinition)
};

// Where a slot's label hangs.
class SlotLabelAnchor : public Component {
public:
    FIELDS(SlotLabelAnchor)
};
class SlotLabelAnchorOverride final : public SlotLabelAnchor {
public:
    Ref<::SlotDefinition> SlotDefinition;
    FIELDS(SlotLabelAnchorOverride, SlotDefinition)
};
// Keeps labels turned as something else is.
class SlotLabelMatchRotation final : public Component, public ICarBuildReceiver {
public:
    Ref<SceneObject> Target;
    void SetCarBuild(const CarBuild&) override { Match(); }
    void Awake() override { Match(); }
    void LateUpdate() override { Match(); }
    FIELDS(SlotLabelMatchRotation, Target)

private:
    void Match() {
        if (Target) Owner().SetRotation(Target->Rotation());
    }
};
