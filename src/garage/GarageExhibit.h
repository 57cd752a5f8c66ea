// Screens over the sample player's car in the garage, for tools/picture.
#pragma once
#include <functional>

#include "garage/GarageState.h"

using ShowInGarage = std::function<void(Ref<GameServerClient> client, Ref<GarageState> state)>;

// In the quality that the picture was asked for, whatever the device is good for.
void SetUpExhibitSettings();

// The picture is taken when the car stands there and the camera has arrived. Give a static's value.
bool AddGarageExhibit(std::string name, ShowInGarage show);
