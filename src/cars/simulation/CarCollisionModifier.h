// Softens how collisions spin cars: what touches one gives it an eighth of the spin that its inertia would allow. That
// is why a scrape along a wall does not end the drive.
#pragma once

class Collider;

class CarCollisionModifier {
public:
    static constexpr float InverseInertiaScale = 0.125f;

    static void AddCarCollider(Collider* collider);
    static void RemoveCarCollider(Collider* collider);
};
