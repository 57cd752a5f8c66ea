// An authored value that stands in its place, or in an asset that several share.
#pragma once
#include "engine/assets/Asset.h"
#include "engine/data/Fields.h"

enum class ValueSource { Inline, Disk };
ENUM_NAMES(ValueSource, Inline, Disk)

template<class T>
class DiskValue : public Asset {
public:
    T Value{};
    FIELDS(DiskValue, Value)
};

template<class T>
class BaseValue {
public:
    ValueSource Source = ValueSource::Inline;
    T InlineValue{};
    Ref<DiskValue<T>> Shared;

    BaseValue() = default;
    BaseValue(T value) : InlineValue(value) {}
    T GetValue() const { return Source == ValueSource::Inline || !Shared ? InlineValue : Shared->Value; }

    FIELDS(BaseValue, Source, InlineValue, Shared)
};

using DiskFloat = DiskValue<float>;
using FloatValue = BaseValue<float>;
