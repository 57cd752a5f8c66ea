// The line on the road that shows the way: a ribbon just above the ground, seen as far as it matters.
#pragma once
#include "driving/RacePathEntityTracker.h"

class RacePathLine final : public Component {
public:
    void BindRacePathEntityTracker(const Ref<RacePathEntityTracker>& tracker);  // the ribbon goes with its progress
    void SetLapCount(int lapCount);  // of a circuit: the line ends with the last lap

private:
    Ref<RacePathEntityTracker> _racePathEntityTracker;
    std::optional<int> _lapCount;
};
