// A panel of help: a sign while it is closed; open, a picture and a sentence. It speaks of what the player has in hand:
// the pad, the keys, or the screen's own buttons.
#pragma once
#include "engine/ui/Image.h"
#include "foundation/ui/TextLocalizer.h"
#include "ui/KeyCaps.h"
#include "ui/PlayersHand.h"

class HelpPanel final : public Component {
public:
    Ref<Sprite> Sign, Picture;
    Ref<LocalizedString> Text, TextForKeys, TextForPad;
    std::string Keys, Pad;  // as KeyCaps names them

    void Awake() override;
    void OnEnable() override { Speak(PlayersHand::Holds()); }
    void Update() override;
    FIELDS(HelpPanel, Sign, Picture, Text, TextForKeys, TextForPad, Keys, Pad, _signImages, _pictureImage, _sentence,
           _keyCaps, _padCaps)

private:
    void Speak(Hand hand);
    std::vector<Ref<Image>> _signImages;
    Ref<Image> _pictureImage;
    Ref<TextLocalizer> _sentence;
    Ref<KeyCaps> _keyCaps, _padCaps;
    Hand _spokenTo = Hand::Fingers;
};
