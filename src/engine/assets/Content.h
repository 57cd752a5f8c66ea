// How people write values in authored content: fields named as in the class (a private _textSize is "TextSize"),
// enumerations by name, colours as "#F2C230", vectors as lists, rotations as degrees [x, y, z], assets by key, objects
// of the same template by path.
#pragma once
#include "engine/data/Json.h"

class Asset;
class SceneObject;

// Values of further types: converters for one type in authored content. Call at start-up.
class ContentStyle final : public JsonStyle {
public:
    static const ContentStyle& Instance();
    static bool Add(const TypeTable& type, JsonConverter converter);

    ContentStyle();
    const JsonConverter* ConverterOf(const TypeTable& type) const override;
    std::string MemberName(const TypeTable& owner, const FieldEntry& field) const override;
    std::string DiscriminatorOf(const TypeTable& base) const override;
};

// Fills described objects from authored text. References to assets load them: `heldAssets` says which to release.
class ContentInput : public JsonInput {
public:
    ContentInput() : JsonInput(ContentStyle::Instance()) {}
    // Where paths start: the template's root, and the object that holds the component for paths that begin with "./".
    SceneObject* root = nullptr;
    SceneObject* self = nullptr;
    std::vector<Ref<Object>> heldAssets;

    // Assets that have no key of their own, such as the game's definitions. None where the id is unknown.
    using Finder = std::function<Asset*(std::string_view id)>;
    static inline Finder FindById;
    Finder findById = FindById;

    void ReadReference(const TypeTable& type, void* reference, const JsonValue& json);
};
