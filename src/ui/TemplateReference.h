// A template that code takes by name; its root has a component of this class. It can stand in the source of its screen:
//
//   static const TemplateReference<LevelRoadScreen> Original{"ui/garage/LevelRoad"};
//
// It is loaded when it is first asked for, and stays until the run ends: the next one may have other content.
#pragma once
#include <set>

#include "engine/assets/Template.h"

template<class T>
struct TemplateReference {
    std::string Key;

    TemplateReference() = default;
    TemplateReference(const char* key);
    const T& Get() const;
    FIELDS(TemplateReference, Key)
};

class TemplatesByName {
public:
    static const Template& Get(const std::string& key);

    // All that code names, with the class that it takes each for: what is cooked is compared with them.
    struct Named {
        std::string Key;
        std::string_view Class;
        auto operator<=>(const Named&) const = default;
    };
    static std::set<Named>& All();
};

template<class T>
TemplateReference<T>::TemplateReference(const char* key) : Key(key) {
    TemplatesByName::All().insert({Key, TypeNameOf<T>()});
}

template<class T>
const T& TemplateReference<T>::Get() const {
    if (const auto* component = TemplatesByName::Get(Key).Root().template GetComponent<T>()) return *component;
    throw AssetError(Key, "its root has no " + std::string(TypeNameOf<T>()));
}
