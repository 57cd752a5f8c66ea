/*
 * Finds the district that lists an activity and the place in the loaded world where a car arrives
 * for it. The district comes from the game database, the place from the scene's activity starts,
 * whose own location is then moved onto the ground.
 */
#include "model/DistrictUtilities.h"

#include "engine/physics/Physics.h"
#include "engine/scene/Scenes.h"
#include "foundation/D.h"
#include "gamedata/GameDatabase.h"

PosAndRot IActivityStart::GetFastTravelLocation() const {
    // Whatever implements IActivityStart must also be a Component, or this cast throws
    // std::bad_cast.
    const auto& object = dynamic_cast<const Component&>(*this).Owner();
    return {object.Position() - 5.0f * object.ForwardAxis(), object.Rotation()};
}

DistrictDefinition& DistrictUtilities::GetDistrictForActivity(const ActivityDefinition& activityDefinition) {
    for (const auto& district : GameDatabase::GetAllElementsNonAlloc<DistrictDefinition>())
        if (ListUtility::IndexOf(GetActivities<ActivityDefinition>(*district), &activityDefinition) >= 0)
            return *district;
    throw std::runtime_error("Could not find district for activity " + activityDefinition.GetId());
}

DistrictDefinition* DistrictUtilities::TryDetermineDistrictFromActiveScene() {
    D::Warn("Unable to determine district based on active scene.");
    return nullptr;
}

// From 5 m above down to 5 m below.
static PosAndRot OnGround(PosAndRot place) {
    // For a place at height 2 the ray runs from 7 to -3, so a road at 0 is found. Without a hit
    // the height stays as it was.
    if (const auto hit = Physics::Raycast(place.Position + 5.0f * Up, -Up, 10, MaskOf(Layer::Drivable)))
        place.Position = hit.point;
    return place;
}

std::optional<PosAndRot> DistrictUtilities::TryGetPosAndRotForFastTravel(const ActivityDefinition* activityDefinition) {
    if (!activityDefinition) return std::nullopt;
    for (const auto* start : Scenes::FindAll<IActivityStart>(true))
        if (start->Activity() == activityDefinition) return OnGround(start->GetFastTravelLocation());
    return std::nullopt;
}
