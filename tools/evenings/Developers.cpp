// What those who build the game have at hand.
#include "gamedata/GameDatabase.h"
#include "tools/evenings/Deed.h"

namespace {

// There is no condition, so this can be picked in any turn. The active car is looked up when the
// call is made, not during the search.
const Deed GiveItems("is given all items", [](GameServerClient& client) -> Deed::Call {
    return [&client] { return client.DebugGiveAllCarItems(client.GameData().ActiveCar()->CarDefinition); };
});
const Deed GiveCars("is given all cars", [](GameServerClient& client) -> Deed::Call {
    return [&client] { return client.DebugGiveAllCars(); };
});
const Deed LevelUp("is given five levels", [](GameServerClient& client) -> Deed::Call {
    // As above, the levels go to whichever car is active at the moment of the call.
    return [&client] { return client.DebugAdd5Levels(client.GameData().ActiveCar()); };
});
// Sends back the build that the car has anyway. The car is fixed during the search, its build is
// read only in the call.
const Deed GiveBuild("is given a build", [](GameServerClient& client) -> Deed::Call {
    const auto car = client.GameData().ActiveCar();
    return [&client, car] { return client.DebugUpdateBuild(car, car->Build()); };
});
const Deed StartUber("is given a contract for everything", [](GameServerClient& client) -> Deed::Call {
    // Offered only while the active car has no contracts. The district may be any, open or not.
    if (!client.GameData().ActiveCar()->ContractsInfo().Contracts().empty()) return {};
    const auto district = AnyDefinition<DistrictDefinition>([](const auto&) { return true; });
    return [&client, district] { return client.DebugStartUberContract(district); };
});
// Neither this nor the next looks at the player's data, so both can be picked in any turn.
const Deed Win("is taken for better", [](GameServerClient& client) -> Deed::Call {
    return [&client] { return client.DebugDifficultyAddWin(); };
});
const Deed Lose("is taken for worse", [](GameServerClient& client) -> Deed::Call {
    return [&client] { return client.DebugDifficultyAddLoss(); };
});

}  // namespace
