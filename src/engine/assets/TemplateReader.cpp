/*
 * Turns the JSON text of a template into a tree of scene objects wrapped in a Template. The first
 * round walks the JSON recursively, makes or finds the objects and components, and sets plain
 * values such as the position at once. The second runs the queued registered fields, then the
 * queued component contents, when the whole tree stands. Both share one ContentInput, which
 * carries the root and the assets held for the result. A failure destroys the root recorded so
 * far, and the reader's destructor releases the held assets.
 */
#include "engine/assets/Content.h"
#include "engine/assets/Pack.h"
#include "engine/assets/Template.h"
#include "engine/assets/TemplateFilling.h"

// Made on first use, so that AddField can run from static initialisers in whatever order they
// come. The transparent std::less<> lets ReadMember look up a string_view without making a string.
static std::map<std::string, Template::Fill (*)(SceneObject&), std::less<>>& Fields() {
    static auto& fields = *new std::map<std::string, Template::Fill (*)(SceneObject&), std::less<>>;
    return fields;
}
// The first maker of a name stays: a second call with that name changes nothing and returns false.
bool Template::AddField(std::string name, Fill (*make)(SceneObject&)) {
    return Fields().emplace(std::move(name), make).second;
}

// Builds all objects first, then fills the fields, so that they can refer to any of them.
class TemplateReader {
public:
    static Template* Read(const std::string& key, std::string_view text) {
        TemplateReader reader;
        try {
            const auto json = ParseJson(text, true);
            reader._input.root = &reader.ReadObject(json, nullptr);
            for (const auto& field : reader._fields) {
                reader._place = field.place;
                field.fill(field.json, reader._input);
            }
            for (const auto& fill : reader._fills) {
                reader._place = fill.component->Owner().Path() + " " + std::string(fill.component->Type().name);
                reader._input.self = &fill.component->Owner();
                const auto read = [&] {
                    reader._input.Read(fill.component->Type(), fill.component->Type().fromObject(fill.component),
                                       fill.json);
                };
                AroundFilling ? AroundFilling(*fill.component, read) : read();
            }
        } catch (const DamagedAssetError&) {
            if (reader._input.root) Destroy(reader._input.root);
            // Goes on unchanged, without the key and place that the next handler puts in front.
            throw;
        } catch (const std::exception& error) {
            if (reader._input.root) Destroy(reader._input.root);
            // _place tells what was read last, as in "Car/Wheel: an object has no field ...". It
            // is still empty where the JSON itself cannot be parsed.
            throw AssetError(key, (reader._place.empty() ? "" : reader._place + ": ") + error.what());
        }
        auto* made = Object::New<Template>(*reader._input.root);
        // From here the template keeps the held assets; without this move the reader's destructor
        // would release them.
        made->_heldAssets = std::move(reader._input.heldAssets);
        return made;
    }

private:
    // What a template that cannot be read needed is not needed.
    ~TemplateReader() {
        for (const auto& asset : _input.heldAssets) Assets::Release(static_cast<Asset*>(asset.Get()));
    }

    struct Fill {
        Component* component;
        JsonValue json;
    };
    struct Field {
        std::string place;
        Template::Fill fill;
        JsonValue json;
    };

    SceneObject& ReadObject(const JsonValue& json, SceneObject* parent, std::span<SceneObject* const> inherited = {}) {
        const auto& object = json.as_object();
        auto& made = MakeObject(object, parent, inherited);
        // Recorded before the members are read: if one of them throws, Read finds the half-built
        // tree here and destroys it.
        if (!parent) _input.root = &made;
        for (const auto& member : object) ReadMember(made, member.key(), member.value());
        return made;
    }

