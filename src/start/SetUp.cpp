#include "SetUp.h"

#include "cars/spawning/CarFactory.h"
#include "map/PlayerNameOverlaySystem.h"

void SetUpGame() {
    SetUpApp();
    CarFactory::OnSpawned = [](const auto& driver, const auto& car) {
        PlayerNameOverlaySystem::Instance().CreateOverlay(driver, car);
    };
}
