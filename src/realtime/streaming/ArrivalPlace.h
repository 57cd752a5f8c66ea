// Where the player's car stands until it drives off. Players who arrive together come to the same place, and none knows
// of the others yet: once they hear of each other, one of every two moves aside.
#pragma once
#include "cars/CarManager.h"
#include "realtime/StreamedRecordingChunk.h"

class ArrivalPlace {
public:
    explicit ArrivalPlace(const Ref<CarManager>& car);
    // What another player's car does.
    void Hear(const Uuid& account, const StreamedRecordingChunk& chunk) const;

private:
    bool StandsIn(Vec3 place) const;
    void MoveAside() const;

    const Ref<CarManager> _car;
    Vec3 _arrival;
    Subscription _newArrival;
};
