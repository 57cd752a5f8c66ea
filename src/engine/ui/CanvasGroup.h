// Fades a part of the interface, or takes it away from the pointers, as a whole.
#pragma once
#include "engine/scene/Component.h"

// Hears when a group above it comes, goes, or changes whether it can be used.
class IGroupMember {
public:
    virtual void Refresh() = 0;

protected:
    ~IGroupMember() = default;
};

class CanvasGroup final : public Component {
public:
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha);  // kept within 0 and 1
    bool Interactable() const { return _interactable; }
    void SetInteractable(bool isInteractable);
    bool BlocksRaycasts() const { return _blocksRaycasts; }
    void SetBlocksRaycasts(bool blocks) { _blocksRaycasts = blocks; }
    bool IgnoresParentGroups() const { return _ignoresParentGroups; }

    // Of an object, with all the groups above it.
    static float AlphaOf(const SceneObject& object);
    static bool IsInteractable(const SceneObject& object);
    static bool BlocksRaycasts(const SceneObject& object);

    void OnEnable() override { Changed(); }
    void OnDisable() override { Changed(); }
    FIELDS(CanvasGroup, _alpha, _interactable, _blocksRaycasts, _ignoresParentGroups)

private:
    void Changed();
    float _alpha = 1;
    bool _interactable = true;
    bool _blocksRaycasts = true;
    bool _ignoresParentGroups = false;
};
