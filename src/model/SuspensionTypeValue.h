// A value for each suspension that a car can have.
#pragma once
#include <stdexcept>

#include "gamedata/items/StanceDefinitions.h"

template<class T>
struct SuspensionTypeValue {
    T Stock{}, Lowered{}, Slammed{};

    // Returns a reference into this struct, so it must not outlive it. An empty suspension is
    // never compared, as it would match an empty entry of types; it throws, like one that matches
    // none.
    const T& GetValue(const Ref<SuspensionDefinition>& suspension, const SuspensionTypes& types) const {
        if (suspension && suspension == types.Stock) return Stock;
        if (suspension && suspension == types.Lowered) return Lowered;
        if (suspension && suspension == types.Slammed) return Slammed;
        throw std::out_of_range("suspensionDefinition");
    }
    FIELDS(SuspensionTypeValue, Stock, Lowered, Slammed)
};
