// The texts at the foot of an item's card: the maker, and below it the name with the price beside it. A name that needs
// the room sends the price up to the maker, and takes two lines if it must.
#pragma once
#include "engine/ui/LayoutGroup.h"

class CardTexts final : public LayoutGroup {
public:
    void PlaceHorizontal() override;
    void PlaceVertical() override;
    FIELDS_OF_DERIVED(CardTexts, LayoutGroup, _maker, _name, _cost)

private:
    Ref<RectTransform> _maker, _name, _cost;
    bool _isPriceAbove = false;
};
