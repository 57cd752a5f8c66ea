// A tree of objects that copies are made of. Nothing in it ever wakes.
//
//   {
//     "base": "ui/Button",                        // starts as a copy of that template; what follows changes it
//     "name": "Buy", "active": true, "layer": "Ui",
//     "position": [0, 1, 0], "rotation": [0, 90, 0], "scale": [1, 1, 1],
//     "rect": { "left": 48, "top": 160, "width": 520, "height": 314 },    // interface only: see RectTransform
//     "Image": { "Colour": "#C8FF2E", "Target": "Panel/Title" },          // a component, by its type
//     "components": [ { "type": "Image", "another": true } ],            // or in a list, for several of one type
//     "children": [ { "name": "Label", ... } ]
//   }
//
// A component whose type the object already has is changed, unless it says "another": true. A child whose name is there
// already is changed. Fields that refer to objects take paths from the template's root ("./" starts at the object
// itself), or "asset:ui/Dialog" for another template.
#pragma once
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

namespace boost::json {
class value;
}
class JsonInput;

class Template final : public Asset {
public:
    explicit Template(SceneObject& root) : _root(&root) {}
    ~Template() override;
    SceneObject& Root() const { return *_root; }

    // Throws AssetError, which names the object and the field.
    static Template* Read(const std::string& key, std::string_view text);

    // A field of objects that stands for a component, as "rect" does. It adds the component; what it returns fills that
    // once all objects are there. Give a static's value to Add.
    using Fill = std::function<void(const boost::json::value&, JsonInput&)>;
    static bool AddField(std::string name, Fill (*make)(SceneObject& owner));

private:
    friend class TemplateReader;
    SceneObject* _root;
    std::vector<Ref<Object>> _heldAssets;
};

template<class T>
T& InstantiateAsset(const Template& original, SceneObject* parent = nullptr) {
    return *Instantiate(original.Root(), parent).GetComponent<T>();
}

// A copy of the template with that key, which stays loaded while the copy lives.
SceneObject& InstantiateAsset(const std::string& key, SceneObject* parent = nullptr);
template<class T>
T& InstantiateAsset(const std::string& key, SceneObject* parent = nullptr) {
    return *InstantiateAsset(key, parent).GetComponent<T>();
}
// Keeps it loaded while the object lives.
void HoldWith(SceneObject& owner, HeldAsset<Template> loaded);
