/*
 * Cuts a build down to what other players' games may be sent. The livery is dealt with first, then
 * rims and neons are brought into range, and the size is taken last, from the result that is
 * passed on.
 */
#include "localserver/calls/BuildsForOthers.h"

#include "gamedata/json/JsonSerialisation.h"
#include "localserver/calls/Failures.h"
#include "model/Livery.h"

// As far as editors go.
static CarWheelRims Possible(CarWheelRims rims) {
    // Changes the copy that was passed in: a RimSize of 3 becomes 1, one of -0.5 stays.
    for (float* value : {&rims.RimSize, &rims.RimOffset, &rims.SpinnerSpeed}) *value = std::clamp(*value, -1.0f, 1.0f);
    return rims;
}

CarBuild BuildsForOthers::Of(CarBuild build) {
    build = Livery::ForOthers(std::move(build));
    build.Wheels.SetFrontRims(Possible(build.Wheels.FrontRims()));
    build.Wheels.SetRearRims(Possible(build.Wheels.RearRims()));
    build.Neons.PulseIntensity = std::clamp(build.Neons.PulseIntensity, 0.0f, 1.0f);
    if (JsonSerialisation::Serialise(build).size() > Largest) throw BadCall("No car looks like that.");
    return build;
}
