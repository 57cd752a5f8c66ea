// Cars for tools/picture: "car/nibbet", in the colours in which they are sold; "house/Quillan/2", as drivers of the
// house paint theirs.
#include "cars/spawning/CarFactory.h"
#include "engine/showcase/Showcase.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/activities/HouseLivery.h"

static const bool AreCarsShown = Showcase::Add("car/", [](this auto, std::string name, Pose spot) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    const Ref<CarDefinition> car = GameDatabase::Lookup<CarDefinition>(name);
    if (!car) throw std::runtime_error("There is no car \"" + name + "\"");
    const auto colour = std::ranges::find(car->StockColorOptions, true, &StockColorOption::IsDefault);
    co_await CarFactory::Spawn(CarBuild::StockWithColorOption(car, *colour), true, spot.position, spot.rotation);
});

static const bool AreDriversShown = Showcase::Add("house/", [](this auto, std::string name, Pose spot) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    const auto set = name.find('/');
    for (const auto& livery : GameDatabase::GetAllElements<HouseLivery>())
        if (livery->Driver == name.substr(0, set))
            co_await CarFactory::Spawn(
                livery->Build(set == name.npos ? 0 : std::size_t(std::stoi(name.substr(set + 1)))), true, spot.position,
                spot.rotation);
});
