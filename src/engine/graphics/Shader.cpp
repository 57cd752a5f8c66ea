#include "engine/graphics/Shader.h"

#include <algorithm>
#include <map>
#include <ranges>

#include "engine/assets/Assets.h"
#include "engine/assets/Content.h"

namespace {
struct BuiltInShaders {
    std::map<std::string, std::string_view, std::less<>> sources;
    std::map<std::string, Shader*, std::less<>> made;
};
BuiltInShaders& BuiltIn() {
    static auto& shaders = *new BuiltInShaders;
    return shaders;
}
const bool IsKindKnown = Assets::RegisterKind(
    "shader", [](const std::string& key, std::string bytes) -> Asset* { return Shader::Read(key, bytes); });

// Content names shaders as materials do.
const bool IsFormKnown = ContentStyle::Add(
    TableOf<Ref<Shader>>(), {[](const void* value, JsonOutput& output) {
                                 const auto* shader = static_cast<const Ref<Shader>*>(value)->Get();
                                 shader ? output.Text(shader->DisplayName()) : output.Null();
                             },
                             [](void* value, const JsonValue& json, JsonInput& input) {
                                 if (!json.is_string()) input.Fail("expected the name of a shader");
                                 *static_cast<Ref<Shader>*>(value) = &Shader::Get(json.get_string().c_str());
                             }});
}  // namespace

bool Shader::AddBuiltIn(std::string name, std::string_view source) {
    return BuiltIn().sources.emplace(std::move(name), source).second;
}

bool Shader::Exists(const std::string& name) { return BuiltIn().sources.contains(name) || Assets::Exists(name); }

Shader& Shader::Get(const std::string& name) {
    auto& [sources, made] = BuiltIn();
    if (const auto found = made.find(name); found != made.end()) return *found->second;
    const auto source = sources.find(name);
    // Those from content stay as well: there are few, and they are asked for by name again and again.
    auto* shader = source != sources.end() ? Read(name, source->second) : &Assets::LoadNow<Shader>(name);
    return *made.emplace(name, shader).first->second;
}

std::vector<Shader*> Shader::All() {
    for (const auto& [name, source] : BuiltIn().sources) Get(name);
    const auto shaders = std::views::values(BuiltIn().made);
    return {shaders.begin(), shaders.end()};
}

Shader* Shader::Read(const std::string& key, std::string_view source) {
    try {
        return Object::New<Shader>(ShaderSource::Parse(key, source));
    } catch (const std::runtime_error& error) {
        throw AssetError(key, std::string("the shader is wrong: ") + error.what());
    }
}

bool Shader::HasProperty(PropertyId id) const {
    return std::ranges::find(_source.properties, id, &ShaderSource::Property::id) != _source.properties.end();
}
std::string_view Shader::TypeOf(PropertyId id) const {
    const auto found = std::ranges::find(_source.properties, id, &ShaderSource::Property::id);
    return found == _source.properties.end() ? std::string_view{} : found->type;
}
bool Shader::HasKeyword(PropertyId keyword) const {
    return std::ranges::find(_source.keywords, keyword) != _source.keywords.end();
}
int Shader::PassNamed(std::string_view name) const {
    const auto found = std::ranges::find(_source.passes, name, &ShaderSource::Pass::name);
    return found == _source.passes.end() ? -1 : int(found - _source.passes.begin());
}
