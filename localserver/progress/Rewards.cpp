/*
 * Turns a list of rewards into changes of a player's progress. Give finds out the kind of each
 * reward and passes it to the method for that kind, which edits the records through Progress so
 * that the changes are marked. One gift may lead to others: experience can raise a car's level,
 * which brings items and a mail, and a new car comes with the items of level 0.
 */
#include "localserver/progress/Rewards.h"

#include "gamedata/GameDatabase.h"
#include "gamedata/items/CarItems.h"
#include "localserver/progress/NewPlayer.h"
#include "localserver/progress/Trackables.h"

void Rewards::Give(Caller& caller, const Ref<CarDefinition>& car, const RewardList& rewards) {
    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    for (const auto& reward : rewards) {
        if (const auto* money = dynamic_cast<const CurrencyReward*>(reward.get())) {
            GiveCurrency(caller, money->CurrencyBundle);
            // The wallet gets the whole bundle, but only the cash in it counts as earned.
            Trackables::Count(caller.progress, GameDatabase::First<TrackableTypes>().CashEarned,
                              money->CurrencyBundle.AmountOf(currencies.Cash));
        } else if (const auto* xp = dynamic_cast<const CarXpReward*>(reward.get())) {
            // Experience, items and keys belong to a car, so they are passed over where the
            // rewards come without one.
            if (car) GiveXp(caller, car, xp->Amount);
        } else if (const auto* item = dynamic_cast<const CarItemReward*>(reward.get())) {
            if (car) GiveItem(caller, car, item->ItemDefinition);
        } else if (const auto* key = dynamic_cast<const DistrictKeyReward*>(reward.get())) {
            if (car) GiveKey(caller, car, *key);
        } else if (const auto* other = dynamic_cast<const CarReward*>(reward.get())) {
            if (other->CarDefinition && !caller.progress.FindCar(other->CarDefinition))  // the content may have lost it
                GiveCar(caller, other->CarDefinition, other->StockColorIndex);
        }
    }
}

void Rewards::GiveCurrency(Caller& caller, const CurrencyBundle& amount) {
    auto& wallet = caller.progress.ChangeWallet().CurrencyBundle;
    for (const auto& part : amount) {
        // The sum is made in 64 bits and then capped: 2,147,483,000 and 1,000 give 2,147,484,000,
        // too much for 32 bits, so the wallet holds 2,147,483,647.
        const auto sum = std::int64_t(wallet.AmountOf(part.CurrencyDefinition)) + part.Amount;
        wallet.Set({part.CurrencyDefinition,
                    std::int32_t(std::min<std::int64_t>(sum, std::numeric_limits<std::int32_t>::max()))});
    }
}

void Rewards::GiveItem(Caller& caller, const Ref<CarDefinition>& car, const Ref<CarEarnableDefinition>& item) {
    // An item that the car already has is skipped, so it raises no second alert. The car must be
    // in the progress by now.
    if (!item || ListUtility::IndexOf(caller.progress.FindCar(car)->EarnedDefinitions, item) >= 0) return;
    caller.progress.ChangeCar(car).EarnedDefinitions.push_back(item);
    caller.progress.ChangeAlerts().GetOrCreateCarNewAlerts(car).NewEarnableDefinitions.emplace_back(item.Get());
}

void Rewards::GiveXp(Caller& caller, const Ref<CarDefinition>& car, int amount) {
    auto& level = caller.progress.ChangeCar(car).LevelInfo;
    const int before = level.LevelIndex;
    level.CumulativeXp += amount;
    // A level once reached is kept, even if the path now gives a lower one for the same
    // experience.
    level.LevelIndex =
        std::max(before, level.ProgressionPathDefinition->DetermineLevelIndexForCumulativeXp(level.CumulativeXp));
    const int reached = level.LevelIndex;
    if (reached == before) return;
    Trackables::Count(caller.progress, GameDatabase::First<TrackableTypes>().CarLevelUp, reached - before);
    // The range begins one above the old level, so that level's items aren't asked for again:
    // rising from 2 to 4 passes 3 and 5.
    for (const auto& item : CarItems::GetItemsInRewardPoolForLevelIndexRange(*car, before + 1, reached + 1))
        GiveItem(caller, car, item);
    caller.service.mails.Send(caller.record.account, MailOccasion::CarLevel, caller.now, reached);
}

void Rewards::GiveKey(Caller& caller, const Ref<CarDefinition>& car, const DistrictKeyReward& key) {
    auto& districts = caller.progress.ChangeCar(car).DistrictAccessStates;
    const auto district =
        std::ranges::find(districts, key.DistrictDefinition, &DistrictAccessStateDto::DistrictDefinition);
    // The key is kept with the district's entry in the car, so without such an entry there is
    // nowhere to put it.
    if (district == districts.end()) return;
    auto& keys = district->EarnedKeyIds;
    // The same key given twice is kept once.
    if (ListUtility::IndexOf(keys, key.KeyId.Id()) < 0) keys.push_back(key.KeyId);
}

void Rewards::GiveCar(Caller& caller, const Ref<CarDefinition>& car, int stockColorIndex) {
    CarDto record;
    record.CarDefinition = car;
    record.LevelInfo.ProgressionPathDefinition = GameDatabase::First<MetagameData>().CarLevelProgressionPath;
    // For an index outside the car's colors, at() throws here, before this method has changed
    // anything in the progress.
    record.Build = CarBuild::StockWithColorOption(car, car->StockColorOptions.at(std::size_t(stockColorIndex)));
    AddMissingDistricts(record);
    // This has to come before the items below, because GiveItem looks the car up in the progress.
    caller.progress.AddCar(std::move(record));
    caller.progress.ChangePlayer().EarnedDefinitions.emplace_back(car);
    for (const auto& item : CarItems::GetItemsInRewardPoolAtSpecificLevelIndex(*car, 0)) GiveItem(caller, car, item);
    // The first car a player gets becomes the active one; later ones leave the choice alone.
    if (!caller.progress.Data().Player.ActiveCarDefinition) caller.progress.ChangePlayer().ActiveCarDefinition = car;
}
