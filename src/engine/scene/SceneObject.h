// A named thing in a scene: a place, an order among its sisters, children and components.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/math/Math.h"
#include "engine/scene/Component.h"

class Scene;

// The scene's layers. Their numbers travel in recordings: they stay, new ones are added behind.
enum class Layer : std::uint8_t {
    Default,
    Drivable,
    Wall,
    Car,
    Destroyer,
    Destructible,
    ReflectionProbeOnly,
    Ui,
    NameTag
};
ENUM_NAMES(Layer, Default, Drivable, Wall, Car, Destroyer, Destructible, ReflectionProbeOnly, Ui, NameTag)
using LayerMask = std::uint32_t;
constexpr LayerMask MaskOf(Layer layer) { return 1u << int(layer); }
template<class... More>
constexpr LayerMask MaskOf(Layer layer, More... more) {
    return MaskOf(layer) | MaskOf(more...);
}

class SceneObject final : public Object {
public:
    // A new object in the active scene, or under a parent. It is active.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    // One in no scene, as templates are: nothing in it wakes.
    static SceneObject& CreateDormant(std::string name);

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    std::string DisplayName() const override { return _name; }
    std::string Path() const;
    Layer GetLayer() const { return _layer; }
    void SetLayer(Layer layer, bool withChildren = false);

    bool ActiveSelf() const { return _isActive; }
    bool ActiveInHierarchy() const { return _isActiveInHierarchy; }
    void SetActive(bool isActive);

