// Where the city is heard. Each kind of sound is a template, "sounds/city/Water"; each kind of place that answers with
// an echo is a snapshot of the mixer.
#pragma once
#include "cooker/city/GroundShape.h"

namespace cook {

struct CitySound {
    std::string kind;
    Vec3 place{0};
};
std::vector<CitySound> PlaceCitySounds(const GroundShape& shape);

struct EchoingPlace {
    const char* snapshot;
    Vec3 centre{0}, size{0};
};
std::vector<EchoingPlace> PlaceEchoes(const GroundShape& shape);

}  // namespace cook
