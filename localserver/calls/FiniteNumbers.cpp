/*
 * Walks through a value by the table of its type and tells whether the floats and doubles in it
 * are finite, going down into records, lists and optionals.
 */
#include "localserver/calls/FiniteNumbers.h"

#include <cmath>

bool FiniteNumbers::In(const TypeTable& type, const void* value) {
    bool isFinite = true;
    switch (type.kind) {
        case TypeKind::Float:
            return std::isfinite(*static_cast<const float*>(value));
        case TypeKind::Double:
            return std::isfinite(*static_cast<const double*>(value));
        case TypeKind::Record:
            // After the first bad number the rest is no longer descended into, as the left side of
            // the && is false.
            for (const auto& field : type.fields)
                isFinite = isFinite && In(field.type(), field.in(const_cast<void*>(value)));
            return isFinite;
        case TypeKind::List:
            type.list.each(value,
                           [&](const void* element) { isFinite = isFinite && In(type.list.element(), element); });
            return isFinite;
        case TypeKind::Optional:
            // An optional that holds nothing passes.
            return !type.holder.get(value) || In(type.holder.target(), type.holder.get(value));
        default:
            return true;
    }
}
