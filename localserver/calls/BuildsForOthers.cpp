#include "localserver/calls/BuildsForOthers.h"

#include "gamedata/json/JsonSerialisation.h"
#include "model/Livery.h"

// Whoever joins gets those of a whole cruise in one message.
static constexpr std::size_t Largest = 100 << 10;

CarBuild BuildsForOthers::Of(CarBuild build) {
    build = Livery::ForOthers(std::move(build));
    if (JsonSerialisation::Serialise(build).size() > Largest) throw std::invalid_argument("no car looks like that");
    return build;
}
