#include "garage/market/TryOn.h"

#include <typeindex>

#include "engine/core/Waits.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/carbuild/CarBuildDefaults.h"
#include "model/CarUtilities.h"

CarBuild BuildWithItem(const Car& car, const Ref<CarEarnableDefinition>& item) {
    auto build = CarUtilities::ApplyEarnablesToCarBuild(car.Build(), {item});
    const bool isStyle =
        dynamic_cast<NeonPulseStyleDefinition*>(item.Get()) || dynamic_cast<NeonDualColorStyleDefinition*>(item.Get());
    const auto& dark = GameDatabase::First<CarBuildDefaults>().StockNeonLayout;
    if (!isStyle || build.Neons.NeonLayoutDefinition != dark) return build;
    for (const auto& earned : car.EarnedDefinitions())
        if (auto* layout = dynamic_cast<NeonLayoutDefinition*>(earned.Get()); layout && dark != layout) {
            build.Neons.NeonLayoutDefinition = layout;
            break;
        }
    return build;
}

// ------------------------------------------------------------------------------------------------------------ packs

RewardPreviewCycler::Variants::Variants(CarBuild baseBuild, const RewardList& rewards)
    : _baseBuild(std::move(baseBuild)) {
    // None for what does not take turns.
    const auto kindOf = [](const auto& reward) -> std::optional<std::type_index> {
        const auto* item = dynamic_cast<const CarItemReward*>(reward.get());
        if (!item || !item->ItemDefinition) return {};
        const auto& definition = *item->ItemDefinition;
        if (dynamic_cast<const DecalPackDefinition*>(&definition) ||
            dynamic_cast<const UpgradeDefinition*>(&definition))
            return {};
        return typeid(definition);
    };
    std::vector<std::type_index> kinds;
    for (const auto& reward : rewards) {
        const auto kind = kindOf(reward);
        const auto isOfKind = [&](const auto& other) { return kindOf(other) == kind; };
        if (!kind || std::ranges::count_if(rewards, isOfKind) == 1) {
            _baseRewards.push_back(reward);
        } else if (std::ranges::count(kinds, *kind) == 0) {
            kinds.push_back(*kind);
            std::ranges::copy_if(rewards, std::back_inserter(_cyclingRewardsByType.emplace_back()), isOfKind);
        }
    }
}

CarBuild RewardPreviewCycler::Variants::Next() {
    auto rewards = _baseRewards;
    for (auto& group : _cyclingRewardsByType) {
        rewards.insert(rewards.end(), group.begin(), group.end());
        std::ranges::rotate(group, group.begin() + 1);
    }
    return CarUtilities::ApplyRewardsToBuild(_baseBuild, rewards);
}

RewardPreviewCycler::RewardPreviewCycler(CarBuild baseBuild, Ref<GarageState> state, const RewardList& rewardsToCycle,
                                         CancelToken ct)
    : _disposeCts(CancelOnDisposeCts::Create(ct)) {
    Cycle({std::move(baseBuild), rewardsToCycle}, state, _disposeCts.Token()).Forget();
}

Task<> RewardPreviewCycler::Cycle(Variants variants, Ref<GarageState> state, CancelToken ct) {
    state->SetCar(variants.Next());
    while (variants.AreSeveral()) {
        co_await Delay(1, Clock::Scaled, ct);
        // A car that is still on its way would never come if the next one were asked for.
        co_await state->WaitUntilCarSpawned({}, ct);
        state->SetCar(variants.Next());
    }
}
