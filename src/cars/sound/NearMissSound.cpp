#include "cars/sound/NearMissSound.h"

#include "cars/CarDriver.h"
#include "cars/tricks/NearMissTrickSimulator.h"

REGISTER_TYPE(NearMissSound);

void NearMissSound::SetCarDriver(const std::shared_ptr<CarDriver>& carDriver) {
    _isPlayer = carDriver && carDriver->IsLocalPlayer;
}

void NearMissSound::FixedUpdate() {
    if (!_isPlayer || !_simulator) return;
    const int before = std::exchange(_side, _simulator->PassingSide());
    if (_side != 0 && before == 0) (_side > 0 ? _right : _left)->TriggerSound();
}
