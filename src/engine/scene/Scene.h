// What lies at the top of the hierarchy: the objects that have no parent. Those that are kept across scenes live in a
// scene of their own, which is never unloaded.
#pragma once
#include <string>
#include <vector>

#include "engine/core/Object.h"

class SceneObject;

class Scene final : public Object {
public:
    static Scene& Add(std::string name);  // a new, empty scene
    static Scene& Active();               // where new objects go
    static void SetActive(Scene& scene);
    static Scene& KeptAlive();
    static const std::vector<Scene*>& Loaded();  // the kept one last

    const std::string& Name() const { return _name; }
    std::string DisplayName() const override { return _name; }
    const std::vector<SceneObject*>& Roots() const { return _roots; }

private:
    friend class Object;
    friend class SceneObject;
    friend class Scenes;
    explicit Scene(std::string name) : _name(std::move(name)) {}
    static void Remove(Scene& scene);
    std::string _name;
    std::vector<SceneObject*> _roots;
};
