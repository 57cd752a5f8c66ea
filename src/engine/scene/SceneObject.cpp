/*
 * Runs the life of scene objects and their components: activity, hierarchy, pose and destruction.
 * Changes of parent or scene end in AttachTo, which relinks the object, marks its pose as changed
 * and lets RefreshActive wake or put to sleep what lies below. World poses are worked out when
 * asked for and kept until MarkPoseChanged. Callbacks may change the hierarchy at will, so loops
 * that call them walk copies of the lists, and state is set before a callback and tested again
 * after it.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/scene/ComponentLists.h"
#include "engine/scene/Placement.h"
#include "engine/scene/Scene.h"

// ---------------------------------------------------------------------------------------------------------- component

std::string Component::DisplayName() const {
    return (_owner ? _owner->Path() + " " : "") + std::string(_type ? _type->name : "");
}

// On an object that is not active only the flag changes; RefreshActive looks at it through Wake
// when the object comes on.
void Component::SetEnabled(bool isEnabled) {
    if (_isEnabled == isEnabled) return;
    _isEnabled = isEnabled;
    if (!_owner || !_owner->_isActiveInHierarchy) return;
    if (isEnabled)
        SceneObject::Wake(*this);
    else
        SceneObject::Sleep(*this);
}

// Deletion waits for FreeBuried, so a component that destroys itself in a callback still has its
// memory when the callback returns.
void Component::Free() { ComponentLists::Bury(*this); }

// An exception ends the callback of one component, not the walk over the others.
template<class Call>
static void Guarded(Component& component, Call call) {
    try {
        call();
    } catch (...) {
        Log::Exception(std::current_exception(), &component);
    }
}

void SceneObject::Wake(Component& component) {
    if (!component._isAwake) {
        component._isAwake = true;
        Guarded(component, [&] { component.Awake(); });
    }
    // Awake may have destroyed the component, disabled it, switched its object off, or already set
    // it running through a nested call.
    if (!component.IsAlive() || component._isRunning || !component._isEnabled ||
        !component._owner->_isActiveInHierarchy)
        return;
    // Set before OnEnable, so that a component which disables itself there passes through Sleep in
    // full: it leaves the lists and gets its OnDisable.
    component._isRunning = true;
    ComponentLists::Add(component);
    Guarded(component, [&] { component.OnEnable(); });
}

void SceneObject::Sleep(Component& component) {
    if (!component._isRunning) return;
    // Cleared first, so that a nested Sleep returns at once and OnDisable comes once for each
    // OnEnable.
    component._isRunning = false;
    ComponentLists::Remove(component);
    Guarded(component, [&] { component.OnDisable(); });
}

// ------------------------------------------------------------------------------------------------------------ objects

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
    auto& object = *Object::New<SceneObject>(std::move(name));
    if (parent) object._layer = parent->_layer;
    object.AttachTo(parent, parent ? parent->_scene : &Scene::Active());
    return object;
}

// Without parent or scene it is not active, so components added to it sleep until AttachTo gives
// it a place.
SceneObject& SceneObject::CreateDormant(std::string name) { return *Object::New<SceneObject>(std::move(name)); }

void SceneObject::Free() { ComponentLists::Bury(*this); }

std::string SceneObject::Path() const { return _parent ? _parent->Path() + "/" + _name : _name; }

void SceneObject::SetLayer(Layer layer, bool withChildren) {
    _layer = layer;
    if (withChildren)
        for (auto* child : _children) child->SetLayer(layer, true);
}

void SceneObject::SetActive(bool isActive) {
    if (_isActive == isActive) return;
    _isActive = isActive;
    RefreshActive();
    if (_parent)
        for (auto* component : std::vector(_parent->_components)) component->OnChildrenChanged();
}

void SceneObject::RefreshActive() {
    // A root is active only within a scene; a child needs its parent to be active as well as its
    // own flag.
    const bool isActive = _isActive && (_parent ? _parent->_isActiveInHierarchy : _scene != nullptr);
    if (isActive == _isActiveInHierarchy) return;
    // The whole subtree counts as changed before the first callback comes.
    std::vector<Ref<Component>> changed;
    // A child whose own flag is off was inactive before and stays so, with all below it, and is
    // passed over.
    const std::function<void(SceneObject&)> mark = [&](SceneObject& object) {
        object._isActiveInHierarchy = isActive;
        for (auto* component : object._components) changed.push_back(component);
        for (auto* child : object._children)
            if (child->_isActive) mark(*child);
    };
    mark(*this);
    // An earlier callback may have destroyed a component or switched its object back. The
    // reference is then empty, or the object's present state no longer fits, and the component is
    // left to the nested change.
    for (const auto& reference : changed) {
        auto* component = reference.Get();
        if (!component) continue;
        if (isActive && component->_owner->_isActiveInHierarchy)
            Wake(*component);
        else if (!isActive && !component->_owner->_isActiveInHierarchy)
            Sleep(*component);
    }
}

// ---------------------------------------------------------------------------------------------------------- hierarchy

std::vector<SceneObject*>& SceneObject::Sisters() const {
    // Shared by objects that have neither parent nor scene. It must stay empty, so AttachTo adds
    // only where there is one of the two.
    static std::vector<SceneObject*> none;
    return _parent ? _parent->_children : _scene ? _scene->_roots : none;
}

SceneObject& SceneObject::Root() { return _parent ? _parent->Root() : *this; }

void SceneObject::SetScene(Scene* scene) {
    _scene = scene;
    for (auto* child : _children) child->SetScene(scene);
}

void SceneObject::MovedInHierarchy() {
    for (auto* component : std::vector(_components)) component->OnParentChanged();
    for (auto* child : std::vector(_children)) child->MovedInHierarchy();
}

void SceneObject::AttachTo(SceneObject* parent, Scene* scene, bool keepsPosition) {
    // A reference, as the callbacks below may destroy the old parent before it is told.
    const Ref<SceneObject> oldParent = _parent;
    // Must come before _parent and _scene change, since Sisters finds the old list through them.
    if (auto& sisters = Sisters(); !sisters.empty()) std::erase(sisters, this);
    _parent = parent;
    SetScene(scene);
    if (_parent || _scene) Sisters().push_back(this);
    if (keepsPosition && _placement) _placement->MoveTo(_position);
    MarkPoseChanged();
    RefreshActive();
    // Waking or sleeping above may have destroyed the object.
    if (!IsAlive()) return;
    MovedInHierarchy();
    for (auto* changed : {oldParent.Get(), parent}) {
        if (!changed) continue;
        for (auto* component : std::vector(changed->_components)) component->OnChildrenChanged();
    }
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPose) {
    if (parent == _parent) return;
    // IsChildOf also holds for the object itself, so it cannot become its own parent either. A
    // loop would make the walks up and down the hierarchy endless.
    if (parent && parent->IsChildOf(*this)) throw std::logic_error("\"" + _name + "\" cannot lie inside itself");
    // Read while the old parent still counts.
    const Pose pose = WorldPose();
    const Vec3 scale = WorldScale();
    if (keepWorldPose) {
        const Vec3 outer = parent ? parent->WorldScale() : Vec3{1};
        const Pose local =
            parent ? Pose{parent->ToLocal(pose.position), glm::conjugate(parent->Rotation()) * pose.rotation} : pose;
        _position = local.position;
        _rotation = local.rotation;
        // A world scale of 6 under a parent of scale 2 becomes 3. Where the parent is flat, with
        // scale 0 on an axis, there is nothing to divide by and the world scale is taken as it is.
        for (int axis = 0; axis < 3; ++axis) _scale[axis] = outer[axis] != 0 ? scale[axis] / outer[axis] : scale[axis];
    }
    AttachTo(parent, parent ? parent->_scene : _scene, keepWorldPose);
}

int SceneObject::SiblingIndex() const {
    const auto& sisters = Sisters();
    const auto found = std::ranges::find(sisters, this);
    return found == sisters.end() ? 0 : int(found - sisters.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    auto& sisters = Sisters();
    const auto found = std::ranges::find(sisters, this);
    if (found == sisters.end()) return;
    sisters.erase(found);
    // The object has left the list by now: of four sisters three remain, so an index of 9 becomes
    // 3, the end, and -1 becomes 0.
    sisters.insert(sisters.begin() + std::clamp(index, 0, int(sisters.size())), this);
    if (_parent)
        for (auto* component : std::vector(_parent->_components)) component->OnChildrenChanged();
}

bool SceneObject::IsChildOf(const SceneObject& other) const {
    for (auto* object = this; object; object = object->_parent)
        if (object == &other) return true;
    return false;
}

// Goes one name at a time: "Arm/../Leg" visits Arm, comes back and finds Leg. An empty path gives
// the object itself; a missing name, or ".." above a root, gives null. Among sisters of the same
// name the first is found.
SceneObject* SceneObject::FindChild(std::string_view path) const {
    auto* object = const_cast<SceneObject*>(this);
    while (object && !path.empty()) {
        const auto slash = path.find('/');
        const auto name = path.substr(0, slash);
        path = slash == path.npos ? std::string_view{} : path.substr(slash + 1);
        if (name == "..") {
            object = object->_parent;
        } else {
            const auto found = std::ranges::find(object->_children, name, &SceneObject::_name);
            object = found == object->_children.end() ? nullptr : *found;
        }
    }
    return object;
}

void SceneObject::KeepAcrossScenes() {
    // Only a root can be listed in a scene, so the whole tree moves, not just this branch.
    auto& root = Root();
    if (root._scene != &Scene::KeptAlive()) root.AttachTo(nullptr, &Scene::KeptAlive());
}

void SceneObject::MoveToScene(Scene& scene) {
    if (!_parent) return AttachTo(nullptr, &scene);
    // SetParent leaves an object without a parent in the scene it has, so the new scene is set
    // first. The old list is still found, through the parent.
    SetScene(&scene);
    SetParent(nullptr);
}

// --------------------------------------------------------------------------------------------------------------- pose

void SceneObject::MarkPoseChanged() {
    ++_poseVersion;
    // LocalToWorld makes the parent's pose known before its own, so a known pose never lies below
    // an unknown one. This saves walking the subtree again for each of several moves in a row.
    if (!_isPoseKnown) return;  // then none below is known either
    _isPoseKnown = false;
    if (_placement) _placement->PoseChanged();
    for (auto* child : _children) child->MarkPoseChanged();
}

// MarkPoseChanged may stop above this object, so the versions of all parents count too. With 3
// here and 5 in the parent it is 8; a move of the parent makes it 9 if the parent's pose was
// unknown, else 10, as the child is then counted up too.
std::uint32_t SceneObject::PoseVersion() const { return _poseVersion + (_parent ? _parent->PoseVersion() : 0); }

void SceneObject::SetLocalPosition(Vec3 position) {
    // With a placement, _position only holds its last answer, which LocalToWorld fetches anew.
    if (_placement)
        _placement->MoveTo(position);
    else if (_position != position)
        _position = position, MarkPoseChanged();
}
void SceneObject::SetLocalRotation(Quat rotation) {
    if (_rotation == rotation) return;
    _rotation = rotation;
    MarkPoseChanged();
    if (_placement) _placement->ShapeChanged();
}
void SceneObject::SetLocalScale(Vec3 scale) {
    if (_scale == scale) return;
    _scale = scale;
    MarkPoseChanged();
    if (_placement) _placement->ShapeChanged();
}
void SceneObject::SetLocalPose(const Pose& pose) {
    SetLocalPosition(pose.position);
    SetLocalRotation(pose.rotation);
}

const Mat4& SceneObject::LocalToWorld() const {
    if (!_isPoseKnown) {
        // First, because a placement may count on the parent's pose when it is asked for its
        // position.
        if (_parent) _parent->LocalToWorld();
        if (_placement) _position = _placement->LocalPosition();
        _localToWorld = ToMatrix({_position, _rotation}, _scale);
        _worldRotation = _rotation;
        if (_parent) {
            // With a parent at x = 10 and of scale 3, not turned, a local x of 2 comes to lie at
            // 10 + 3 * 2 = 16.
            _localToWorld = _parent->LocalToWorld() * _localToWorld;
            _worldRotation = _parent->_worldRotation * _rotation;
        }
        _isPoseKnown = true;
    }
    return _localToWorld;
}

Quat SceneObject::Rotation() const {
    LocalToWorld();
    return _worldRotation;
}

Vec3 SceneObject::WorldScale() const {
    const Mat4& matrix = LocalToWorld();
    // Turning each axis of the matrix back and reading its own coordinate keeps the sign, which a
    // length would lose: a scale of -2 stays -2. Any skew from turned objects under unevenly
    // scaled parents is dropped.
    const Quat back = glm::conjugate(_worldRotation);
    return {(back * Vec3(matrix[0])).x, (back * Vec3(matrix[1])).y, (back * Vec3(matrix[2])).z};
}

void SceneObject::SetPosition(Vec3 position) { SetLocalPosition(_parent ? _parent->ToLocal(position) : position); }
void SceneObject::SetRotation(Quat rotation) {
    // World rotation is the parent's times the local one, so the parent's is undone from the left.
    SetLocalRotation(_parent ? glm::conjugate(_parent->Rotation()) * rotation : rotation);
}
void SceneObject::SetPose(const Pose& pose) {
    SetPosition(pose.position);
    SetRotation(pose.rotation);
}

// --------------------------------------------------------------------------------------------------------- components

Component& SceneObject::Attach(Component& component, const TypeTable& type) {
    // Owner, type and placement must be set before Wake, which reads the owner and the type's
    // callbacks and may run code that asks for the pose.
    component._owner = this;
    component._type = &type;
    _components.push_back(&component);
    if (auto* placement = component.AsPlacement()) _placement = placement;
    if (_isActiveInHierarchy) Wake(component);
    return component;
}

Component& SceneObject::AddComponent(const TypeTable& type) {
    auto* made = type.makeObject ? dynamic_cast<Component*>(type.makeObject()) : nullptr;
    if (!made) throw std::logic_error("\"" + std::string(type.name) + "\" is no component that can be made");
    return Attach(*made, type);
}

// --------------------------------------------------------------------------------------------------------- destruction

void SceneObject::TellDestroyed() {
    // Makes a Destroy of this object from within its own OnDisable or OnDestroy do nothing.
    _isBeingDestroyed = true;
    for (auto* component : std::vector(_components)) {
        Sleep(*component);  // where whoever is above it destroys it while going to sleep itself
        Guarded(*component, [&] { component->OnDestroy(); });
    }
    for (auto* child : std::vector(_children)) child->TellDestroyed();
}

void SceneObject::RetireAll() {
    // Children retire before their parent, and the list is emptied so that the parent keeps no
    // pointers to them.
    for (auto* child : std::exchange(_children, {})) child->RetireAll();
    for (auto* component : _components) component->Retire();
    Retire();
}

void Destroy(SceneObject* object) {
    if (!object || !object->IsAlive() || object->_isBeingDestroyed) return;
    // Puts the subtree to sleep while it still hangs in its place. The callbacks may destroy the
    // object themselves, hence the second test.
    object->SetActive(false);
    if (!object->IsAlive() || object->_isBeingDestroyed) return;
    // The whole subtree hears OnDestroy before any of it retires, so that its components can still
    // reach each other.
    object->TellDestroyed();
    auto* parent = object->_parent;
    // Taken out directly, not through AttachTo, which would call OnParentChanged on components
    // that are already gone.
    if (parent || object->_scene) std::erase(object->Sisters(), object);
    object->_parent = nullptr;
    object->RetireAll();
    if (parent && parent->IsAlive())
        for (auto* component : std::vector(parent->_components)) component->OnChildrenChanged();
}

void Destroy(Component* component) {
    if (!component || !component->IsAlive()) return;
    SceneObject::Sleep(*component);
    Guarded(*component, [&] { component->OnDestroy(); });
    // Another placement may have been attached since; that one stays. Without one, the object
    // keeps the last position it was given.
    if (component->AsPlacement() && component->AsPlacement() == component->_owner->_placement)
        component->_owner->_placement = nullptr;
    std::erase(component->_owner->_components, component);
    component->Retire();
}
