/*
 * Compares, merges, splits, ranks and prints lists of rewards. The kind of a reward is found by
 * casting, and the order of the casts decides the path it takes. Merged experience and money go
 * into new rewards, while those of other kinds are passed on as the same shared objects. Printing
 * merges first and then formats what is left.
 */
#include "model/RewardUtility.h"

#include <algorithm>
#include <stdexcept>

#include "gamedata/activities/DistrictDefinition.h"
#include "gamedata/cars/CarDefinition.h"
#include "gamedata/currency/Currency.h"

template<class T>
static T* As(const std::shared_ptr<RewardBase>& reward) {
    return dynamic_cast<T*>(reward.get());
}

static bool IsSameReward(const std::shared_ptr<RewardBase>& a, const std::shared_ptr<RewardBase>& b) {
    // The kind of the first reward picks the comparison; if the second is of another kind, the
    // cast gives null and the answer is no.
    const auto compare = [&]<class T>(const T* reward, auto isSame) {
        const auto* other = As<T>(b);
        return other && isSame(*reward, *other);
    };
    if (const auto* xp = As<CarXpReward>(a))
        return compare(xp, [](const auto& a, const auto& b) { return a.Amount == b.Amount; });
    if (const auto* money = As<CurrencyReward>(a))
        return compare(money,
                       [](const auto& a, const auto& b) { return a.CurrencyBundle.HasSameContents(b.CurrencyBundle); });
    if (const auto* item = As<CarItemReward>(a))
        return compare(item, [](const auto& a, const auto& b) { return a.ItemDefinition == b.ItemDefinition; });
    if (const auto* car = As<CarReward>(a))
        return compare(car, [](const auto& a, const auto& b) {
            return a.CarDefinition == b.CarDefinition && a.StockColorIndex == b.StockColorIndex;
        });
    if (const auto* key = As<DistrictKeyReward>(a))
        return compare(key, [](const auto& a, const auto& b) {
            return a.DistrictDefinition == b.DistrictDefinition && a.KeyId == b.KeyId;
        });
    // A first reward that is null or of a kind not handled above ends here, whatever the second
    // one is.
    throw std::out_of_range("rewardA");
}

bool RewardUtility::RewardListsAreTheSame(const RewardList& a, const RewardList& b) {
    // Order counts: the same rewards in another order are not the same list, and neither are lists
    // of different length.
    return std::ranges::equal(a, b, IsSameReward);
}

// The first of its kind that fits, or a new one at the end.
template<class T>
static T& FirstOrNew(RewardList& rewards, auto fits) {
    // The reference leads to the reward itself, not to its place in the list, so it stays valid
    // when the list grows.
    for (const auto& reward : rewards)
        if (auto* found = As<T>(reward); found && fits(*found)) return *found;
    const auto made = std::make_shared<T>();
    rewards.push_back(made);
    return *made;
}

RewardList RewardUtility::CompactRewards(const RewardList& rewards, CurrencyMergeMode currencyMergeMode) {
    RewardList result;  // its experience and money are rewards made here: those given never change
    const auto any = [](const auto&) { return true; };
    for (const auto& reward : rewards) {
        if (const auto* xp = As<CarXpReward>(reward)) {
            // The sum stands where the first experience stood: 100 XP, a car and 50 XP become 150
            // XP and the car.
            FirstOrNew<CarXpReward>(result, any).Amount += xp->Amount;
        } else if (const auto* money = As<CurrencyReward>(reward)) {
            if (currencyMergeMode == CurrencyMergeMode::SingleBundle) {
                // All money ends up in one reward, at the place of the first.
                FirstOrNew<CurrencyReward>(result, any).CurrencyBundle.Add(money->CurrencyBundle);
                continue;
            }
            // Here each currency gets a reward of its own: bundles of 10 A with 5 B, and then 3 A,
            // become 13 A and 5 B.
            for (const auto& part : money->CurrencyBundle)
                FirstOrNew<CurrencyReward>(result, [&](const CurrencyReward& known) {
                    return known.CurrencyBundle.HasPart(part.CurrencyDefinition);
                }).CurrencyBundle.Add(part);
        } else {
            result.push_back(reward);
        }
    }
    return result;
}

// Unlike CompactRewards, this moves the money behind all other rewards, whose order stays.
RewardList RewardUtility::UngroupCurrencyBundleRewards(const RewardList& rewards) {
    RewardList result;
    CurrencyBundle totals;
    for (const auto& reward : rewards) {
        if (const auto* money = As<CurrencyReward>(reward))
            totals.Add(money->CurrencyBundle);
        else
            result.push_back(reward);
    }
    // A currency whose total comes to 0 gets no reward.
    for (const auto& part : totals)
        if (part.Amount != 0) result.push_back(std::make_shared<CurrencyReward>(part.AsBundle()));
    return result;
}

std::shared_ptr<RewardBase> RewardUtility::GetMostImportantReward(const RewardList& rewards) {
    // The kinds are the outer loop, so an item at the end of the list beats money at its start.
    // The plus signs turn the lambdas into plain function pointers, as a braced list needs one
    // common type. A list with none of these kinds gives null.
    for (const auto isKind : {+[](const std::shared_ptr<RewardBase>& r) { return As<CarItemReward>(r) != nullptr; },
                              +[](const std::shared_ptr<RewardBase>& r) { return As<DistrictKeyReward>(r) != nullptr; },
                              +[](const std::shared_ptr<RewardBase>& r) { return As<CurrencyReward>(r) != nullptr; }}) {
        if (const auto found = std::ranges::find_if(rewards, isKind); found != rewards.end()) return *found;
    }
    return nullptr;
}

// "Mod" for a ModDefinition.
static std::string KindOf(const GameDatabaseElement& definition) {
    // Looks up the actual type of the object, not GameDatabaseElement. That type must be
    // registered, since the result is dereferenced at once.
    std::string name(TypeRegistry::Find(typeid(definition))->name);
    constexpr std::string_view ending = "Definition";
    if (const auto at = name.find(ending); at != name.npos) name.erase(at, ending.size());
    return name;
}

static std::string Format(const std::shared_ptr<RewardBase>& reward) {
    if (const auto* xp = As<CarXpReward>(reward)) return fmt::format("+{} XP", xp->Amount);
    if (const auto* money = As<CurrencyReward>(reward)) return money->CurrencyBundle.ToString();
    // A reward that lacks its definition fails the condition and falls through to the exception at
    // the end.
    if (const auto* car = As<CarReward>(reward); car && car->CarDefinition) return car->CarDefinition->AssetName();
    if (const auto* item = As<CarItemReward>(reward); item && item->ItemDefinition)
        return fmt::format("{} [{}]", KindOf(*item->ItemDefinition), item->ItemDefinition->AssetName());
    if (const auto* key = As<DistrictKeyReward>(reward); key && key->DistrictDefinition)
        return fmt::format("{} Key [{}]", KindOf(*key->DistrictDefinition), key->DistrictDefinition->AssetName());
    throw std::out_of_range("reward");
}

// Merging first makes "+100 XP" and "+50 XP" read as "+150 XP". The separator goes before a
// reward, and only where there is text already, so none trails at the end.
std::string RewardUtility::FormatRewards(const RewardList& rewards, std::string_view separator) {
    if (rewards.empty()) return "No Rewards";
    std::string text;
    for (const auto& reward : CompactRewards(rewards, CurrencyMergeMode::SingleBundle))
        text += (text.empty() ? "" : std::string(separator)) + Format(reward);
    return text;
}
