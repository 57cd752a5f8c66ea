// Marks what the axle that is being edited has.
#pragma once
#include "model/CustomisationState.h"
#include "store/ItemDisplayQueryResolver.h"

// Compares an item with both the rims and the tyres of one axle, so that the same resolver serves
// either list. The other axle's parts are not marked, even if they differ.
class RimsAndTiresQueryResolver final : public CustomisationQueryResolver {
public:
    RimsAndTiresQueryResolver(const CustomisationState& customisationState, const ::GameData& gameData,
                              bool showingFrontWheels)
        : CustomisationQueryResolver(
              customisationState, gameData,
              ItemDisplayFeatures::New | ItemDisplayFeatures::Locked | ItemDisplayFeatures::Equipped),
          _customisationState(customisationState),
          _frontWheels(showingFrontWheels) {}
    // Reads the modified build anew at each call, so the mark follows changes made to it.
    bool ShowAsEquipped(const Earnable& item) const override {
        const auto& wheels = _customisationState.ModifiedBuild->Wheels;
        return item == wheels.GetRims(_frontWheels).WheelDefinition ||
               item == wheels.GetTires(_frontWheels).TireDefinition;
    }

private:
    // Only a reference: the session has to outlive this resolver.
    const CustomisationState& _customisationState;
    const bool _frontWheels;
};
