// A race as it is authored, and who drives its ghosts.
#pragma once
#include <boost/json.hpp>

#include "world/Course.h"

namespace cook {

// Its course stands in the district's plan, under the race's own name.
struct RacePlan {
    std::string Type;  // "Sprint", after the template of its kind
    std::string District;
    int Laps = 2;         // of a circuit
    float Duration = 60;  // seconds of a drift attack
    FIELDS(RacePlan, Type, District, Laps, Duration)
};

struct HouseDriver {
    std::string Name;
    float Strength = 1;              // see RaceScore
    std::vector<std::string> Stock;  // their cars as they leave the factory,
    std::vector<std::string> Full;   // and those with all upgrades
    FIELDS(HouseDriver, Name, Strength, Stock, Full)
};

// What a race adds to the template of its kind: where it leads.
boost::json::object RaceTemplate(const RacePlan& plan, const Course& course);

}  // namespace cook
