/*
 * Writes colours, vectors and rotations as JSON objects of named components and reads them back.
 * ResolveContract chooses a converter by the C++ type. The converter goes through a surrogate
 * struct, whose field list gives the JSON names and whose initial values stand in for absent
 * components.
 */
#include "gamedata/json/EngineTypesJsonContractResolver.h"

namespace {
struct ColorSurrogate {
    // An object with only "r": 0 is read as 0, 1, 1, 1.
    float r = 1, g = 1, b = 1, a = 1;
    FIELDS(ColorSurrogate, r, g, b, a)
};
struct Vector3Surrogate {
    float x = 0, y = 0, z = 0;
    FIELDS(Vector3Surrogate, x, y, z)
};
struct QuaternionSurrogate {
    float x = 0, y = 0, z = 0, w = 0;
    FIELDS(QuaternionSurrogate, x, y, z, w)
};

template<class T, class Surrogate, auto ToSurrogate, auto FromSurrogate>
const JsonConverter Convertor{
    // The cast is sound only because ResolveContract pairs each converter with its exact type.
    [](const void* value, JsonOutput& output) { output.Write(ToSurrogate(*static_cast<const T*>(value))); },
    [](void* value, const JsonValue& json, JsonInput& input) {
        // Begins with the surrogate's own defaults and not with the target's present value, so no
        // old component survives a read.
        Surrogate surrogate;
        // A null skips the reading and leaves the defaults: 1, 1, 1, 1 for a colour and 0, 0, 0
        // for a vector.
        if (!json.is_null()) input.Read(surrogate, json);
        *static_cast<T*>(value) = FromSurrogate(surrogate);
    }};

constexpr auto& ColorConvertor =
    Convertor<Colour, ColorSurrogate, [](const Colour& c) { return ColorSurrogate{c.r, c.g, c.b, c.a}; },
              [](const ColorSurrogate& c) { return Colour{c.r, c.g, c.b, c.a}; }>;
constexpr auto& Vector3Convertor =
    Convertor<Vec3, Vector3Surrogate, [](const Vec3& v) { return Vector3Surrogate{v.x, v.y, v.z}; },
              [](const Vector3Surrogate& v) { return Vec3{v.x, v.y, v.z}; }>;
// The order differs between the two sides: the surrogate has w last, the Quat constructor takes it
// first. Components 0, 0, 0, 1 thus become Quat(1, 0, 0, 0).
constexpr auto& QuaternionConvertor =
    Convertor<Quat, QuaternionSurrogate, [](const Quat& q) { return QuaternionSurrogate{q.x, q.y, q.z, q.w}; },
              [](const QuaternionSurrogate& q) { return Quat(q.w, q.x, q.y, q.z); }>;
}  // namespace

// On false the converter is left untouched, and the caller goes on to the next resolver.
bool EngineTypesJsonContractResolver::ResolveContract(const TypeTable& type, JsonConverter& converter) const {
    if (*type.info == typeid(Colour))
        converter = ColorConvertor;
    else if (*type.info == typeid(Vec3))
        converter = Vector3Convertor;
    else if (*type.info == typeid(Quat))
        converter = QuaternionConvertor;
    else
        return false;
    return true;
}
