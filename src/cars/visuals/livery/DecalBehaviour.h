// A part of a livery on a car: what paints, or what is painted. It belongs to the nearest manager above it.
#pragma once
#include "engine/scene/SceneObject.h"

class DecalManager;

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
    Ref<DecalManager> _boundParent;
};
