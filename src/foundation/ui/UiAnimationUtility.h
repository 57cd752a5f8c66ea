// Animations that begin smoothly: a new screen costs a long frame, so its intro waits on its first frame until that has
// passed.
//
// Every wait here ends normally when its token is cancelled; the animation then stops where it is.
#pragma once
#include "engine/tween/AnimationSequence.h"

class UiAnimationUtility {
public:
    static Task<> DelayForSmootherAnimations(CancelToken ct);

    static Task<> PlaySmoothlyAsync(AnimationSequence& animation, CancelToken ct = {});
    static Task<> PlaySmoothlyAsync(Tween tween, CancelToken ct = {});

    // Once the canvases are laid out, and until the root is destroyed.
    static void QueueIntroAnimation(SceneObject& root, AnimationSequence& animation) {
        QueueIntroAnimationAwaitable(root, animation).Forget();
    }
    static Task<> QueueIntroAnimationAwaitable(SceneObject& root, AnimationSequence& animation);
    // Built when its turn comes, from the layout that it finds.
    static void QueueIntroAnimation(SceneObject& root, std::function<Sequence()> build);
};
