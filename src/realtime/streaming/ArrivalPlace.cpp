/*
 * Keeps cars that arrive on the same spot from standing in each other. Hear compares the own car
 * with the last keyframe of another player's chunk, StandsIn decides whether the two are too close
 * at the place of arrival, and MoveAside looks for a free spot nearby. Each teleport sets a new
 * place of arrival.
 */
#include "realtime/streaming/ArrivalPlace.h"

#include "engine/physics/Physics.h"

static constexpr float Room = 3;  // metres from car to car

ArrivalPlace::ArrivalPlace(const Ref<CarManager>& car)
    : _car(car),
      _arrival(car->Rigidbody().Position()),
      _newArrival(car->Teleported.Subscribe([this] { _arrival = _car->Rigidbody().Position(); })) {}

bool ArrivalPlace::StandsIn(Vec3 place) const {
    const Vec3 own = _car->Rigidbody().Position();
    return glm::distance(own, _arrival) < 1 && glm::distance(own, place) < Room;
}

// Both hear of each other: the later name in the order of accounts makes room.
void ArrivalPlace::Hear(const Uuid& account, const StreamedRecordingChunk& chunk) const {
    if (!_car || !_car->CarDriver() || chunk.Keyframes.empty()) return;
    const auto& other = chunk.Keyframes.back().CarState.RigidbodyState;
    const bool isStanding = glm::length(other.Velocity) < 1;
    if (isStanding && _car->CarDriver()->AccountId.Id() > account.Id() && StandsIn(other.Position)) MoveAside();
}

// Beside the others, else behind them, where there is road and no wall between.
void ArrivalPlace::MoveAside() const {
    const Vec3 from = _car->Rigidbody().Position() + Up;
    const Quat rotation = _car->Rigidbody().Rotation();
    const auto isFree = [&](Vec3 place) {
        return std::ranges::none_of(CarManager::All(), [&](const CarManager* car) {
            return car != _car.Get() && glm::distance(car->Rigidbody().Position(), place) < Room;
        });
    };
    // The first fit wins: level with the car, then 7 behind, then 14. If none fits, the car stays
    // where it is.
    for (const float behind : {0.0f, 7.0f, 14.0f})
        for (const float aside : {3.5f, -3.5f, 7.0f, -7.0f, 0.0f}) {
            const Vec3 way = rotation * Vec3{aside, 0, -behind};
            const float length = glm::length(way);
            // Zero aside and zero behind gives length 0, which is thrown out here before the
            // division. For 3.5 aside the ray reaches 5.5, so a wall just past the spot rules it
            // out too.
            if (length < Room || Physics::Raycast(from, way / length, length + 2, MaskOf(Layer::Wall))) continue;
            const auto ground = Physics::Raycast(from + way + Up * 2.0f, -Up, 8, MaskOf(Layer::Drivable));
            if (ground && isFree(ground.point)) return _car->ResetToLocation(ground.point + Up * 0.2f, rotation);
        }
}
