// Help speaks of what the player holds: the pad where one is connected, else the keys, else the screen's own buttons.
#pragma once
#include "foundation/ui/TextLocalizer.h"

class TextByDevice final : public Component {
public:
    Ref<TextLocalizer> Text;
    Ref<LocalizedString> Touch, Keys, Pad;

    void OnEnable() override;
    FIELDS(TextByDevice, Text, Touch, Keys, Pad)
};
