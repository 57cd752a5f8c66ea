// How large the numbers of a recorded car can be. Recordings come from other players: a wheel that is pressed in by
// more than its whole way would throw the car out of the world, a counter at its end would end the game.
#pragma once
#include "engine/data/Fields.h"

class ReplayLimits {
public:
    // Throws std::invalid_argument, which names the number: "Body.Dynamic.Speed".
    template<class T>
    static void Check(const T& record) {
        Check(TableOf<T>(), &record);
    }
    static void Check(const TypeTable& type, const void* record);
};
