// What the player has in hand: what they pressed last. Where there is no touch screen, the mouse goes with the
// keyboard.
#pragma once
#include <vector>

#include "engine/core/PerRun.h"
#include "engine/ui/CanvasGroup.h"

enum class Hand { Fingers, Keyboard, Gamepad };

class PlayersHand {
public:
    static Hand Holds();
    static void Watch();  // from the start of the app
};

// Shows what goes with the hand, e.g. the cap of a key that does the same as the button under it.
class ShownByHand final : public Component {
public:
    std::vector<Ref<SceneObject>> Fingers, Keyboard, Gamepad;
    std::vector<Ref<SceneObject>> WithLetters, WithoutLetters;  // on the gamepad's buttons
    Ref<CanvasGroup> Fader;                                     // brings in what has changed
    void OnEnable() override { Show(PlayersHand::Holds()); }
    void Update() override;
    FIELDS(ShownByHand, Fingers, Keyboard, Gamepad, WithLetters, WithoutLetters, Fader)

private:
    void Show(Hand hand);
    Hand _shown = Hand::Fingers;
};
