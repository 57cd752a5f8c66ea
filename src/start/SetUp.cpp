/*
 * Runs the app's own set-up, then has each spawned car given a name overlay.
 */
#include "SetUp.h"

#include "cars/WhatCarsAsk.h"
#include "map/PlayerNameOverlaySystem.h"

void SetUpGame() {
    SetUpApp();
    WhatCarsAsk::All().OnSpawned = [](const auto& driver, const auto& car) {
        PlayerNameOverlaySystem::Instance().CreateOverlay(driver, car);
    };
}
