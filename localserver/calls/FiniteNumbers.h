// Numbers that are none would spread through everything that is worked out with them.
#pragma once
#include "engine/data/Fields.h"

class FiniteNumbers {
public:
    static bool In(const TypeTable& type, const void* value);
    template<class T>
    static bool In(const T& value) {
        return In(TableOf<T>(), &value);
    }
};
