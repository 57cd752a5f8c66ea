// How a driver of the house paints their car: one design, in other colours for each race.
#pragma once
#include "gamedata/activities/RaceDefinition.h"
#include "gamedata/cars/CarDefinition.h"

class HouseLivery : public GameDatabaseElement {
public:
    std::string Driver;
    Ref<::CarDefinition> CarDefinition;
    // The body's comes first. The layers are written in those of the first set; each other set names what takes their
    // place, in the same order.
    std::vector<std::vector<Colour>> Colours;
    std::vector<DecalLayer> DecalLayers;

    CarBuild Build(std::size_t set) const;  // goes round and round
    // Their other cars wear the colour only.
    static CarBuild BuildFor(const std::string& driver, const Ref<::CarDefinition>& car,
                             const Ref<RaceDefinition>& race);
    FIELDS_OF_DERIVED(HouseLivery, GameDatabaseElement, Driver, CarDefinition, Colours, DecalLayers)
};