    // ------------------------------------------------------------------ hierarchy
    SceneObject* Parent() const { return _parent; }
    SceneObject& Root();
    void SetParent(SceneObject* parent, bool keepWorldPose = true);  // none: the top level of the scene it is in
    std::span<SceneObject* const> Children() const { return _children; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    bool IsChildOf(const SceneObject& other) const;       // of itself too
    SceneObject* FindChild(std::string_view path) const;  // "Panel/Title", "../Icon", "" for itself

    Scene* OwningScene() const { return _scene; }  // none for templates
    void KeepAcrossScenes();
    void MoveToScene(Scene& scene);  // to its top level, staying where it is

    // ------------------------------------------------------------------ pose
    Placement* GetPlacement() const { return _placement; }  // where one decides about its position
    Vec3 LocalPosition() const {
        if (_placement) LocalToWorld();
        return _position;
    }
    Quat LocalRotation() const { return _rotation; }
    Vec3 LocalScale() const { return _scale; }
    Pose LocalPose() const { return {LocalPosition(), _rotation}; }
    void SetLocalPosition(Vec3 position);
    void SetLocalRotation(Quat rotation);
    void SetLocalScale(Vec3 scale);
    void SetLocalPose(const Pose& pose);

    Vec3 Position() const { return Vec3(LocalToWorld()[3]); }
    Quat Rotation() const;
    Vec3 WorldScale() const;
    Pose WorldPose() const { return {Position(), Rotation()}; }
    void SetPosition(Vec3 position);
    void SetRotation(Quat rotation);
    void SetPose(const Pose& pose);

    const Mat4& LocalToWorld() const;
    Mat4 WorldToLocal() const { return glm::inverse(LocalToWorld()); }
    Vec3 ToWorld(Vec3 localPoint) const { return Vec3(LocalToWorld() * Vec4(localPoint, 1)); }
    Vec3 ToLocal(Vec3 worldPoint) const { return Vec3(WorldToLocal() * Vec4(worldPoint, 1)); }
    Vec3 ForwardAxis() const { return Rotation() * Forward; }
    Vec3 RightAxis() const { return Rotation() * Right; }
    Vec3 UpAxis() const { return Rotation() * Up; }
    std::uint32_t PoseVersion() const;  // differs after any change of its world pose
    void MarkPoseChanged();             // for its placement

    // ------------------------------------------------------------------ components
    template<class T>
    T& AddComponent();
    Component& AddComponent(const TypeTable& type);  // a registered type
    std::span<Component* const> Components() const { return _components; }
    // T is a class of component or an interface.
    template<class T>
    T* GetComponent() const;
    template<class T>
    T& GetOrAddComponent();
    template<class T>
    T* GetInParents(bool includeInactive = true) const;  // itself first
    template<class T>
    T* GetInChildren(bool includeInactive = false) const;  // itself first, depth first
    template<class T>
    std::vector<T*> GetAllInChildren(bool includeInactive = false) const;
    template<class Visit>
    void EachInHierarchy(Visit&& visit, bool includeInactive = true) const;

protected:
    void Free() override;

private:
    friend class Component;
    friend class Cloner;
    friend void Destroy(SceneObject*);
    friend void Destroy(Component*);

    explicit SceneObject(std::string name) : _name(std::move(name)) {}
    friend class Object;

    Component& Attach(Component& component, const TypeTable& type);
    void AttachTo(SceneObject* parent, Scene* scene, bool keepsPosition = false);
    void SetScene(Scene* scene);
    void RefreshActive();
    void MovedInHierarchy();
    static void Wake(Component& component);
    static void Sleep(Component& component);
    void TellDestroyed();
    void RetireAll();
    std::vector<SceneObject*>& Sisters() const;

    std::string _name;
    Layer _layer = Layer::Default;
    bool _isActive = true;
    bool _isActiveInHierarchy = false;
    bool _isBeingDestroyed = false;
    SceneObject* _parent = nullptr;
    Scene* _scene = nullptr;
    std::vector<SceneObject*> _children;
    std::vector<Component*> _components;
    Placement* _placement = nullptr;

    mutable Vec3 _position{0};
    Quat _rotation{1, 0, 0, 0};
    Vec3 _scale{1};
    mutable Mat4 _localToWorld{1};
    mutable Quat _worldRotation{1, 0, 0, 0};
    mutable bool _isPoseKnown = false;
    std::uint32_t _poseVersion = 0;
};

// From here on every reference to it and to all below it reads as absent, and look-ups leave it out.
// Its memory goes at the end of the frame.
void Destroy(SceneObject* object);
void Destroy(Component* component);

// A deep copy: references inside the template point into the copy, those to assets and outside objects stay, handlers
// are not copied. Without a parent it goes to the active scene. It wakes inside the call where its parent is active.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr, bool keepWorldPose = false);
template<class T>
    requires std::is_base_of_v<Component, T>
T& Instantiate(const T& original, SceneObject* parent = nullptr, bool keepWorldPose = false);

// ---------------------------------------------------------------------------------------------------------------------

namespace fields_detail {
template<class T>
const TypeTable& RegisteredTable() {
    static const TypeTable table = MakeRegisteredTable<T>();
    return table;
}
}  // namespace fields_detail

template<class T>
T& SceneObject::AddComponent() {
    return static_cast<T&>(Attach(*Object::New<T>(), fields_detail::RegisteredTable<T>()));
}

template<class T>
T* SceneObject::GetComponent() const {
    for (auto* component : _components) {
        if (auto* found = component->As<T>()) return found;
    }
    return nullptr;
}

template<class T>
T& SceneObject::GetOrAddComponent() {
    if (auto* found = GetComponent<T>()) return *found;
    return AddComponent<T>();
}

template<class T>
T* SceneObject::GetInParents(bool includeInactive) const {
    for (auto* object = this; object; object = object->_parent) {
        if (!includeInactive && !object->_isActiveInHierarchy) continue;
        if (auto* found = object->GetComponent<T>()) return found;
    }
    return nullptr;
}

template<class Visit>
void SceneObject::EachInHierarchy(Visit&& visit, bool includeInactive) const {
    if (!includeInactive && !_isActiveInHierarchy) return;
    visit(const_cast<SceneObject&>(*this));
    for (const auto* child : std::vector(_children)) child->EachInHierarchy(visit, includeInactive);
}

template<class T>
T* SceneObject::GetInChildren(bool includeInactive) const {
    if (!includeInactive && !_isActiveInHierarchy) return nullptr;
    if (auto* found = GetComponent<T>()) return found;
    for (const auto* child : _children) {
        if (auto* found = child->GetInChildren<T>(includeInactive)) return found;
    }
    return nullptr;
}

template<class T>
std::vector<T*> SceneObject::GetAllInChildren(bool includeInactive) const {
    std::vector<T*> found;
    EachInHierarchy(
        [&](SceneObject& object) {
            for (auto* component : object._components) {
                if (auto* match = component->As<T>()) found.push_back(match);
            }
        },
        includeInactive);
    return found;
}

template<class T>
    requires std::is_base_of_v<Component, T>
T& Instantiate(const T& original, SceneObject* parent, bool keepWorldPose) {
    const auto components = original.Owner().Components();
    const auto index = std::size_t(std::find(components.begin(), components.end(), &original) - components.begin());
    return static_cast<T&>(*Instantiate(original.Owner(), parent, keepWorldPose).Components()[index]);
}
