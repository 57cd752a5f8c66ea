// The heading of a level in the list of contracts. It stays in view while its contracts scroll past.
#pragma once
#include "engine/controls/ScrollRect.h"
#include "engine/ui/Label.h"
#include "foundation/LocalizedString.h"
#include "ui/GraphicColorSet.h"

class ContractLevelHeader final : public Component {
public:
    // Its place may be anything from the left edge of the level's first contract to that of the last.
    void Setup(int levelIndex, bool locked, float minPos, float maxPos);
    void UpdatePos();
    void Awake() override;
    FIELDS(ContractLevelHeader, _scrollRect, _levelTitle, _levelShortFormattedLocale, _unlockedElements,
           _lockedElements, _unlockedColorSet, _lockedColorSet, _line, _contractWidth)

private:
    Ref<ScrollRect> _scrollRect;
    Ref<Label> _levelTitle;
    Ref<LocalizedString> _levelShortFormattedLocale;
    std::vector<Ref<SceneObject>> _unlockedElements, _lockedElements;
    Ref<GraphicColorSet> _unlockedColorSet, _lockedColorSet;
    Ref<RectTransform> _line;  // spans the level: to the right edge of its last contract
    float _contractWidth = 0;
    float _minPos = 0, _maxPos = 0;
};
