/*
 * Keeps the running components in three lists, one for each kind of update, and calls them in the
 * order in which they were added. SceneObject::Wake adds a component and Sleep removes it; its
 * _places say where it stands in each list, so that removal needs no search. No update reaches a
 * component before RunStarts has got to it. Destroyed objects wait here too, until FreeBuried
 * deletes them.
 */
#include "engine/scene/ComponentLists.h"

#include "engine/core/Log.h"

namespace {
struct Lists {
    std::vector<Component*> updated[3];  // gaps are closed when the list runs
    std::vector<Ref<Component>> starting;
    std::vector<Object*> buried;
};
Lists& All() {
    static auto& lists = *new Lists;
    return lists;
}
}  // namespace

void ComponentLists::Add(Component& component) {
    auto& lists = All();
    if (!component._isStarted) lists.starting.push_back(&component);
    for (int kind = 0; kind < 3; ++kind) {
        // Bit and list share a number: HasFixedUpdate is 1 << 0, HasUpdate 1 << 1, HasLateUpdate 1
        // << 2.
        if (!(component._type->callbacks & (1u << kind))) continue;
        component._places[kind] = int(lists.updated[kind].size());
        lists.updated[kind].push_back(&component);
    }
}

void ComponentLists::Remove(Component& component) {
    for (int kind = 0; kind < 3; ++kind) {
        if (component._places[kind] < 0) continue;
        // Leaves a gap, because Run may be walking this list; the other places stay right.
        All().updated[kind][std::size_t(component._places[kind])] = nullptr;
        component._places[kind] = -1;
    }
}

void ComponentLists::RunStarts() {
    auto& starting = All().starting;
    while (!starting.empty()) {
        for (const auto& reference : std::exchange(starting, {})) {
            auto* component = reference.Get();
            // One that sleeps before its Start is listed again by the next Add; one listed twice
            // starts once.
            if (!component || !component->_isRunning || component->_isStarted) continue;
            component->_isStarted = true;
            try {
                component->Start();
            } catch (...) {
                Log::Exception(std::current_exception(), component);
            }
        }
    }
}

void ComponentLists::Run(Kind kind, void (Component::*callback)()) {
    auto& list = All().updated[kind];
    std::size_t kept = 0;
    for (auto* component : list) {
        if (!component) continue;
        // [A, null, C] becomes [A, C], and C's place goes from 2 to 1.
        component->_places[kind] = int(kept);
        list[kept++] = component;
    }
    list.resize(kept);
    // Components that come during the run wait for the next one.
    std::size_t i = 0;
    while (i < kept) {
        Component* component = nullptr;
        // i lives outside the try, so that the walk goes on behind the component that threw.
        try {
            for (; i < kept; ++i) {
                component = list[i];
                if (component && component->_isStarted) (component->*callback)();
            }
        } catch (...) {
            Log::Exception(std::current_exception(), component);
            ++i;
        }
    }
}

void ComponentLists::RunFixedUpdates() { Run(Fixed, &Component::FixedUpdate); }
void ComponentLists::RunUpdates() { Run(Normal, &Component::Update); }
void ComponentLists::RunLateUpdates() { Run(Late, &Component::LateUpdate); }

void ComponentLists::Bury(Object& object) { All().buried.push_back(&object); }

void ComponentLists::FreeBuried() {
    auto& buried = All().buried;
    while (!buried.empty()) {
        for (auto* object : std::exchange(buried, {})) delete object;
    }
}
