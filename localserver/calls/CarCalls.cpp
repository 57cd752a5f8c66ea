/*
 * Changes a player's cars: which one is active, how it is built, which districts it may enter and
 * which of its alerts are still new. Builds and districts are handled alike: the request is
 * checked against the present state, a request that would change nothing returns early, and only
 * then is progress changed and counted. That early return is what makes a repeated request
 * harmless.
 */
#include "gamedata/items/CarItems.h"
#include "localserver/calls/Calls.h"
#include "localserver/progress/Payments.h"
#include "localserver/progress/Trackables.h"
#include "model/BuildCheckout.h"

static void CountChanges(Caller& caller, const WhichCar& car, const CarBuildDelta& delta) {
    const auto& types = GameDatabase::First<TrackableTypes>();
    const auto factory = CarItems::GetOemMods(*car);
    // Putting a factory part back is no new mod: of three installed mods, one of them from the
    // factory, two are counted.
    const auto isNew = [&](const auto& mod) { return ListUtility::IndexOf(factory, mod) < 0; };
    Trackables::Count(caller.progress, types.ModInstalled,
                      int(std::ranges::count_if(delta.InstalledModDefinitions, isNew)));
    Trackables::Count(caller.progress, types.UpgradeInstalled, int(delta.InstalledUpgradeDefinitions.size()));
    Trackables::Count(caller.progress, types.BodyPaintChanged, delta.BodyPaintChange);
}

// Priced against the build that the car has: when an answer was lost, asking again costs nothing.
static void UpdateBuild(Caller& caller, const WhichCar& car, const Requests::Build& request) {
    const auto& current = caller.Owned(car).Build;
    auto build = request.CarBuild;
    // A build may leave out its car and then gets the one from the path; only a different car is
    // refused.
    if (build.CarDefinition && build.CarDefinition != car) throw BadCall("The build is one of another car.");
    build.CarDefinition = car;
    constexpr std::size_t longestId = 64;
    for (const auto& layer : build.DecalLayers)
        if (layer.LayerId.Id().size() > longestId) throw BadCall("A layer's id is too long.");
    RefuseIf(BuildCheckout::WhyNot(build, caller.progress.Model()));
    // Has to be calculated while the car still has its old build, since both the price and the
    // counts come from the difference.
    const auto delta = CarBuildDelta::Calculate(current, build);
    if (!delta.AnyChanges()) return;
    Payments::Take(caller.progress, delta.CalculateCostToApply(), caller.now);
    CountChanges(caller, car, delta);
    // Comes last, because current refers to the build that is replaced here.
    caller.progress.ChangeBuild(car) = std::move(build);
}

static void UnlockDistrict(Caller& caller, const WhichCar& car, const Operations::District& district) {
    caller.Owned(car);
    const auto& access = caller.progress.Model().GetCar(car).GetOrCreateDistrictAccessState(district);
    // Asked before the requirements, so a district once unlocked is neither refused nor counted
    // again.
    if (access.Unlocked()) return;
    if (!access.IsReadyToUnlock()) throw Refused({Refusal::RequirementsNotMet});
    auto& states = caller.progress.ChangeCar(car).DistrictAccessStates;
    std::ranges::find(states, district, &DistrictAccessStateDto::DistrictDefinition)->Unlocked = true;
    Trackables::Count(caller.progress, GameDatabase::First<TrackableTypes>().DistrictUnlock);
}

void AddCarCalls(CallTable& table) {
    table.Add(Operations::SetCarAsActive, [](Caller& caller, const WhichCar& car) {
        // Without this check a car that the player doesn't own could become the active one.
        caller.Owned(car);
        caller.progress.ChangePlayer().ActiveCarDefinition = car;
    });
    table.Add(Operations::UpdateCarBuild, UpdateBuild);
    table.Add(Operations::UnlockDistrict, UnlockDistrict);
    table.Add(Operations::ClearCarNewAlerts, [](Caller& caller, const WhichCar& car, const Requests::NewAlerts& seen) {
        // Removes only what the game says was seen. If A, B and C are new and the request lists A
        // and B, C stays new.
        auto& alerts = caller.progress.ChangeAlerts().GetOrCreateCarNewAlerts(car).NewEarnableDefinitions;
        std::erase_if(alerts,
                      [&](const auto& item) { return ListUtility::IndexOf(seen.EarnableDefinitions, item) >= 0; });
    });
    table.Add(Operations::ClearAllCarNewAlerts, [](Caller& caller, const WhichCar& car) {
        caller.progress.ChangeAlerts().GetOrCreateCarNewAlerts(car).NewEarnableDefinitions.clear();
    });
}
