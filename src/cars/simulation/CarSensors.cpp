/*
 * Derives the wall box, the cushion below it and the four wheel rays from one size and the same
 * tuning, so that they keep fitting together when a value changes. Awake writes the box into the
 * collider, so the tuned values have to be in place before it runs. While the component is
 * enabled, that collider is registered with CarCollisionModifier.
 */
#include "cars/simulation/CarSensors.h"

#include <stdexcept>

#include "cars/simulation/CarCollisionModifier.h"

REGISTER_TYPE(CarSensors);

CarSensors::Box CarSensors::GetBoxColliderOffsetAndSize() const {
    const float cushion = _airCushionDetector.Size.Value0To1();
    const Vec3 size = _totalColliderSize;
    // With a height of 1 and a cushion of 0.25, the centre lies at 0.625 and the box is 0.75 high:
    // it reaches from 0.25, where the cushion ends, up to 1.
    return {{0, size.y * (1 + cushion) / 2, 0}, {size.x, size.y * (1 - cushion), size.z}};
}

CarSensors::Box CarSensors::GetAirCushionOffsetAndSize() const {
    const float cushion = _airCushionDetector.Size.Value0To1(), inset = _airCushionDetector.EdgeInset.Value0To1();
    const Vec3 size = _totalColliderSize;
    return {{0, size.y * cushion / 2, 0}, {size.x * (1 - inset), size.y * cushion, size.z * (1 - inset)}};
}

CarSensors::WheelDetector CarSensors::GetWheelDetectorOriginAndLength(WheelIdentifier wheelIdentifier) const {
    using enum WheelIdentifier;
    if (wheelIdentifier < FrontLeft || wheelIdentifier > RearRight) throw std::out_of_range("wheelIdentifier");
    const bool isLeft = wheelIdentifier == FrontLeft || wheelIdentifier == RearLeft;
    const bool isFront = wheelIdentifier == FrontLeft || wheelIdentifier == FrontRight;
    const float cushion = _totalColliderSize.y * _airCushionDetector.Size.Value0To1();
    // The inset is a share of half the width: a width of 2 and an inset of 0.2 put the rays 0.8 to
    // either side.
    const float x = _totalColliderSize.x / 2 * (1 - _wheelDetectors.LeftRightEdgeInset.Value0To1());
    const float z = _totalColliderSize.z / 2 * (1 - _wheelDetectors.FrontBackEdgeInset.Value0To1());
    return {{isLeft ? -x : x, cushion, isFront ? z : -z}, cushion, _wheelDetectors.WheelAndSuspensionLength};
}

void CarSensors::Awake() {
    if (!_boxCollider) return;
    const auto box = GetBoxColliderOffsetAndSize();
    _boxCollider->Centre = box.Offset;
    _boxCollider->Size = box.Size;
    _boxCollider->Material = _physicMaterial;
    // The box is computed in the car's own space, so a leftover pose or scale on either object
    // would shift or stretch it.
    for (auto* object : {&Owner(), &_boxCollider->Owner()}) {
        object->SetLocalPose({});
        object->SetLocalScale(Vec3{1});
    }
    _boxCollider->Refresh();
}

void CarSensors::OnEnable() { CarCollisionModifier::AddCarCollider(_boxCollider.Get()); }
void CarSensors::OnDisable() { CarCollisionModifier::RemoveCarCollider(_boxCollider.Get()); }
