#include "shell/help/TextByDevice.h"

REGISTER_TYPE(TextByDevice);

void TextByDevice::Show(Hand hand) {
    _shown = hand;
    const auto& text = hand == Hand::Gamepad && Pad ? Pad : hand == Hand::Keyboard && Keys ? Keys : Touch;
    Text->SetLocalizedString(text.Get());
}

void TextByDevice::Update() {
    if (const Hand hand = PlayersHand::Holds(); hand != _shown) Show(hand);
}
