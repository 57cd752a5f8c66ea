// Cars for tools/picture: "car/nibbet", in the colours in which they are sold.
#include "cars/spawning/CarFactory.h"
#include "engine/showcase/Showcase.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/CarDefinition.h"

static const bool AreCarsShown = Showcase::Add("car/", [](this auto, std::string name, Pose spot) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    const Ref<CarDefinition> car = GameDatabase::Lookup<CarDefinition>(name);
    if (!car) throw std::runtime_error("There is no car \"" + name + "\"");
    const auto colour = std::ranges::find(car->StockColorOptions, true, &StockColorOption::IsDefault);
    co_await CarFactory::Spawn(CarBuild::StockWithColorOption(car, *colour), true, spot.position, spot.rotation);
});
