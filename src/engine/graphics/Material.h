// A shader with the values and keywords that it is drawn with. Many renderers can share one.
//
// As content it is of the kind "material":
//   { "shader": "Car", "keywords": ["_GLOW"], "queue": 2010,
//     "values": { "_Opacity": 0.5, "_Colour": "#F2C230", "_Tiling": [1, 1, 0, 0], "_Texture": "textures/asphalt" } }
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/data/JsonValue.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/ShaderValues.h"

class Material final : public Asset, public ShaderValues {
public:
    explicit Material(Shader& shader) : _shader(&shader) {}
    explicit Material(const std::string& shader) : Material(Shader::Get(shader)) {}
    explicit Material(const Material& original);  // a copy, with a life of its own
    ~Material() override;

    Shader& GetShader() const { return *_shader; }
    void SetShader(Shader& shader) { _shader = &shader; }

    std::string DisplayName() const override { return _name.empty() ? Key() : _name; }
    void SetName(std::string name) { _name = std::move(name); }

    void SetKeyword(PropertyId keyword, bool isOn);
    bool HasKeyword(PropertyId keyword) const;

    int Queue() const { return _queue.value_or(_shader->Queue()); }

    static Material* Read(const std::string& key, std::string_view text);

private:
    void ReadValue(const std::string& name, const JsonValue& json);

    Shader* _shader;
    std::string _name;
    std::vector<PropertyId> _keywords;
    std::optional<int> _queue;
    std::vector<Ref<Asset>> _heldAssets;
};
