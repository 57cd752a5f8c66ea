// Frees a car from what it touches. Players hold the throttle, steer late and do not think of reversing: whatever
// stands before the nose of a slow car turns it aside, and steering into a wall does nothing until the car has left it.
//
// All of it follows from the input and the last touches, so that recordings replay alike.
#pragma once
#include "cars/simulation/BodyTuning.h"
#include "cars/simulation/CarInput.h"
#include "engine/physics/Contacts.h"

class RigidBody;

class ObstacleRelease {
public:
    void Reset() { *this = {}; }
    // Of the last step, in the car's own space.
    void Touch(const ContactPoint& point, const RigidBody& car, Vec3 half, const ObstacleReleaseTuning& tuning);
    void Update(const ObstacleReleaseTuning& tuning, float speed, float steering, float yawRate);
    // What is left of the steering.
    float Steering(const ObstacleReleaseTuning& tuning, float steering, float speed) const;
    void Push(const ObstacleReleaseTuning& tuning, RigidBody& car, float speed, float throttle);

private:
    // What touched the car since the last step.
    float _share = 0;    // of turn and slide; none where nothing stands before the nose
    float _weights = 0;  // of the points before the nose
    float _aside = 0;    // their places, -1 at the left end of the nose, 1 at the right one

    int _way = 0;                   // to which it turns: 1 right, -1 left, 0 nothing has stood there for a while
    float _free = 0;                // seconds without anything before the nose
    float _blocked = 0;             // seconds for which it could not turn
    float _sinceTouch[2] = {1, 1};  // seconds, left and right
};
