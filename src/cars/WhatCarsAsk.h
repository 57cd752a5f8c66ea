// What cars ask of the features above.
#pragma once
#include "engine/core/Object.h"
#include "foundation/FilledInAbove.h"

class CarDriver;
class CarManager;

struct WhatCarsAsk : FilledInAbove<WhatCarsAsk> {
    std::function<bool()> IsChatHubOpen, IsWorldMapOpen;  // then they brake
    // Told of each car when it is complete, before it enters the scene.
    std::function<void(const std::shared_ptr<CarDriver>& driver, const Ref<CarManager>& car)> OnSpawned;
};
