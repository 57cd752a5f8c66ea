// Tests run the frame that players run, as far as their program has it: each takes the highest set-up that it is linked
// with. The others stay without a place.
#include "SetUp.h"

#include "engine/frame/App.h"

[[gnu::weak]] void SetUpFoundation();
[[gnu::weak]] void SetUpGamedata();
[[gnu::weak]] void SetUpModel();
[[gnu::weak]] void SetUpCars();
[[gnu::weak]] void SetUpWorld();
[[gnu::weak]] void SetUpUi();
[[gnu::weak]] void SetUpApp();
[[gnu::weak]] void SetUpGame();

static const bool isSet = [] {
    for (auto* setUp :
         {&SetUpFoundation, &SetUpGamedata, &SetUpModel, &SetUpCars, &SetUpWorld, &SetUpUi, &SetUpApp, &SetUpGame})
        if (setUp) App::SetUp = setUp;
    return true;
}();
