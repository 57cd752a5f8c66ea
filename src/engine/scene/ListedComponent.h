// A component whose kind is asked for every frame: All() are those that are on, in the order in which they came.
#pragma once
#include "engine/scene/Component.h"

template<class T>
class ListedComponent : public Component {
public:
    static const std::vector<T*>& All() { return List(); }

    void OnEnable() override { List().push_back(static_cast<T*>(this)); }
    void OnDisable() override { std::erase(List(), static_cast<T*>(this)); }

private:
    static std::vector<T*>& List() {
        static auto& list = *new std::vector<T*>;
        return list;
    }
};
