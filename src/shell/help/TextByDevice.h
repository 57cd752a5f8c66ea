// Help speaks of what the player has in hand: the pad, the keys, or the screen's own buttons.
#pragma once
#include "foundation/ui/TextLocalizer.h"
#include "ui/PlayersHand.h"

class TextByDevice final : public Component {
public:
    Ref<TextLocalizer> Text;
    Ref<LocalizedString> Touch, Keys, Pad;

    void OnEnable() override { Show(PlayersHand::Holds()); }
    void Update() override;
    FIELDS(TextByDevice, Text, Touch, Keys, Pad)

private:
    void Show(Hand hand);
    Hand _shown = Hand::Fingers;
};
