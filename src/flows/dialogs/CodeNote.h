// A text on how the code comes to the player, with the other one for servers that send no mail.
#pragma once
#include "foundation/ui/TextLocalizer.h"

class CodeNote final : public Component {
public:
    void Awake() override;
    FIELDS(CodeNote, _withoutMail)

private:
    Ref<LocalizedString> _withoutMail;
};
