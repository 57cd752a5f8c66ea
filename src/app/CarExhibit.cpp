// Cars for tools/picture: "car/nibbet", in the colours in which they are sold, "car/nibbet/nibbet_hood_vent/wheel_reed"
// with items on it; "house/Quillan/2", as drivers of the house paint theirs.
#include <sstream>

#include "cars/spawning/CarFactory.h"
#include "engine/showcase/Showcase.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/activities/HouseLivery.h"
#include "model/OwnedItems.h"

// The first word names the car, each later one an item. "nibbet/nibbet_hood_vent/wheel_reed" gives
// the car nibbet and two items, which are applied to its stock build in that order. The stream has
// its own copy of the text, so name can be overwritten with the first word.
static const bool AreCarsShown = Showcase::Add("car/", [](this auto, std::string name, Pose spot) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    std::istringstream words(name);
    std::getline(words, name, '/');
    const Ref<CarDefinition> car = GameDatabase::Lookup<CarDefinition>(name);
    if (!car) throw std::runtime_error("There is no car \"" + name + "\"");
    const auto colour = std::ranges::find(car->StockColorOptions, true, &StockColorOption::IsDefault);
    OwnedItems::Items items;
    for (std::string item; std::getline(words, item, '/');)
        items.emplace_back(GameDatabase::Lookup<CarEarnableDefinition>(item));
    const auto build = OwnedItems::ApplyEarnablesToCarBuild(CarBuild::StockWithColorOption(car, *colour), items);
    co_await CarFactory::Spawn(build, true, spot.position, spot.rotation);
});

// "Quillan/2" has its slash at 7: the driver is "Quillan" and the livery builds number 2. Without
// a slash the whole text is the driver and number 0 is built. Text after the slash that does not
// begin with a number makes std::stoi throw.
static const bool AreDriversShown = Showcase::Add("house/", [](this auto, std::string name, Pose spot) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    const auto set = name.find('/');
    for (const auto& livery : GameDatabase::GetAllElements<HouseLivery>())
        if (livery->Driver == name.substr(0, set))
            co_await CarFactory::Spawn(
                livery->Build(set == name.npos ? 0 : std::size_t(std::stoi(name.substr(set + 1)))), true, spot.position,
                spot.rotation);
});
