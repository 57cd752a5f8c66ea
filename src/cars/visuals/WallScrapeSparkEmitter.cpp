#include "cars/visuals/WallScrapeSparkEmitter.h"

#include "engine/core/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/MathUtility.h"
#include "foundation/VectorUtility.h"

REGISTER_TYPE(WallScrapeSparkEmitter);

void WallScrapeSparkEmitter::OnContactStay(const Contact& contact) {
    if (!(MaskOf(contact.other.Owner().GetLayer()) & TriggeringLayers) || contact.points.empty()) return;
    const float speed = glm::length(contact.relativeVelocity);
    const float share =
        MathUtility::Clamp01(MathUtility::InverseLerpUnclamped(MinRelativeVelocity, MaxRelativeVelocity, speed));
    const float rate = MathUtility::Lerp(MinEmissionRate, MaxEmissionRate, share);
    const int count = int(std::nearbyint(Time::DeltaTime() * rate / float(contact.points.size())));
    const Vec3 slide = VectorUtility::Normalised(contact.relativeVelocity);
    for (const auto& point : contact.points) {
        Vec3 place = EmissionHeightReference->ToLocal(point.position);
        place.y = 0;
        place = EmissionHeightReference->ToWorld(place + Random::InsideSphere() * PositionRandomness);
        const Vec3 rotation = Random::InsideSphere(),
                   direction = glm::mix(slide, Random::InsideSphere(), EmissionDirectionRandomness);
        if (count > 0) ParticleEffect->Emit(count, place, direction * EmitVelocity, rotation);
    }
}
