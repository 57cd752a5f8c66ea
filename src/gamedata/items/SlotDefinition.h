// A place on the car that one body part takes.
#pragma once
#include "engine/assets/Assets.h"
#include "gamedata/items/DecalCategory.h"

class BeautyCameraControllerSettings;

class SlotDefinition : public GameDatabaseElement {
public:
    Ref<LocalizedString> Name;
    Vec2 GarageOrbitCameraFocusPosition{0};
    AssetReference<BeautyCameraControllerSettings> CameraSettings;
    DecalCategory DefaultDecalCategory = DecalCategory::None;

    static std::vector<DecalCategory> GetDecalCategories();  // the single ones, None first
    FIELDS_OF_DERIVED(SlotDefinition, GameDatabaseElement, Name, GarageOrbitCameraFocusPosition, CameraSettings,
                      DefaultDecalCategory)
};
