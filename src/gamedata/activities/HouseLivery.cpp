/*
 * Dresses a house driver's car: BuildFor finds the livery and turns the race's place among all
 * races into a set, which Build applies.
 */
#include "gamedata/activities/HouseLivery.h"

#include "gamedata/GameDatabase.h"

REGISTER_TYPE(HouseLivery);

CarBuild HouseLivery::Build(std::size_t set) const {
    auto build = CarBuild::Stock(CarDefinition);
    const auto &written = Colours.front(), &worn = Colours[set % Colours.size()];
    build.BasePaint.Color = worn.front();
    build.DecalLayers = DecalLayers;
    for (auto& layer : build.DecalLayers) {
        layer.LayerId = Uuid::Random();
        // A colour's place in the first set picks its substitute: the third becomes the worn set's
        // third. A colour not found gives written.size(), past the end of an equally long set, and
        // stays.
        const auto place = std::ranges::find(written, layer.Color) - written.begin();
        if (place < std::ssize(worn)) layer.Color = worn[std::size_t(place)];
    }
    return build;
}

CarBuild HouseLivery::BuildFor(const std::string& driver, const Ref<::CarDefinition>& car,
                               const Ref<RaceDefinition>& race) {
    const auto races = GameDatabase::GetAllElements<RaceDefinition>();
    const auto set = std::size_t(std::ranges::find(races, race) - races.begin());
    auto build = CarBuild::Stock(car);
    for (const auto& livery : GameDatabase::GetAllElements<HouseLivery>()) {
        if (livery->Driver != driver) continue;
        if (livery->CarDefinition == car) return livery->Build(set);
        // Kept in case no livery for this very car follows; the loop goes on looking.
        build.BasePaint.Color = livery->Colours[set % livery->Colours.size()].front();
    }
    return build;
}
