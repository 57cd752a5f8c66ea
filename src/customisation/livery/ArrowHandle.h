// On a handle that fingers drag: a key or a click takes hold of it, and the arrows move it then. The same key and the
// way back let it go, and so does whoever goes elsewhere.
#pragma once
#include "engine/controls/Focus.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/Selectable.h"
#include "foundation/Scopes.h"

class ArrowHandle : public FocusSteps, public IPointerClickHandler {
public:
    bool IsHeld() const { return _isHeld; }
    void LetGo();
    Vec2 TakeSteps() { return std::exchange(_steps, Vec2{0}); }  // since it was last asked

    bool Take(const Selectable& from, Vec2 direction) override;
    void OnPointerClick(PointerEvent& pointer) override;
    void Update() override;
    void OnDisable() override { LetGo(); }
    FIELDS(ArrowHandle, _shownWhileHeld, _beside, _longestStep)

private:
    bool IsBeside(const Selectable& control) const { return _beside && control.Owner().IsChildOf(*_beside); }

    Ref<SceneObject> _shownWhileHeld;
    Ref<SceneObject> _beside;  // to its right: what else can be done with what is held. Or none
    float _longestStep = 1;    // while an arrow is held, each goes farther
    bool _isHeld = false;
    Vec2 _steps{0};
    float _step = 1;
    Scope _back;
};