    // The one of that name among those that its parent got from a base, or a new one.
    SceneObject& MakeObject(const boost::json::object& object, SceneObject* parent,
                            std::span<SceneObject* const> inherited) {
        const auto* name = object.if_contains("name");
        const std::string text = name ? std::string(name->as_string()) : "Object";
        if (text.empty()) throw std::runtime_error("an object has an empty name");
        _place = parent ? parent->Path() + "/" + text : text;
        const auto known = std::ranges::find(inherited, text, &SceneObject::Name);
        // The inherited object is changed in place, and a "base" beside its name is not looked at.
        // An entry without a name matches nothing, even where an inherited object is called
        // "Object".
        if (name && known != inherited.end()) return **known;
        const auto* base = object.if_contains("base");
        if (!base) return parent ? SceneObject::Create(text, parent) : SceneObject::CreateDormant(text);
        auto& original = Assets::LoadNow<Template>(std::string(base->as_string()));
        _input.heldAssets.push_back(&original);
        // A root has no parent to be instantiated under, so it gets one for a moment and is
        // detached before that one is destroyed.
        auto& holder = parent ? *parent : SceneObject::CreateDormant("holder");
        auto& made = Instantiate(original.Root(), &holder);
        if (!parent) {
            made.SetParent(nullptr, false);
            Destroy(&holder);
        }
        if (name) made.SetName(text);
        return made;
    }

    void ReadMember(SceneObject& made, std::string_view key, const JsonValue& value) {
        const auto read = [&](auto start) {
            _input.Read(start, value);
            return start;
        };
        if (key == "name" || key == "base") return;
        // The order of the cases settles clashes: a registered field cannot replace the ones above
        // it, but goes before "components", "children" and capitalised component names.
        if (key == "active")
            made.SetActive(value.as_bool());
        else if (key == "layer")
            made.SetLayer(read(Layer{}));
        else if (key == "position")
            made.SetLocalPosition(read(made.LocalPosition()));
        else if (key == "rotation")
            made.SetLocalRotation(read(made.LocalRotation()));
        else if (key == "scale")
            made.SetLocalScale(read(made.LocalScale()));
        else if (const auto field = Fields().find(key); field != Fields().end())
            _fields.push_back({made.Path() + " " + field->first, field->second(made), value});
        else if (key == "components")
            for (const auto& component : value.as_array()) ReadComponent(made, component.as_object());
        else if (!key.empty() && key[0] >= 'A' && key[0] <= 'Z')
            ReadComponent(made, value.as_object(), key);
        else if (key == "children") {
            // Copied before the loop, which adds to the children. Two new entries named "Lamp"
            // thus give two objects, while two named like an inherited child both change that one.
            const std::vector<SceneObject*> inherited(made.Children().begin(), made.Children().end());
            for (const auto& child : value.as_array()) ReadObject(child, &made, inherited);
        } else
            throw std::runtime_error("an object has no field \"" + std::string(key) + "\"");
    }

    void ReadComponent(SceneObject& owner, boost::json::object fields, std::string_view typeName = {}) {
        const std::string name(typeName.empty() ? std::string_view(fields.at("type").as_string()) : typeName);
        const auto* type = TypeRegistry::Find(name);
        if (!type || !type->makeObject)
            throw std::runtime_error("no REGISTER_TYPE makes the component \"" + name + "\"");
        Component* component = nullptr;
        // There is no break, so the last component of exactly this type is taken. An entry
        // therefore changes what the base or an earlier entry added, unless "another" is true.
        for (auto* known : owner.Components())
            if (*known->Type().info == *type->info) component = known;
        const auto* another = fields.if_contains("another");
        if (!component || (another && another->as_bool())) component = &owner.AddComponent(*type);
        if (const auto* enabled = fields.if_contains("enabled")) component->SetEnabled(enabled->as_bool());
        // These three are dealt with here and must not reach the component as fields of its own.
        for (const char* own : {"type", "another", "enabled"}) fields.erase(own);
        _fills.push_back({component, std::move(fields)});
    }

    ContentInput _input;
    std::vector<Fill> _fills;
    std::vector<Field> _fields;
    std::string _place;
};

Template* Template::Read(const std::string& key, std::string_view text) { return TemplateReader::Read(key, text); }

static const bool Registered = Assets::RegisterKind(
    "template", [](const std::string& key, std::string bytes) -> Asset* { return Template::Read(key, bytes); });
