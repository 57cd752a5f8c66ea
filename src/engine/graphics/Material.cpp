#include "engine/graphics/Material.h"

#include <algorithm>
#include <boost/json.hpp>

#include "engine/assets/Assets.h"
#include "engine/assets/Content.h"
#include "engine/assets/Palette.h"
#include "engine/graphics/Texture.h"

namespace {
const bool IsKindKnown = Assets::RegisterKind(
    "material", [](const std::string& key, std::string bytes) -> Asset* { return Material::Read(key, bytes); });

struct MaterialDocument {
    std::string shader;
    std::vector<std::string> keywords;
    std::optional<int> queue;
    FIELDS(MaterialDocument, shader, keywords, queue)
};
}  // namespace

Material::Material(const Material& original)
    : Asset(),
      ShaderValues(original),
      _shader(original._shader),
      _name(original._name),
      _keywords(original._keywords),
      _queue(original._queue) {}

Material::~Material() {
    for (const auto& asset : _heldAssets) Assets::Release(asset.Get());
}

void Material::SetKeyword(PropertyId keyword, bool isOn) {
    std::erase(_keywords, keyword);
    if (isOn) _keywords.push_back(keyword);
}
bool Material::HasKeyword(PropertyId keyword) const { return std::ranges::find(_keywords, keyword) != _keywords.end(); }

Material* Material::Read(const std::string& key, std::string_view text) {
    Owned<Material> material;
    try {
        auto json = ParseJson(text, true);
        if (!json.is_object()) throw std::runtime_error("a material is written as { \"shader\": ... }");
        boost::json::object values;
        if (const auto* found = json.get_object().if_contains("values")) values = found->as_object();
        json.get_object().erase("values");
        MaterialDocument document;
        ContentInput input;
        input.Read(document, json);
        material = MakeOwned<Material>(Shader::Get(document.shader));
        material->_queue = document.queue;
        for (const auto& keyword : document.keywords) {
            if (!material->_shader->HasKeyword(keyword))
                throw std::runtime_error("the shader has no keyword \"" + keyword + "\"");
            material->SetKeyword(keyword, true);
        }
        for (const auto& value : values) material->ReadValue(std::string(value.key()), value.value());
    } catch (const std::exception& error) {
        throw AssetError(key, error.what());
    }
    return material.release();
}

void Material::ReadValue(const std::string& name, const JsonValue& json) {
    if (!_shader->HasProperty(name)) throw std::runtime_error("the shader has no value \"" + name + "\"");
    const auto wrong = [&] { throw std::runtime_error("the value of \"" + name + "\" is not understood"); };
    if (json.is_number()) {
        if (_shader->TypeOf(name) == "int")
            SetInt(name, json.to_number<int>());
        else
            SetFloat(name, json.to_number<float>());
    } else if (const auto* list = json.if_array()) {
        if (list->size() > 4) wrong();
        Vec4 vector{0};
        for (std::size_t i = 0; i < list->size(); ++i) vector[int(i)] = (*list)[i].to_number<float>();
        SetVector(name, vector);
    } else if (const auto* text = json.if_string()) {
        if (text->starts_with('#') || Palette::Find(*text)) {
            Colour colour;
            ContentInput().Read(colour, json);
            SetColour(name, colour);
        } else {
            auto& texture = Assets::LoadNow<Texture>(std::string(*text));
            _heldAssets.push_back(&texture);
            SetTexture(name, &texture);
        }
    } else {
        wrong();
    }
}
