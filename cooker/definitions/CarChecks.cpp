// What every car needs to stand on the street and drive.
#include "cars/simulation/CarTuning.h"
#include "cars/visuals/Wheel.h"
#include "cooker/Checks.h"
#include "engine/assets/HeldAsset.h"
#include "engine/assets/Template.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/CarDefinition.h"
#include "gamedata/items/CarItems.h"
#include "gamedata/items/TireDefinition.h"
#include "gamedata/items/WheelDefinition.h"

namespace cook {
namespace {

int WheelsOf(const CarDefinition& car) {
    if (!car.CarTemplate.IsSet() || !Assets::Exists(car.CarTemplate.Key)) return 0;
    const HeldAsset<Template> original(car.CarTemplate.Key);
    return int(original->Root().GetAllInChildren<WheelAnchor>(true).size());
}

std::vector<std::string> MissingTo(const CarDefinition& car) {
    std::vector<std::string> missing;
    const auto need = [&](bool isThere, const char* what) {
        if (!isThere) missing.emplace_back(what);
    };
    const auto drives = std::ranges::count(GameDatabase::GetAllElements<CarDrivingDefinition>(), &car,
                                           [](const auto& drive) { return drive->Size ? drive->Car.Get() : nullptr; });
    need(drives == 1, "one CarDrivingDefinition with a size");
    need(WheelsOf(car) == 4, "a template with four wheels");
    need(!CarItems::GetAllItemsIncludedWithPurchase<WheelDefinition>(car).empty(), "wheels that come with it");
    need(!CarItems::GetAllItemsIncludedWithPurchase<TireDefinition>(car).empty(), "tyres that come with it");
    return missing;
}

const bool Known = AddCheck([](Findings& findings) {
    if (!GameDatabase::IsDatabaseLoaded()) return;
    for (const auto& car : GameDatabase::GetAllElements<CarDefinition>())
        if (const auto missing = MissingTo(*car); !missing.empty())
            findings.Add(GameDatabase::ContentKey,
                         fmt::format("{}: it lacks {}", car->DisplayName(), fmt::join(missing, ", ")));
});

}  // namespace
}  // namespace cook
