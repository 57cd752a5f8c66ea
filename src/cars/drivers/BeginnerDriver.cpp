#include "cars/drivers/BeginnerDriver.h"

#include "foundation/VectorUtility.h"

// Right of the middle, for a moment further to one side.
Vec3 BeginnerDriver::Target(float speed) const {
    constexpr float lane = 3;
    const float ahead = Along() + 10 + speed * 0.6f;
    const Vec3 place = At(ahead), way = VectorUtility::Normalised(VectorUtility::ZeroY(At(ahead + 1) - At(ahead - 1)));
    return place + Vec3{way.z, 0, -way.x} * (lane + _aside);
}

CarInput BeginnerDriver::GenerateFrameInput(const CarSimulator& simulator, const CarInput&) {
    FindPlace();
    constexpr float farthest = 7, calm = 5;
    if (_frames++ % 90 == 0)
        _aside = farthest * (float(_chance() - _chance.min()) / float(_chance.max() - _chance.min()) * 2 - 1);
    const float speed = std::max(simulator.GetState().Body.Dynamic.Speed / 3.6f, 0.0f);
    const float angle = SignedAngle(VectorUtility::ZeroY(_car.Rigidbody().Rotation() * Forward),
                                    VectorUtility::ZeroY(Target(speed) - _car.Rigidbody().Position()), Up);
    _decided.push_back(angle > calm ? 1 : angle < -calm ? -1 : 0);
    const int steer = _decided.front();
    _decided.pop_front();
    CarInput keys;
    keys.Acceleration = SmoothInput::FromBool(true);
    keys.Left = SmoothInput::FromBool(steer < 0);
    keys.Right = SmoothInput::FromBool(steer > 0);
    return keys;
}
