#include "engine/assets/Content.h"

#include <charconv>
#include <typeindex>

#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Palette.h"

namespace {

std::unordered_map<std::type_index, JsonConverter>& Converters() {
    static auto& converters = *new std::unordered_map<std::type_index, JsonConverter>;
    return converters;
}

Colour ReadColour(std::string_view text, const JsonInput& input) {
    if (!text.starts_with('#'))
        if (const auto named = Palette::Find(text)) return *named;
    std::uint32_t value = 0;
    const auto digits = text.starts_with('#') ? text.substr(1) : std::string_view{};
    const auto end = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16).ptr;
    if (end != digits.data() + digits.size() || (digits.size() != 6 && digits.size() != 8))
        input.Fail("expected a colour like \"#F2C230\" or \"#F2C230C0\", found \"" + std::string(text) + "\"");
    return digits.size() == 6 ? Colour::FromHex(value) : Colour::FromHex(value >> 8, float(value & 255) / 255);
}

float ReadNumber(const JsonValue& json, const JsonInput& input) {
    if (!json.is_number()) input.Fail("expected a number");
    return json.to_number<float>();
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
                        const auto axis = part.key().size() == 1
                                              ? std::string_view("xyzw").substr(0, Count).find(part.key()[0])
                                              : std::string_view::npos;
                        if (axis == std::string_view::npos)
                            input.Fail("a vector has no \"" + std::string(part.key()) + "\"");
                        vector[int(axis)] = typename T::value_type(ReadNumber(part.value(), input));
                    }
                    return;
                }
                const auto* list = json.if_array();
                if (!list || list->size() != Count)
                    input.Fail("expected a list of " + std::to_string(Count) + " numbers");
                for (int i = 0; i < Count; ++i)
                    vector[i] = typename T::value_type(ReadNumber((*list)[std::size_t(i)], input));
            }};
}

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
                             Vec3 angles = ToEuler(*static_cast<Quat*>(value));
                             VectorConverter<Vec3, 3>().read(&angles, json, input);
                             *static_cast<Quat*>(value) = FromEuler(angles);
                         }};
    all[typeid(Colour)] = {[](const void* value, JsonOutput& output) {
                               const auto& colour = *static_cast<const Colour*>(value);
                               const auto part = [](float share) {
                                   return int(std::lround(std::clamp(share, 0.0f, 1.0f) * 255));
                               };
                               char text[12];
                               std::snprintf(text, sizeof text, colour.a == 1 ? "#%02X%02X%02X" : "#%02X%02X%02X%02X",
                                             part(colour.r), part(colour.g), part(colour.b), part(colour.a));
                               output.Text(text);
                           },
                           [](void* value, const JsonValue& json, JsonInput& input) {
                               if (!json.is_string()) input.Fail("expected a colour like \"#F2C230\"");
                               *static_cast<Colour*>(value) = ReadColour(json.get_string(), input);
                           }};
    return true;
}();

}  // namespace

ContentStyle::ContentStyle() {
    refusesUnknownMembers = true;
    matchesAnyCase = true;
}

std::string ContentStyle::MemberName(const TypeTable& owner, const FieldEntry& field) const {
    std::string name(field.name.substr(field.name.starts_with('_') ? 1 : 0));
    if (field.name.starts_with('_') && !name.empty()) name[0] = char(std::toupper(name[0]));
    return name;
}

const ContentStyle& ContentStyle::Instance() {
    static const auto& style = *new ContentStyle;
    return style;
}

bool ContentStyle::Add(const TypeTable& type, JsonConverter converter) {
    return Converters().emplace(*type.info, std::move(converter)).second;
}

const JsonConverter* ContentStyle::ConverterOf(const TypeTable& type) const {
    auto& converters = Converters();
    if (const auto found = converters.find(*type.info); found != converters.end()) return &found->second;
    if (type.name.starts_with("AssetReference<")) {
        static const JsonConverter byKey{
            [](const void* value, JsonOutput& output) { output.Text(*static_cast<const std::string*>(value)); },
            [](void* value, const JsonValue& json, JsonInput& input) {
                if (!json.is_string()) input.Fail("expected the key of an asset");
                *static_cast<std::string*>(value) = json.get_string().c_str();
            }};
        return &byKey;
    }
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
                                                           static_cast<ContentInput&>(input).ReadReference(type, value,
                                                                                                           json);
                                                       }})
                    .first->second;
    }
    return nullptr;
}

std::string ContentStyle::DiscriminatorOf(const TypeTable& base) const { return base.dynamicType ? "type" : ""; }

void ContentInput::ReadReference(const TypeTable& type, void* reference, const JsonValue& json) {
    if (json.is_null()) {
        type.reference.set(reference, nullptr);
        return;
    }
    if (!json.is_string()) Fail("expected the path of an object or the key of an asset");
    const std::string text(json.get_string());
    Object* target = nullptr;
    if (!type.reference.isInScene) {
        if (text.empty()) return;
        if (auto* found = findById ? findById(text) : nullptr) {
            if (!type.reference.set(reference, found)) Fail("\"" + text + "\" is of another type");
            return;
        }
        try {
            auto& asset = Assets::LoadNow<Asset>(text);
            heldAssets.push_back(&asset);
            target = &asset;
        } catch (const std::exception& error) {
            Fail(error.what());
        }
        if (!type.reference.set(reference, target)) Fail("the asset \"" + text + "\" is of another type");
        return;
    }
    SceneObject* object = nullptr;
    if (text.starts_with("asset:")) {
        auto& asset = Assets::LoadNow<Template>(text.substr(6));
        heldAssets.push_back(&asset);
        object = &asset.Root();
    } else if (text == ".") {
        object = self;
    } else if (self && text.starts_with("./")) {
        object = self->FindChild(std::string_view(text).substr(2));
    } else if (self && text.starts_with("../")) {
        object = self->FindChild(text);
    } else if (root) {
        object = root->FindChild(text);
    }
    if (!object) Fail("there is no object \"" + text + "\"");
    if (type.reference.set(reference, object)) return;
    for (auto* component : object->Components()) {
        if (type.reference.set(reference, component)) return;
    }
    Fail("the object \"" + text + "\" has no component that fits");
}
