// A pack of decals. Its preview goes through them; all packs on the screen change at the same time.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "store/CarItemDisplay.h"
#include "store/DecalPackPreviewUi.h"

class DecalPackDisplay final : public CarItemDisplay {
public:
    void Setup(const Ref<DecalPackDefinition>& decalPackDefinition, const IItemDisplayQueryResolver& queryResolver);
    void Update() override { ShowPreview(); }
    FIELDS_OF_DERIVED(DecalPackDisplay, CarItemDisplay, _packName, _decalCount, _decalPackPreview, _decalChangeInterval,
                      _decalChangeAnimation)

private:
    void ScheduleChange();
    void ShowPreview();
    Ref<Label> _packName, _decalCount;
    Ref<DecalPackPreviewUi> _decalPackPreview;
    float _decalChangeInterval = 1;  // seconds
    Ref<AnimationSequence> _decalChangeAnimation;
    double _nextDecalChangeTime = 0;
    Ref<DecalPackDefinition> _decalPackDefinition;
};
