#include "engine/assets/Content.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/scene/SceneObject.h"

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
        if (leavesOutAssets) return;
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
