// What the keys of a device do, a line for each.
#pragma once
#include "foundation/ui/TextLocalizer.h"
#include "ui/KeyCaps.h"

class KeyLine final : public Component {
public:
    Ref<KeyCaps> Keys;
    Ref<TextLocalizer> What;
    FIELDS(KeyLine, Keys, What)
};

class KeyList final : public Component {
public:
    struct Line {
        std::string Keys;  // as KeyCaps has them
        Ref<LocalizedString> What;
        float GapBefore = 0;
        FIELDS(Line, Keys, What, GapBefore)
    };
    std::vector<Line> Lines;
    void Awake() override;
    FIELDS(KeyList, Lines)
};
