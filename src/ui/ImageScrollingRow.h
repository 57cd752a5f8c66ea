// An endless row of pictures that drifts from one point to another.
#pragma once
#include "engine/core/Task.h"
#include "engine/ui/Image.h"
#include "ui/GenericItemContainer.h"

class ImageScrollingRow final : public Component {
public:
    void Awake() override;
    void LateUpdate() override { Advance(); }
    FIELDS(ImageScrollingRow, _lerpFrom, _lerpTo, _spacing, _itemSize, _panRate, _itemContainerTemplate, _images)

private:
    struct Entry {
        float Position = 0;  // from 0 at the start to 1 at the end
        Ref<GenericItemContainer> ItemContainer;
    };
    Task<> Fill();
    void Add(float position);
    void Place(const Entry& entry) const;
    float Length() const;
    void Advance();

    Ref<RectTransform> _lerpFrom, _lerpTo;
    float _spacing = 0, _itemSize = 0, _panRate = 0;
    Ref<GenericItemContainer> _itemContainerTemplate;
    std::vector<Ref<Sprite>> _images;
    std::vector<Entry> _entries;
    int _itemIndex = 0;
    std::vector<Ref<Sprite>> _randomizedImages;
};
