/*
 * Turns the text of a reference in authored content into a pointer to an asset, a scene object or
 * one of its components. The type table says which of these is meant and refuses what does not
 * fit. Assets loaded on the way are noted in `heldAssets`, one entry per hold.
 */
#include "engine/assets/Content.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Pack.h"
#include "engine/assets/Template.h"
#include "engine/scene/SceneObject.h"

void ContentInput::ReadReference(const TypeTable& type, void* reference, const JsonValue& json) {
    if (json.is_null()) {
        type.reference.set(reference, nullptr);
        return;
    }
    if (!json.is_string()) Fail("expected the path of an object or the key of an asset");
    const std::string text(json.get_string());
    // An empty text leaves an asset reference as it was; only null clears it.
    if (type.reference.isInScene)
        ReferToObject(type, reference, text);
    else if (!text.empty())
        ReferToAsset(type, reference, text);
}

void ContentInput::ReferToAsset(const TypeTable& type, void* reference, const std::string& text) {
    // Comes before the check for left-out assets, so these are set even then. They take no hold.
    if (auto* found = findById ? findById(text) : nullptr) {
        if (!type.reference.set(reference, found)) Fail("\"" + text + "\" is of another type");
        return;
    }
    if (leavesOutAssets) return;
    Asset* asset = nullptr;
    try {
        asset = &Assets::LoadNow<Asset>(text);
        // Noted before the type is checked, so the hold can be given back even if that fails.
        heldAssets.push_back(asset);
    } catch (const DamagedAssetError&) {
        throw;  // no fault of this document: it has to be fetched anew
    } catch (const std::exception& error) {
        Fail(error.what());
    }
    if (!type.reference.set(reference, asset)) Fail("the asset \"" + text + "\" is of another type");
}

void ContentInput::ReferToObject(const TypeTable& type, void* reference, const std::string& path) {
    auto* object = FindObject(path);
    if (!object) Fail("there is no object \"" + path + "\"");
    if (type.reference.set(reference, object)) return;
    // The first component that fits wins, so their order decides between several of one type.
    for (auto* component : object->Components()) {
        if (type.reference.set(reference, component)) return;
    }
    Fail("the object \"" + path + "\" has no component that fits");
}

SceneObject* ContentInput::FindObject(const std::string& path) {
    if (path.starts_with("asset:")) {
        // "asset:ui/Dialog" loads the template "ui/Dialog" and gives its root.
        auto& asset = Assets::LoadNow<Template>(path.substr(6));
        heldAssets.push_back(&asset);
        return &asset.Root();
    }
    if (path == ".") return self;
    // "./Button" asks `self` for "Button", while "../" paths go to FindChild whole. Without `self`
    // both are looked up from `root`.
    if (self && path.starts_with("./")) return self->FindChild(std::string_view(path).substr(2));
    if (self && path.starts_with("../")) return self->FindChild(path);
    return root ? root->FindChild(path) : nullptr;
}
