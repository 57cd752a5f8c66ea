// A value before and after a change, for screens that show the way between.
#pragma once
#include "engine/data/Fields.h"

template<class T>
struct BeforeAfter {
    T Before{}, After{};

    bool Changed() const { return !(Before == After); }
    T Delta() const
        requires std::is_arithmetic_v<T>
    {
        return After - Before;
    }
    friend bool operator==(const BeforeAfter&, const BeforeAfter&) = default;

    FIELDS(BeforeAfter, Before, After)
};
using BoolBeforeAfter = BeforeAfter<bool>;
using IntBeforeAfter = BeforeAfter<int>;
