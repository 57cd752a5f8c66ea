// The layer of modal dialogs: a stack of which only the top one is active, over a dimmed game that no touch reaches. A
// dialog leaves by being destroyed.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

class PopupSystem final : public Component {
public:
    // The app's own one, made when it is first asked for.
    static PopupSystem* Instance();
    static void SetInstance(PopupSystem* instance) { _instance = instance; }

    // The target is the dialog's root component.
    void Show(Component& target);   // on top, at once
    void Queue(Component& target);  // below all others, from the next frame on
    void ClearAndReset();           // ejects what is left; whoever owns it still disposes of it

    void Awake() override;
    void LateUpdate() override { Evaluate(); }
    FIELDS(PopupSystem, _blackoutShow, _blackoutHide, _inputBlockingCanvasGroup)

private:
    void Adopt(SceneObject& dialog);
    void Evaluate();
    void ClearBackdropAtOnce();

    static inline Ref<PopupSystem> _instance;
    Ref<AnimationSequence> _blackoutShow, _blackoutHide;
    Ref<CanvasGroup> _inputBlockingCanvasGroup;
    bool _blackoutShowing = false;
    std::vector<Ref<SceneObject>> _stack;  // the top one last
};
