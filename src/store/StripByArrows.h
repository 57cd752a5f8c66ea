// Beside an EarnableItemList that shows what is chosen large, e.g. a car: left and right choose the next one, from the
// view's main button, too, which keeps the focus. On the list itself the focus goes along.
#pragma once
#include "engine/controls/Focus.h"

class StripByArrows final : public FocusSteps {
public:
    bool Take(const Selectable& from, Vec2 direction) override;
    FIELDS(StripByArrows)
};
