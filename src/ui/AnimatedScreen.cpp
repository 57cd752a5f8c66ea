/*
 * Plays a screen's intro, or jumps to its end, and on disposal plays the outro before giving up
 * the back key.
 */
#include "ui/AnimatedScreen.h"

#include "foundation/ui/UiAnimationUtility.h"
#include "ui/GlobalBack.h"

void AnimatedScreen::PlayIntro() { UiAnimationUtility::QueueIntroAnimation(Owner(), *_introAnimation); }
void AnimatedScreen::SkipIntro() { _introAnimation->Play(), _introAnimation->Complete(); }
void AnimatedScreen::TakeBackKey(std::function<void()> onBack) {
    _backKey = GlobalBack::BackHandlerScope(std::move(onBack));
}

Task<> AnimatedScreen::PreDisposeDestroyAsync() {
    if (_introAnimation && _outroAnimation) {  // otherwise the view is being destroyed, and they went first
        // Stops an intro still under way, so that it does not run against the outro.
        _introAnimation->Kill();
        co_await UiAnimationUtility::PlaySmoothlyAsync(*_outroAnimation);
    }
    _backKey.Dispose();
}
