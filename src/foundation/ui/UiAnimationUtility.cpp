/*
 * Plays an animation so that the long frame of a new screen does not swallow its beginning. Both
 * overloads of PlaySmoothlyAsync wrap their animation in a Player, and PlaySmoothly drives it:
 * start, pause at once, wait a few frames, resume, wait for the end. The queued intros first wait
 * for the end of the frame and then take the same path. The token reaches every wait, and
 * cancelling it kills the animation.
 */
#include "foundation/ui/UiAnimationUtility.h"

#include "engine/core/Waits.h"
#include "engine/scene/SceneObject.h"
#include "foundation/D.h"

namespace {

// What both kinds of animation are here.
struct Player {
    // A tween passes the same Play for start and resume, while a sequence has a separate Resume.
    std::function<void()> start, pause, resume, kill;
    std::function<Task<>(CancelToken)> ended;
};

// Player and token are taken by value because they live in the coroutine's frame, long after the
// caller has returned.
Task<> PlaySmoothly(Player player, CancelToken ct) {
    // A token cancelled beforehand leaves the animation untouched: it is neither started nor
    // killed.
    if (ct.stop_requested()) co_return;
    try {
        player.start();
        // Started and paused at once, the animation stands at its beginning while the slow frames
        // pass, so the screen does not show its final state first.
        player.pause();
        co_await UiAnimationUtility::DelayForSmootherAnimations(ct);
        player.resume();
        co_await player.ended(ct);
        co_await UiAnimationUtility::DelayForSmootherAnimations(ct);
    } catch (const Cancelled&) {
        // Cancellation ends here and is not thrown on, so an awaiting caller goes on as after a
        // normal end. Other exceptions are reported and swallowed too.
        player.kill();
    } catch (...) {
        D::Exception();
    }
}

}  // namespace

Task<> UiAnimationUtility::DelayForSmootherAnimations(CancelToken ct) { return DelayFrames(3, std::move(ct)); }

Task<> UiAnimationUtility::PlaySmoothlyAsync(Tween tween, CancelToken ct) {
    // An empty tween counts as finished, without the frames of delay.
    if (!tween) return Finished();
    const auto play = [tween]() mutable { tween.Play(); };
    return PlaySmoothly({play, [tween]() mutable { tween.Pause(); }, play, [tween]() mutable { tween.Kill(); },
                         [tween](CancelToken ct) { return tween.Ended(std::move(ct)); }},
                        std::move(ct));
}

Task<> UiAnimationUtility::PlaySmoothlyAsync(AnimationSequence& animation, CancelToken ct) {
    // Killed with its object, it ends like any other.
    const auto call = [animation = Ref(&animation)](auto operation) {
        // Each operation checks the Ref again when it runs, since the object may have been
        // destroyed during any of the waits. std::invoke lets lambdas and member pointers pass
        // through the same wrapper.
        return [=] {
            if (animation) std::invoke(operation, *animation);
        };
    };
    return PlaySmoothly({call([](AnimationSequence& a) { a.Play(); }), call(&AnimationSequence::Pause),
                         call(&AnimationSequence::Resume), call(&AnimationSequence::Kill),
                         [animation = Ref(&animation)](CancelToken ct) {
                             return animation ? animation->Ended(std::move(ct)) : Finished();
                         }},
                        std::move(ct));
}

Task<> UiAnimationUtility::QueueIntroAnimationAwaitable(SceneObject& root, AnimationSequence& animation) {
    const auto ct = root.DestroyToken();
    // The token and the Ref are taken before the first wait; after it neither reference parameter
    // is used, as both objects may be gone.
    const Ref held = &animation;
    co_await EndOfFrame(ct);
    if (held) co_await PlaySmoothlyAsync(*held, ct);
}

void UiAnimationUtility::QueueIntroAnimation(SceneObject& root, std::function<Sequence()> build) {
    // The lambda captures nothing and gets its values as parameters, which are kept in the
    // coroutine's frame. Captures would belong to the temporary lambda and be gone after the first
    // wait.
    [](SceneObject& root, std::function<Sequence()> build) -> Task<> {
        const auto ct = root.DestroyToken();
        co_await EndOfFrame(ct);
        co_await PlaySmoothlyAsync(build(), ct);
    }(root, std::move(build))
                                                                  .Forget();
}
