// Whatever a district offers has its place there, and who travels to a race stands at its gate.
#include "challenges/RacePortal.h"
#include "cooker/Checks.h"
#include "engine/assets/HeldAsset.h"
#include "engine/assets/Template.h"
#include "gamedata/GameDatabase.h"
#include "model/DistrictUtilities.h"

// Looks at the scene of each district twice: once from the activities, for a start that belongs to
// each, and once from the gates, for the place where a journey ends.
static const bool IsKnown = cook::AddCheck([](cook::Findings& findings) {
    // Content without a database has no districts to look at.
    if (!GameDatabase::IsDatabaseLoaded()) return;
    for (const auto& district : GameDatabase::GetAllElements<DistrictDefinition>()) {
        const HeldAsset<Template> scene(district->MetaScene.Key);
        const auto starts = scene->Root().GetAllInChildren<IActivityStart>(true);
        // One start that holds the activity is enough; how many there are is not checked.
        for (const auto& activity : DistrictUtilities::GetActivities<ActivityDefinition>(*district))
            if (std::ranges::find(starts, activity.Get(), &IActivityStart::Activity) == starts.end())
                findings.Add(scene->Key(), "nowhere does " + activity->GetId() + " begin");
        // The range itself is already too far: with 10 metres, 9.9 passes and 10 is a finding.
        for (const auto* gate : scene->Root().GetAllInChildren<RacePortal>(true))
            if (glm::distance(gate->Owner().Position(), gate->GetFastTravelLocation().Position) >=
                gate->ActivationRange())
                findings.Add(scene->Key(), "journeys end too far from " + gate->RaceDefinition()->GetId());
    }
});
