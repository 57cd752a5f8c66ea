// The tricks that a car is doing, stacked up: the more points one has, the larger it is.
#pragma once
#include "cars/CarManager.h"
#include "hud/controls/TrickListDisplayEntry.h"

class ActiveTrickListDisplay final : public Component {
public:
    void Setup(const Ref<CarManager>& carManager) { _carManager = carManager; }

    void Awake() override { _entryTemplate->Owner().SetActive(false); }
    void FixedUpdate() override;
    void Update() override;
    FIELDS(ActiveTrickListDisplay, _flipLayout, _spacing, _speed, _scalePerPoint, _scaleChangeRate, _maxScale,
           _entryTemplate)

private:
    using Entry = TrickListDisplayEntry;
    Entry& EntryOf(const TrickState& state);
    void LayOut(float scaleShare, float moveShare, const Entry* onlyThis = nullptr) const;

    bool _flipLayout = false;  // the oldest is at the bottom, not the newest
    float _spacing = 0;
    float _speed = 10;  // of positions
    float _scalePerPoint = 0, _scaleChangeRate = 10, _maxScale = 1;
    Ref<Entry> _entryTemplate;
    Ref<CarManager> _carManager;
    std::vector<Ref<Entry>> _entryInstances;  // the oldest first
    std::vector<TrickState> _trickStates;     // a member, so that its memory is reused
};
