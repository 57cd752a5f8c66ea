#include "ui/AnimatedScreen.h"

#include "foundation/ui/UiAnimationUtility.h"

void AnimatedScreen::PlayIntro() { UiAnimationUtility::QueueIntroAnimation(Owner(), *_introAnimation); }
void AnimatedScreen::SkipIntro() { _introAnimation->Play(), _introAnimation->Complete(); }

Task<> AnimatedScreen::PreDisposeDestroyAsync() {
    _introAnimation->Kill();
    return UiAnimationUtility::PlaySmoothlyAsync(*_outroAnimation);
}
