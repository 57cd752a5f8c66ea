// What the black market's offers look like on a car, before they are bought.
#pragma once
#include "foundation/CancelOnDisposeCts.h"
#include "gamedata/contracts/Reward.h"
#include "garage/GarageState.h"

// A style of neon shows on a layout that the car has, even where none is fitted.
CarBuild BuildWithItem(const Car& car, const Ref<CarEarnableDefinition>& item);

// Puts a pack's rewards on the car. Those of one kind, of which a car has only one, take turns.
class RewardPreviewCycler {
public:
    RewardPreviewCycler(CarBuild baseBuild, Ref<GarageState> state, const RewardList& rewardsToCycle, CancelToken ct);

    // The builds in their order, before they begin anew.
    class Variants {
    public:
        Variants(CarBuild baseBuild, const RewardList& rewards);
        bool AreSeveral() const { return !_cyclingRewardsByType.empty(); }
        CarBuild Next();

    private:
        CarBuild _baseBuild;
        RewardList _baseRewards;
        std::vector<RewardList> _cyclingRewardsByType;
    };

private:
    static Task<> Cycle(Variants variants, Ref<GarageState> state, CancelToken ct);
    CancelOnDisposeCts _disposeCts;
};
