// A frame for one item's content.
#pragma once
#include "engine/ui/RectTransform.h"

class GenericItemContainer final : public Component {
public:
    Ref<RectTransform> ChildRoot;  // where the content goes
    FIELDS(GenericItemContainer, ChildRoot)
};
