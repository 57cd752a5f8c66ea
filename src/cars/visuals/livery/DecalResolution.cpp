/*
 * Keeps a list of resolution multipliers, each in force for as long as its scope lives; their
 * product is the answer, and 1 when there are none.
 */
#include "cars/visuals/livery/DecalResolution.h"

#include <list>

REGISTER_TYPE(DecalDynamicResolutionMultiplierTester);

namespace {
struct ResolutionMultiplier {
    float LocalPlayerMultiplier, OtherMultiplier;
};
// A list, because its iterators outlast changes to other entries: scopes may end in any order.
std::list<ResolutionMultiplier> ResolutionMultipliers;
}  // namespace

Scope DecalResolution::ResolutionMultiplierScope(float localPlayerMultiplier, float otherMultiplier) {
    const auto record =
        ResolutionMultipliers.insert(ResolutionMultipliers.end(), {localPlayerMultiplier, otherMultiplier});
    return Scope([record] { ResolutionMultipliers.erase(record); });
}

float DecalResolution::GetResolutionMultiplier(bool isLocalPlayer) {
    float product = 1;
    for (const auto& record : ResolutionMultipliers)
        product *= isLocalPlayer ? record.LocalPlayerMultiplier : record.OtherMultiplier;
    return product;
}
