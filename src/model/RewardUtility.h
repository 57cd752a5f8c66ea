// Lists of rewards: condensed for a screen, compared, and written in one line.
#pragma once
#include "gamedata/contracts/Reward.h"

class RewardUtility {
public:
    enum class CurrencyMergeMode {
        SingleBundle,          // all currencies in one reward
        BundlePerCurrencyType  // one reward for each currency
    };

    // The order counts. Throws where the first list holds an absent entry.
    static bool RewardListsAreTheSame(const RewardList& a, const RewardList& b);
    // All experience in one reward, currencies merged. A merged reward stands where the first of its kind stood.
    static RewardList CompactRewards(const RewardList& rewards, CurrencyMergeMode currencyMergeMode);
    // Each currency's total as a reward of its own, after all others.
    static RewardList UngroupCurrencyBundleRewards(const RewardList& rewards);
    // An item, else a district's key, else money. None where there is neither.
    static std::shared_ptr<RewardBase> GetMostImportantReward(const RewardList& rewards);
    static std::string FormatRewards(const RewardList& rewards, std::string_view separator);
};
