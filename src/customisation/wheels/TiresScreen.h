// The tyres of an axle.
#pragma once
#include "customisation/ItemSelectScreen.h"
#include "customisation/wheels/RimsAndTiresQueryResolver.h"

// Takes choosing and installing from ItemSelectScreen and adds only the axle: its framing, its
// present tyres and its marks.
class TiresScreen final : public ItemSelectScreen<TireDefinition> {
public:
    void Setup(bool frontWheels) {
        // Overwrites the offset itself, before the base Setup runs, so one screen serves one axle.
        _cameraOffset = ToAxle(_cameraOffset, frontWheels);
        ItemSelectScreen::Setup(
            Build().Wheels.GetTires(frontWheels).TireDefinition,
            std::make_shared<RimsAndTiresQueryResolver>(Session(), _gameServerClient->GameData(), frontWheels));
    }
    FIELDS_OF_DERIVED(TiresScreen, ItemSelectScreen<TireDefinition>)
};
