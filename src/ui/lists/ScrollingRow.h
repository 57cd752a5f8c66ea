// An endless row that drifts from one point to another. What its places show, the classes that derive from it decide.
#pragma once
#include "engine/core/Task.h"
#include "ui/GenericItemContainer.h"

class ScrollingRow : public Component {
public:
    void Awake() override;
    void LateUpdate() override { Advance(); }
    FIELDS(ScrollingRow, _lerpFrom, _lerpTo, _spacing, _itemSize, _panRate, _itemContainerTemplate)

protected:
    Task<> Fill();  // once the canvases are laid out
    virtual void FillContainer(GenericItemContainer& container) = 0;

private:
    struct Entry {
        float Position = 0;  // from 0 at the start to 1 at the end
        Ref<GenericItemContainer> ItemContainer;
    };
    void Add(float position);
    void Place(const Entry& entry) const;
    float Length() const;
    void Advance();

    Ref<RectTransform> _lerpFrom, _lerpTo;
    float _spacing = 0, _itemSize = 0, _panRate = 0;
    Ref<GenericItemContainer> _itemContainerTemplate;
    std::vector<Entry> _entries;
};
