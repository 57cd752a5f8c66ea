/*
 * Copies an object with its subtree and components, and hangs the copy under a parent or into the
 * active scene. The copy has no scene while it is built, so none of its components wakes; AttachTo
 * or SetParent does that at the end, when their fields are filled. Each call of Instantiate takes
 * a fresh Cloner, because the table of originals and twins holds for one copy only.
 */
#include <algorithm>

#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

// Makes the objects first, then fills the components, so that every reference finds its counterpart.
class Cloner {
public:
    SceneObject& Copy(const SceneObject& original) {
        auto& copy = CopyObject(original);
        for (const auto& [from, to] : _components) {
            const auto& type = from->Type();
            // Fields are found from the start of the component's own class, which need not be
            // where its Component part lies.
            void* source = type.fromObject(const_cast<Component*>(from));
            void* target = type.fromObject(to);
            for (const auto& field : type.fields) CopyValue(field.type(), field.in(target), field.in(source));
        }
        return copy;
    }

    SceneObject& CopyTo(const SceneObject& original, SceneObject* parent, bool keepWorldPose) {
        auto& copy = Copy(original);
        // While the copy has no parent, its local pose is its world pose. SetParent then turns it
        // into one within the parent.
        if (keepWorldPose) copy.SetPose(original.WorldPose());
        // SetParent does nothing when the parent stays the same, and the copy has none yet: given
        // no parent, it would never bring the copy into a scene. AttachTo does.
        if (parent && keepWorldPose)
            copy.SetParent(parent, true);
        else
            copy.AttachTo(parent, parent ? parent->_scene : &Scene::Active());
        return copy;
    }

private:
    SceneObject& CopyObject(const SceneObject& original) {
        auto& copy = SceneObject::CreateDormant(original._name);
        copy._layer = original._layer;
        copy._isActive = original._isActive;
        copy._position = original._position;
        copy._rotation = original._rotation;
        copy._scale = original._scale;
        _counterparts.emplace(&original, &copy);
        for (auto* component : original._components) {
            auto& twin = copy.AddComponent(component->Type());
            // Set directly, as there is nothing to wake or put to sleep: the copy is not active in
            // a hierarchy yet.
            twin._isEnabled = component->_isEnabled;
            _counterparts.emplace(component, &twin);
            _components.emplace_back(component, &twin);
        }
        copy._children.reserve(original._children.size());
        for (auto* child : original._children) {
            auto& twin = CopyObject(*child);
            // Linked by hand, since AttachTo would call the components back before their fields
            // are filled.
            twin._parent = &copy;
            copy._children.push_back(&twin);
        }
        return copy;
    }

    // Tells whether a value must be walked piece by piece. The answer is kept by type, as it
    // depends on nothing else.
    static bool HoldsReferences(const TypeTable& type) {
        static std::unordered_map<const TypeTable*, bool> known;
        if (const auto found = known.find(&type); found != known.end()) return found->second;
        known[&type] = false;  // what a type holds of itself adds nothing
        const auto holds = [&] {
            switch (type.kind) {
                case TypeKind::Reference:
                    return true;
                case TypeKind::Owned:
                    return true;  // a copy of its own, whatever it holds
                case TypeKind::Record:
                    return std::ranges::any_of(type.fields,
                                               [](const auto& field) { return HoldsReferences(field.type()); });
                case TypeKind::List:
                    return HoldsReferences(type.list.element());
                case TypeKind::Map:
                    return HoldsReferences(type.map.value());
                case TypeKind::Optional:
                    return HoldsReferences(type.holder.target());
                default:
                    return false;
            }
        };
        return known[&type] = holds();
    }

    void CopyValue(const TypeTable& type, void* to, const void* from) {
        // A list of numbers goes over in one call; a list of records with a reference in them is
        // walked element by element.
        if (type.copy && !HoldsReferences(type)) {
            type.copy(to, from);
            return;
        }
        switch (type.kind) {
            case TypeKind::Reference: {
                auto* target = type.reference.get(from);
                const auto twin = _counterparts.find(target);
                // If A and its child B become A2 and B2, a field of A that refers to B gets B2.
                // One that refers to something outside the copied tree, or to nothing, keeps what
                // it had.
                type.reference.set(to, twin == _counterparts.end() ? target : twin->second);
                break;
            }
            case TypeKind::Record:
                for (const auto& field : type.fields)
                    CopyValue(field.type(), field.in(to), field.in(const_cast<void*>(from)));
                break;
            case TypeKind::List:
                CopyList(type, to, from);
                break;
            case TypeKind::Map:
                // Entries that the new component made for itself must not mix with the copied
                // ones. Keys are copied as they are; only values are walked.
                type.map.clear(to);
                type.map.each(from, [&](const void* key, const void* value) {
                    type.map.add(
                        to, [&](void* added) { type.map.key().copy(added, key); },
                        [&](void* added) { CopyValue(type.map.value(), added, value); });
                });
                break;
            case TypeKind::Optional:
            case TypeKind::Owned:
                CopyHeld(type, to, from);
                break;
            default:
                throw std::logic_error("A field of type " + std::string(type.name) + " cannot be copied");
        }
    }

    void CopyList(const TypeTable& type, void* to, const void* from) {
        const auto& list = type.list;
        if (list.isFixed) {
            // A fixed list can neither be cleared nor grow, so its elements are overwritten where
            // they lie. Both lists are walked in the same order, and the third element of one goes
            // to the third of the other.
            std::vector<const void*> elements;
            list.each(from, [&](const void* element) { elements.push_back(element); });
            std::size_t index = 0;
            list.each(to, [&](const void* element) {
                CopyValue(list.element(), const_cast<void*>(element), elements[index++]);
            });
            return;
        }
        list.clear(to);
        list.each(from, [&](const void* element) {
            list.add(to, [&](void* added) { CopyValue(list.element(), added, element); });
        });
    }

    void CopyHeld(const TypeTable& type, void* to, const void* from) {
        // Comes before the test for null, so that an empty original also empties the copy.
        type.holder.clear(to);
        const void* target = type.holder.get(from);
        if (!target) return;
        const auto& declared = type.holder.target();
        // The held object may be of a class derived from the declared one. An owned one is then
        // made and copied as what it really is, with the fields its class adds.
        const TypeTable* actual = declared.dynamicType ? TypeRegistry::Find(*declared.dynamicType(target)) : nullptr;
        if (actual && actual->make && type.kind == TypeKind::Owned) {
            void* made = actual->make();
            type.holder.adopt(to, made);
            CopyValue(*actual, made, target);
        } else {
            // An optional value, or one whose real type is not registered or cannot be made, is
            // copied as the declared type.
            CopyValue(declared, type.holder.fill(to), target);
        }
    }

    // Objects and components alike, from original to twin.
    std::unordered_map<const Object*, Object*> _counterparts;
    std::vector<std::pair<const Component*, Component*>> _components;
};

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent, bool keepWorldPose) {
    return Cloner().CopyTo(original, parent, keepWorldPose);
}
