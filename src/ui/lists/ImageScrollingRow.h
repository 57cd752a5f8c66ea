// An endless row of pictures, in an order of its own each time.
#pragma once
#include "engine/ui/Image.h"
#include "ui/lists/ScrollingRow.h"

class ImageScrollingRow final : public ScrollingRow {
public:
    void Awake() override;
    FIELDS_OF_DERIVED(ImageScrollingRow, ScrollingRow, _images)

protected:
    void FillContainer(GenericItemContainer& container) override;

private:
    std::vector<Ref<Sprite>> _images;
    int _itemIndex = 0;
    std::vector<Ref<Sprite>> _randomizedImages;
};
