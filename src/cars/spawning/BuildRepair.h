// Builds come from files, servers and other players: a car is made of what is left when everything unknown, unfitting
// or doubled is gone and everything missing has its factory part. Each repair is an error in the log, none stops a car.
#pragma once
#include "gamedata/carbuild/CarBuild.h"

CarBuild RepairBuild(CarBuild build);
