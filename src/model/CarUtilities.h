// The game's rules about cars and their items under one name. Each group of them has its own file.
#pragma once
#include "gamedata/items/CarItems.h"
#include "model/CarPurchase.h"
#include "model/CarSettling.h"
#include "model/Livery.h"
#include "model/OwnedItems.h"

class CarUtilities : public CarItems, public OwnedItems, public Livery, public CarPurchase, public CarSettling {};
