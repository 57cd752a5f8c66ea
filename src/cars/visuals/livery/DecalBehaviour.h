// A part of a livery on a car: what paints, or what is painted. It belongs to the nearest manager above it.
#pragma once
#include "engine/scene/SceneObject.h"

class DecalBehaviour;

// Knows the parts of one livery.
class IDecalManager {
public:
    virtual void AddDecalBehaviour(DecalBehaviour& behaviour) = 0;
    virtual void RemoveDecalBehaviour(DecalBehaviour& behaviour) = 0;

protected:
    ~IDecalManager() = default;
};

class DecalBehaviour : public Component {
public:
    virtual bool HasChanges() const { return _forceChangeFlag; }
    virtual void ApplyChanges() { _forceChangeFlag = false; }
    virtual void OnValidate() { _forceChangeFlag = true; }

    // While the car is put together under an inactive root, none of its parts is enabled yet.
    void PrepareFromCarFactory() { UpdateParentBinding(false); }

    void OnEnable() override { UpdateParentBinding(false); }
    void OnParentChanged() override { UpdateParentBinding(false); }
    void OnDisable() override { UpdateParentBinding(true); }

private:
    void UpdateParentBinding(bool isDisable);

    bool _forceChangeFlag = false;
    Ref<IDecalManager> _boundParent;
};
