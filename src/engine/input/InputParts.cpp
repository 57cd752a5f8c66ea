#include "engine/input/InputParts.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/input/Devices.h"

float InputParts::ValueOf(std::string_view path) {
    return path.starts_with("<Keyboard>") && Devices::WritingArea() ? 0 : Devices::Value(path);
}

float InputParts::Value(std::string_view part) const {
    float strongest = 0;
    for (const auto& [name, path] : _controls) {
        const float value = name == part ? ValueOf(path) : 0;
        if (std::abs(value) > std::abs(strongest)) strongest = value;
    }
    return strongest;
}

Vec3 InputParts::Vector(std::string_view part) const {
    for (const auto& [name, path] : _controls) {
        if (name != part) continue;
        const Vec3 value{Devices::Value(path + "/x"), Devices::Value(path + "/y"), Devices::Value(path + "/z")};
        if (value != Vec3{0}) return value;
    }
    return Vec3{0};
}

float AxisComposite::ReadValue(const InputParts& parts) {
    const float positive = parts.Value("Positive"), negative = parts.Value("Negative");
    if (positive > 0 && negative > 0) {
        if (_last > 0) return -negative;
        if (_last < 0) return positive;
        return positive - negative;
    }
    _last = positive - negative;
    return _last;
}

float LowPassFilter::Process(float value) {
    return _value += (value - _value) * std::clamp(filterFactor * Time::DeltaTime(), 0.0f, 1.0f);
}
