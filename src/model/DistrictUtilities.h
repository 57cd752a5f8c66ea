// Which district an activity belongs to, and where a car is put that travels to it.
#pragma once
#include <optional>

#include "foundation/AsyncTaskUtilities.h"
#include "foundation/ListUtility.h"
#include "foundation/PosAndRot.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "model/CarSettling.h"

// What stands in a district's world where an activity starts: the portal of a race, a challenge.
class IActivityStart {
public:
    virtual ~IActivityStart() = default;
    virtual const ActivityDefinition* Activity() const = 0;
    // 5 m behind it, facing the same way, unless it says otherwise.
    virtual PosAndRot GetFastTravelLocation() const;
};

class DistrictUtilities {
public:
    // Challenges, then races, each once.
    template<class T>
    static std::vector<Ref<T>> GetActivities(const DistrictDefinition& districtDefinition) {
        std::vector<Ref<T>> activities;
        const auto add = [&](const auto& candidates) {
            for (const auto& candidate : candidates)
                if (auto* activity = dynamic_cast<T*>(candidate.Get());
                    activity && ListUtility::IndexOf(activities, activity) < 0)
                    activities.emplace_back(activity);
        };
        add(districtDefinition.ChallengeDefinitions);
        add(districtDefinition.RaceDefinitions);
        return activities;
    }
    // The first that lists it. Throws where there is none: every activity has one.
    static DistrictDefinition& GetDistrictForActivity(const ActivityDefinition& activityDefinition);
    static DistrictDefinition* TryDetermineDistrictFromActiveScene();  // none, with a warning

    // On the ground, where there is any near. None where the loaded world lacks the activity.
    static std::optional<PosAndRot> TryGetPosAndRotForFastTravel(const ActivityDefinition* activityDefinition);

    // Puts a car there and waits until the scene can be shown.
    template<class CarManager>
    static Task<> MoveCarToFastTravelPosition(CarManager& carManager, Ref<ActivityDefinition> activityDefinition,
                                              CancelToken ct) {
        if (const auto place = TryGetPosAndRotForFastTravel(activityDefinition.Get())) {
            carManager.ResetToLocation(place->Position, place->Rotation);
            co_await CarSettling::WaitForCarsToSettle(false, ct);
        }
        co_await AsyncTaskUtilities::GcAndWaitForStableFrameRate(ct);
        co_await Delay(0.3, Clock::Unscaled, ct);
    }
};
