// What comes with one animation and leaves with another: screens above all, but also icons of the map and bubbles of
// the chat. Whoever shows it holds it in scopes; its object goes once the outro has played:
//
//   auto& screen = scopes.Add(InstancingStage::InstantiateUi(original, [&](MyScreen& copy) { copy.Setup(...); }));
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "foundation/DestroyOnDispose.h"

class AnimatedScreen : public Component, public IRuntimeDestroyOnDisposeAsync {
public:
    Task<> PreDisposeDestroyAsync() override;  // the outro
    FIELDS(AnimatedScreen, _introAnimation, _outroAnimation)

protected:
    void PlayIntro();  // for its set-up: once the canvases are laid out
    void SkipIntro();  // it is there at once
    // The back key is this screen's until it has faded: no press goes past it.
    void TakeBackKey(std::function<void()> onBack);

private:
    Ref<AnimationSequence> _introAnimation, _outroAnimation;
    Scope _backKey;
};
