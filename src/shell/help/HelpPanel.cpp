#include "shell/help/HelpPanel.h"

REGISTER_TYPE(HelpPanel);

void HelpPanel::Awake() {
    for (const auto& sign : _signImages) sign->SetSprite(Sign.Get());
    _pictureImage->SetSprite(Picture.Get());
    _keyCaps->Show(Keys);
    _padCaps->Show(Pad);
}

void HelpPanel::Speak(Hand hand) {
    _spokenTo = hand;
    const auto& text = hand == Hand::Gamepad && TextForPad     ? TextForPad
                       : hand == Hand::Keyboard && TextForKeys ? TextForKeys
                                                               : Text;
    _sentence->SetLocalizedString(text.Get());
}

void HelpPanel::Update() {
    if (const Hand hand = PlayersHand::Holds(); hand != _spokenTo) Speak(hand);
}
