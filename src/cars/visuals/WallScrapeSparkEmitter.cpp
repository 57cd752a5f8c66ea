/*
 * Turns wall contacts into spark, flash and dust particles. A new contact throws a burst worth a
 * fraction of a second at once, while a lasting one throws what is due for the time step. Both go
 * through ThrowSparks, which sets number and direction from the relative velocity.
 */
#include "cars/visuals/WallScrapeSparkEmitter.h"

#include "engine/core/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/MathUtility.h"
#include "foundation/VectorUtility.h"

REGISTER_TYPE(WallScrapeSparkEmitter);

void WallScrapeSparkEmitter::Awake() {
    for (const auto& effect : {ParticleEffect, Flash, Dust})
        if (effect) effect->Stop();
}

void WallScrapeSparkEmitter::OnContactEnter(const Contact& contact) {
    if (contact.points.empty()) return;
    // 1 when the car meets the wall squarely, 0 when it slides along it; by default that gives 0.4
    // s or 0.08 s worth of sparks.
    const float headOn =
        std::abs(glm::dot(VectorUtility::Normalised(contact.relativeVelocity), contact.points[0].normal));
    ThrowSparks(contact, SecondsOfSparksInHit * (0.2f + 0.8f * headOn), headOn);
}

void WallScrapeSparkEmitter::OnContactStay(const Contact& contact) { ThrowSparks(contact, Time::DeltaTime(), 0); }

void WallScrapeSparkEmitter::ThrowSparks(const Contact& contact, float seconds, float headOn) {
    if (!(MaskOf(contact.other.Owner().GetLayer()) & TriggeringLayers) || contact.points.empty()) return;
    const float speed = glm::length(contact.relativeVelocity);
    const float share =
        MathUtility::Clamp01(MathUtility::InverseLerpUnclamped(MinRelativeVelocity, MaxRelativeVelocity, speed));
    const float rate = MathUtility::Lerp(MinEmissionRate, MaxEmissionRate, share);
    // The contact's points share the sparks: at speed 16 the default rate is 135 a second, so 0.4
    // s gives 54, or 27 for each of two points.
    const int count = int(std::nearbyint(seconds * rate / float(contact.points.size())));
    const Vec3 travel = VectorUtility::Normalised(-contact.relativeVelocity);
    for (const auto& point : contact.points) {
        // Takes out the part of the motion that goes into the wall.
        const Vec3 along = travel - point.normal * glm::dot(travel, point.normal);
        // Off the wall, and a little upwards.
        const Vec3 way = along + point.normal * 0.15f + Up * (0.12f + 0.45f * headOn);
        for (int i = 0; i < count; ++i) {
            Vec3 place = EmissionHeightReference->ToLocal(point.position);
            // Height is dropped in the reference's own space, so sparks start at its level, give
            // or take the randomness.
            place.y = 0;
            ThrowSpark(EmissionHeightReference->ToWorld(place + Random::InsideSphere() * PositionRandomness), way,
                       headOn);
        }
    }
}

void WallScrapeSparkEmitter::ThrowSpark(Vec3 place, Vec3 way, float headOn) {
    const float randomness = EmissionDirectionRandomness + 0.8f * headOn;
    const Vec3 velocity = (way + Random::InsideSphere() * randomness) * EmitVelocity;
    ParticleEffect->Emit(1, place, velocity);
    // Counts on across contacts, so short scrapes with few sparks still reach a flash in time.
    ++_thrown;
    if (Flash && _thrown % SparksPerFlash == 0) Flash->Emit(1, place, velocity);
    // In a scrape it would fill the view.
    if (Dust && headOn > 0.5f && _thrown % SparksPerDust == 0) Dust->Emit(1, place, velocity * 0.4f);
}
