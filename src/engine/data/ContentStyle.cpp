/*
 * Decides how values of special types are read and written in authored content. One shared map
 * leads from a type to its converter; vectors and rotations are entered during static
 * initialisation, and other code enters its own types through Add. ConverterOf looks in that map
 * first, then covers asset keys and object references itself, and returns null for whatever is
 * left. The reading code relies on Fail not returning, since the lines after a failed check use
 * the value as if it had passed.
 */
#include "engine/data/ContentStyle.h"

#include <typeindex>

namespace {

std::unordered_map<std::type_index, JsonConverter>& Converters() {
    // Created on first use, so static initialisers in other files can call Add in whatever order
    // they run. It is not freed, and an unordered_map keeps its elements in place as it grows, so
    // pointers handed out by ConverterOf stay valid.
    static auto& converters = *new std::unordered_map<std::type_index, JsonConverter>;
    return converters;
}

template<class T>
T ReadNumber(const JsonValue& json, const JsonInput& input) {
    if (!json.is_number()) input.Fail("expected a number");
    const auto number = json.to_number<double>();
    // Tested before the cast, which is undefined for a value that does not fit. The bound is the
    // same on both sides, so an int may go from -2147483647 to 2147483647. A fraction is cut off
    // for whole numbers: 2.7 becomes 2.
    if (std::abs(number) > double(std::numeric_limits<T>::max())) input.Fail("the number is too large");
    return T(number);
}

// [1, 2, 3] as well as {"x": 1}: the latter changes single components.
template<class T, int Count>
JsonConverter VectorConverter() {
    return {[](const void* value, JsonOutput& output) {
                output.BeginArray();
                for (int i = 0; i < Count; ++i) output.Float(float((*static_cast<const T*>(value))[i]));
                output.EndArray();
            },
            [](void* value, const JsonValue& json, JsonInput& input) {
                auto& vector = *static_cast<T*>(value);
                if (const auto* object = json.if_object()) {
                    for (const auto& part : *object) {
                        // The position in "xyzw", cut to Count letters, is the index of the
                        // component: "y" gives 1, while "z" is refused for a vector of two. The
                        // length is tested first because the first letter alone would take "xy"
                        // for "x", and an empty key has no first letter.
                        const auto axis = part.key().size() == 1
                                              ? std::string_view("xyzw").substr(0, Count).find(part.key()[0])
                                              : std::string_view::npos;
                        if (axis == std::string_view::npos)
                            input.Fail("a vector has no \"" + std::string(part.key()) + "\"");
                        vector[int(axis)] = ReadNumber<typename T::value_type>(part.value(), input);
                    }
                    return;
                }
                const auto* list = json.if_array();
                if (!list || list->size() != Count)
                    input.Fail("expected a list of " + std::to_string(Count) + " numbers");
                for (int i = 0; i < Count; ++i)
                    vector[i] = ReadNumber<typename T::value_type>((*list)[std::size_t(i)], input);
            }};
}

// The value itself carries nothing; initialising it runs the lambda. Assignment replaces a
// converter that is already there, whereas Add keeps the first one.
const bool StandardConverters = [] {
    auto& all = Converters();
    all[typeid(Vec2)] = VectorConverter<Vec2, 2>();
    all[typeid(IVec2)] = VectorConverter<IVec2, 2>();
    all[typeid(Vec3)] = VectorConverter<Vec3, 3>();
    all[typeid(Vec4)] = VectorConverter<Vec4, 4>();
    all[typeid(Quat)] = {[](const void* value, JsonOutput& output) {
                             const Vec3 angles = ToEuler(*static_cast<const Quat*>(value));
                             output.Write(angles);
                         },
                         [](void* value, const JsonValue& json, JsonInput& input) {
                             // Starts from the present angles, so that {"y": 90} turns one axis
                             // and leaves the other two as they were.
                             Vec3 angles = ToEuler(*static_cast<Quat*>(value));
                             VectorConverter<Vec3, 3>().read(&angles, json, input);
                             *static_cast<Quat*>(value) = FromEuler(angles);
                         }};
    return true;
}();

}  // namespace

ContentStyle::ContentStyle() {
    refusesUnknownMembers = true;
    matchesAnyCase = true;
}

// Only a leading underscore brings the capital letter: "textSize" stays as it is. A lone "_"
// leaves an empty name, hence the test before its first letter is changed.
std::string ContentStyle::MemberName(const TypeTable& owner, const FieldEntry& field) const {
    std::string name(field.name.substr(field.name.starts_with('_') ? 1 : 0));
    if (field.name.starts_with('_') && !name.empty()) name[0] = char(std::toupper(name[0]));
    return name;
}

const ContentStyle& ContentStyle::Instance() {
    static const auto& style = *new ContentStyle;
    return style;
}

// Returns false, and leaves the existing converter in place, if the type already has one.
bool ContentStyle::Add(const TypeTable& type, JsonConverter converter) {
    return Converters().emplace(*type.info, std::move(converter)).second;
}

const JsonConverter* ContentStyle::ConverterOf(const TypeTable& type) const {
    auto& converters = Converters();
    if (const auto found = converters.find(*type.info); found != converters.end()) return &found->second;
    // Recognised by name because each instance of these templates is a type of its own. The
    // converter treats the address of the value as that of a std::string, so such a type must have
    // its key at its very start. It captures nothing, so one converter serves them all.
    if (type.name.starts_with("AssetReference<") || type.name.starts_with("TemplateReference<")) {
        static const JsonConverter byKey{
            [](const void* value, JsonOutput& output) { output.Text(*static_cast<const std::string*>(value)); },
            [](void* value, const JsonValue& json, JsonInput& input) {
                if (!json.is_string()) input.Fail("expected the key of an asset");
                *static_cast<std::string*>(value) = json.get_string().c_str();
            }};
        return &byKey;
    }
    // The first request enters a converter in the shared map, and later ones find it in the lookup
    // above. The converter holds the type table by reference, so the table must live as long as
    // the map, which is to the end of the program. A reference without a target is written as
    // null.
    if (type.kind == TypeKind::Reference) {
        // One for each type of reference, kept like the others.
        return &converters
                    .emplace(*type.info, JsonConverter{[&type](const void* value, JsonOutput& output) {
                                                           const auto* target = type.reference.get(value);
                                                           if (target)
                                                               output.Text(target->DisplayName());
                                                           else
                                                               output.Null();
                                                       },
                                                       [&type](void* value, const JsonValue& json, JsonInput& input) {
                                                           input.ReadReference(type, value, json);
                                                       }})
                    .first->second;
    }
    return nullptr;
}

std::string ContentStyle::DiscriminatorOf(const TypeTable& base) const { return base.dynamicType ? "type" : ""; }
