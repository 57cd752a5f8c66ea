#include "ui/AnimatedScreen.h"

#include "foundation/ui/UiAnimationUtility.h"

void AnimatedScreen::PlayIntro() { UiAnimationUtility::QueueIntroAnimation(Owner(), *_introAnimation); }
void AnimatedScreen::SkipIntro() { _introAnimation->Play(), _introAnimation->Complete(); }

Task<> AnimatedScreen::PreDisposeDestroyAsync() {
    if (!_introAnimation || !_outroAnimation) return Finished();  // the view is being destroyed, and they went first
    _introAnimation->Kill();
    return UiAnimationUtility::PlaySmoothlyAsync(*_outroAnimation);
}
