// Reads authored content. References to assets load them: `heldAssets` says which to release.
#pragma once
#include "engine/data/ContentStyle.h"

class Asset;
class SceneObject;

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
    bool leavesOutAssets = false;  // references to assets with a key stay empty, for who never looks at them

    void ReadReference(const TypeTable& type, void* reference, const JsonValue& json) override;

private:
    void ReferToAsset(const TypeTable& type, void* reference, const std::string& text);
    void ReferToObject(const TypeTable& type, void* reference, const std::string& path);
    SceneObject* FindObject(const std::string& path);
};
