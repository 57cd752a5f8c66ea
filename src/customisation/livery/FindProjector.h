#pragma once
#include "cars/visuals/livery/DecalProjector.h"
#include "garage/GarageState.h"

// What paints a layer on the car that stands in the garage now. None while it is not there, or has no such layer.
inline DecalProjector* FindProjector(const GarageState& garageState, const Uuid& layerId) {
    const auto car = garageState.GetCar();
    if (!car) return nullptr;
    const auto projectors = car->Owner().GetAllInChildren<DecalProjector>(true);
    const auto found = std::ranges::find(projectors, layerId, &DecalProjector::Id);
    return found == projectors.end() ? nullptr : *found;
}
