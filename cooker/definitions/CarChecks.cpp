// What every car needs to stand on the street and drive.
#include <fmt/ranges.h>

#include <set>

#include "cars/simulation/CarTuning.h"
#include "cars/visuals/SlotAnchors.h"
#include "cars/visuals/Wheel.h"
#include "cooker/Checks.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/CarDefinition.h"
#include "gamedata/items/CarItems.h"
#include "gamedata/items/TireDefinition.h"
#include "gamedata/items/WheelDefinition.h"

namespace cook {
namespace {

// Looks through the template's whole tree and lists what the car's definition asks for but the
// template has not. Five wheels are reported just like three.
std::vector<std::string> MissingIn(const Template& original, const CarDefinition& car) {
    std::vector<std::string> missing;
    if (original.Root().GetAllInChildren<WheelAnchor>(true).size() != 4) missing.emplace_back("four wheels");
    const auto places = original.Root().GetAllInChildren<SlotDefinitionAnchor>(true);
    for (const auto& slot : car.ModSlots())
        if (std::ranges::find(places, slot, &SlotDefinitionAnchor::SlotDefinition) == places.end())
            missing.push_back(fmt::format("a place for {} (see cars/slots.json)", slot->GetId()));
    return missing;
}

// Collects everything a car lacks before anything is reported, so its owner sees the whole list at
// once.
std::vector<std::string> MissingTo(const CarDefinition& car) {
    std::vector<std::string> missing;
    const auto need = [&](bool isThere, const char* what) {
        if (!isThere) missing.emplace_back(what);
    };
    if (car.CarTemplate.IsSet() && Assets::Exists(car.CarTemplate.Key))
        missing = MissingIn(*HeldAsset<Template>(car.CarTemplate.Key).Get(), car);
    else
        missing.emplace_back("a template");
    // A driving definition without a size is turned into a null pointer, which equals no car and
    // so is not counted. Two complete ones for the same car are as wrong as none.
    const auto drives = std::ranges::count(GameDatabase::GetAllElements<CarDrivingDefinition>(), &car,
                                           [](const auto& drive) { return drive->Size ? drive->Car.Get() : nullptr; });
    need(drives == 1, "one CarDrivingDefinition with a size");
    need(!CarItems::GetAllItemsIncludedWithPurchase<WheelDefinition>(car).empty(), "wheels that come with it");
    need(!CarItems::GetAllItemsIncludedWithPurchase<TireDefinition>(car).empty(), "tyres that come with it");
    return missing;
}

// Each car that lacks something gets one finding, with all it lacks joined by commas.
const bool Known = AddCheck([](Findings& findings) {
    if (!GameDatabase::IsDatabaseLoaded()) return;
    for (const auto& car : GameDatabase::GetAllElements<CarDefinition>())
        if (const auto missing = MissingTo(*car); !missing.empty())
            findings.Add(GameDatabase::ContentKey,
                         fmt::format("{}: it lacks {}", car->DisplayName(), fmt::join(missing, ", ")));
});

// A car's parts lie beside its template: "cars/nibbet/hood_vent".
const bool KnowsParts = AddCheck([](Findings& findings) {
    if (!GameDatabase::IsDatabaseLoaded()) return;
    std::set<std::string> known;
    for (const auto& mod : GameDatabase::GetAllElements<ModDefinition>()) known.insert(mod->ModTemplate().Key);
    for (const auto& car : GameDatabase::GetAllElements<CarDefinition>()) {
        // The car's own template counts as known, or it would be reported as a part nobody can
        // fit. The reference stays good, as a std::set does not move its entries when others are
        // added.
        const auto& own = known.insert(car->CarTemplate.Key).first;
        // Keeps the slash: for "cars/nibbet/body" the folder is "cars/nibbet/", so a folder like
        // "cars/nibbet_two/" does not match. Keys with a further slash lie deeper and are passed
        // over.
        const auto folder = own->substr(0, own->rfind('/') + 1);
        for (const auto& key : Assets::HeldKeys())
            if (key.starts_with(folder) && key.find('/', folder.size()) == key.npos && !known.contains(key))
                findings.Add(key, key + ": nobody can fit it, as no ModDefinition has this ModTemplate");
    }
});

// An item is fine as soon as one car's compatibility group, or one that GetAllCompatibilities
// brings in, has it. Cars without a group add nothing.
const bool KnowsItems = AddCheck([](Findings& findings) {
    if (!GameDatabase::IsDatabaseLoaded()) return;
    std::set<const GameDatabaseElement*> fitting;
    for (const auto& car : GameDatabase::GetAllElements<CarDefinition>())
        if (car->ItemCompatibility)
            for (const auto* entry : car->ItemCompatibility->GetAllCompatibilities())
                fitting.insert(entry->Item().Get());
    for (const auto& item : GameDatabase::GetAllElements<CarEarnableDefinition>())
        if (!fitting.contains(item.Get()))
            findings.Add(GameDatabase::ContentKey,
                         item->DisplayName() + ": no car can get it, as no CarItemCompatibilityGroup has it");
});

}  // namespace
}  // namespace cook
