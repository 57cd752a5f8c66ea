// All components of one type below an object, inactive ones too, so that they can be driven together.
#pragma once
#include "engine/scene/SceneObject.h"

template<class T>
class BaseComponentGroup : public Component {
public:
    const std::vector<Ref<T>>& GroupTargets() const { return _groupTargets; }
    void Start() override { _groupTargets = InitializeGroupTargets(); }

protected:
    virtual std::vector<Ref<T>> InitializeGroupTargets() {
        std::vector<Ref<T>> targets;
        for (auto* target : this->Owner().template GetAllInChildren<T>(true)) targets.push_back(target);
        return targets;
    }

private:
    std::vector<Ref<T>> _groupTargets;
};
