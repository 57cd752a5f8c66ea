// The air between the player's car and what it nearly hits, heard on that side.
#pragma once
#include "cars/CarReceivers.h"
#include "cars/sound/AudioSourceRandomizer.h"

class NearMissTrickSimulator;

class NearMissSound final : public Component, public ICarDriverReceiver {
public:
    void SetCarDriver(const std::shared_ptr<CarDriver>& carDriver) override;
    void FixedUpdate() override;
    FIELDS(NearMissSound, _simulator, _left, _right)

private:
    Ref<NearMissTrickSimulator> _simulator;
    Ref<AudioSourceRandomizer> _left, _right;
    bool _isPlayer = false;
    int _side = 0;
};
