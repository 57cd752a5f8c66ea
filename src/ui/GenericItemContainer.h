// A frame for one item's content.
#pragma once
#include "engine/ui/Label.h"

class GenericItemContainer final : public Component {
public:
    Ref<RectTransform> ChildRoot;  // where the content goes
    Ref<Label> Name;               // of what is there, for those who write it
    FIELDS(GenericItemContainer, ChildRoot, Name)
};
