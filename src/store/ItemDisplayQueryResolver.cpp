/*
 * Answers what an item card should display, from the player's data, one car and a set of feature
 * flags. A ShowAs question says yes only if its flag is set, while IsOwned and IsEquipped ignore
 * the flags. Both are virtual: when a derived resolver overrides IsEquipped, ShowAsEquipped and
 * ShowAsOwned follow it unchanged. Kinds of item are told apart by dynamic casts, and items are
 * compared by address, so two definitions with equal contents count as different.
 */
#include "store/ItemDisplayQueryResolver.h"

#include "foundation/QvrTime.h"
#include "gamedata/GameDatabase.h"
#include "model/BlackmarketPurchase.h"
#include "model/CarPurchase.h"
#include "model/CustomisationState.h"
#include "model/PerformanceRankUtility.h"

namespace {

using Earnable = IItemDisplayQueryResolver::Earnable;

// A null earnable gives null for every T, just as one of another kind does, so callers need no
// null check of their own.
template<class T>
T* As(const Earnable& earnable) {
    return dynamic_cast<T*>(earnable.Get());
}
template<class T>
bool Contains(const std::vector<Ref<T>>& list, const EarnableDefinition* item) {
    return std::ranges::any_of(list, [&](const Ref<T>& each) { return each.Get() == item; });
}

// What a build holds only once of a kind, and parts of which it holds many. Wheels and tyres stand apart.
bool IsInBuild(const CarBuild& build, const CarEarnableDefinition& item) {
    // Slots with nothing fitted are null here and cannot match, since item is a reference and its
    // address is never null.
    const EarnableDefinition* single[] = {build.Stance.CamberDefinition.Get(), build.Stance.SuspensionDefinition.Get(),
                                          build.Neons.NeonLayoutDefinition.Get(),
                                          build.Neons.NeonPulseStyleDefinition.Get(),
                                          build.Neons.NeonDualColorStyleDefinition.Get()};
    return std::ranges::find(single, &item) != std::end(single) || Contains(build.InstalledModDefinitions, &item) ||
           Contains(build.InstalledUpgradeDefinitions, &item);
}

bool IsOnWheels(const CarWheels& wheels, const CarEarnableDefinition& item) {
    const EarnableDefinition* fitted[] = {
        wheels.GetTires(true).TireDefinition.Get(), wheels.GetTires(false).TireDefinition.Get(),
        wheels.GetRims(true).WheelDefinition.Get(), wheels.GetRims(false).WheelDefinition.Get()};
    return std::ranges::find(fitted, &item) != std::end(fitted);
}

}  // namespace

int FallbackQueryResolver::GetPr(const CarDefinition& carDefinition) const {
    return PerformanceRankUtility::ComputeStockAndMaxPrForCar(carDefinition).first;
}

GameDataItemDisplayQueryResolver::GameDataItemDisplayQueryResolver(const ::GameData& gameData, Ref<Car> carContext,
                                                                   ItemDisplayFeatures features,
                                                                   std::string prependedCostText)
    : Features(features),
      GameData(&gameData),
      CarContext(carContext),
      _prependedCostText(std::move(prependedCostText)) {}

bool GameDataItemDisplayQueryResolver::ShowAsEquipped(const Earnable& earnableDefinition) const {
    return Shows(ItemDisplayFeatures::Equipped) && IsEquipped(earnableDefinition);
}

// The flag comes first: with Owned | Cost, 2 | 8 = 10, and 10 & 4 is 0, so no lock shows whatever
// the item. Cars and packs are locked only when the purchase is refused with RequirementsNotMet; a
// refusal with another ErrorId shows no lock. Other items count as locked until owned.
bool GameDataItemDisplayQueryResolver::ShowAsLocked(const Earnable& earnableDefinition) const {
    if (!Shows(ItemDisplayFeatures::Locked)) return false;
    const auto isLocked = [](const std::optional<Refusal>& refusal) {
        return refusal && refusal->ErrorId == Refusal::RequirementsNotMet;
    };
    if (const auto* car = As<CarDefinition>(earnableDefinition))
        return isLocked(CarPurchase::WhyNot(*car, *GameData, QvrTime::UtcNow()));
    // Without a car the purchase rules cannot be asked. The pack then falls through to the last
    // line, where IsOwned needs a car too, so it shows as locked.
    if (const auto* pack = As<CarItemPackPurchaseDefinition>(earnableDefinition); pack && CarContext)
        return isLocked(BlackmarketPurchase::WhyNot(*pack, *CarContext, GameData->Wallet()));
    return !IsOwned(earnableDefinition);
}

// Owned and fitted exclude each other only while the Equipped flag is on; without it a fitted item
// that is owned is marked as owned.
bool GameDataItemDisplayQueryResolver::ShowAsOwned(const Earnable& earnableDefinition) const {
    return Shows(ItemDisplayFeatures::Owned) && IsOwned(earnableDefinition) && !ShowAsEquipped(earnableDefinition);
}

bool GameDataItemDisplayQueryResolver::ShowAsNew(const Earnable& earnableDefinition) const {
    return Shows(ItemDisplayFeatures::New) && CarContext && As<CarEarnableDefinition>(earnableDefinition) &&
           CarContext->CarNewAlerts->IsNewEarnable(earnableDefinition);
}

// The item is not looked at, so true does not promise that GetCost has a price for it.
bool GameDataItemDisplayQueryResolver::ShowCost(const Earnable&) const { return Shows(ItemDisplayFeatures::Cost); }

bool GameDataItemDisplayQueryResolver::IsOwned(const Earnable& earnableDefinition) const {
    if (auto* item = As<CarEarnableDefinition>(earnableDefinition)) {
        if (!CarContext) return false;
        if (CarContext->HasEarned(earnableDefinition)) return true;
        // What comes with the car need not be among the earned items, so the compatibility table
        // is asked as well. No entry for this car means not owned.
        const auto* entry = CarItems::GetItemCompatibility(*CarContext->CarDefinition, item);
        return entry && entry->AcquireMethod == ItemAcquireMethod::IncludedWithCarPurchase;
    }
    if (As<PlayerEarnableDefinition>(earnableDefinition))
        return Contains(GameData->Player().EarnedDefinitions(), earnableDefinition.Get());
    if (As<CarItemPackPurchaseDefinition>(earnableDefinition))
        return CarContext && Contains(CarContext->PurchasedItemPacks(), earnableDefinition.Get());
    return false;
}

bool GameDataItemDisplayQueryResolver::IsEquipped(const Earnable& earnableDefinition) const {
    if (const auto* item = As<CarEarnableDefinition>(earnableDefinition))
        return CarContext && (IsInBuild(CarContext->Build(), *item) || IsOnWheels(CarContext->Build().Wheels, *item));
    // For a car, fitted means that the player's active car has this definition; with no active car
    // the answer is false.
    const auto* car = As<CarDefinition>(earnableDefinition);
    return car && GameData->ActiveCar() && GameData->ActiveCar()->CarDefinition == car;
}

int GameDataItemDisplayQueryResolver::GetPr(const CarDefinition& carDefinition) const {
    const auto owned = std::ranges::find_if(
        GameData->Cars(), [&](const auto& car) { return car->CarDefinition.Get() == &carDefinition; });
    if (owned == GameData->Cars().end()) return FallbackQueryResolver().GetPr(carDefinition);
    return PerformanceRankUtility::CalculatePerformanceRank((*owned)->Build());
}

// The first type that matches decides where the price comes from: the definition itself, a price
// table, or one shared price for wheels and tyres. Decal packs get an empty bundle. A new kind of
// item needs a line here, since whatever matches none, null included, ends in the exception.
CurrencyBundle GameDataItemDisplayQueryResolver::GetCost(const Earnable& earnableDefinition) const {
    if (const auto* car = As<CarDefinition>(earnableDefinition)) return car->Cost();
    if (const auto* camber = As<CamberDefinition>(earnableDefinition)) return camber->InstallationCost;
    if (const auto* layout = As<NeonLayoutDefinition>(earnableDefinition)) return layout->InstallationCost;
    if (const auto* pulse = As<NeonPulseStyleDefinition>(earnableDefinition)) return pulse->InstallationCost;
    if (const auto* colours = As<NeonDualColorStyleDefinition>(earnableDefinition)) return colours->InstallationCost;
    if (const auto* suspension = As<SuspensionDefinition>(earnableDefinition)) return suspension->InstallationCost;
    if (const auto* mod = As<ModDefinition>(earnableDefinition)) return mod->InstallationCost();
    if (const auto* upgrade = As<UpgradeDefinition>(earnableDefinition)) return upgrade->InstallationCost();
    if (As<DecalPackDefinition>(earnableDefinition)) return {};
    if (auto* finish = As<PaintFinishDefinition>(earnableDefinition))
        return GameDatabase::First<BodyPaintFinishTypes>().GetApplyCost(finish);
    if (As<TireDefinition>(earnableDefinition) || As<WheelDefinition>(earnableDefinition))
        return GameDatabase::First<MetagameData>().WheelChangeCost;
    if (const auto* pack = As<CarItemPackPurchaseDefinition>(earnableDefinition)) return pack->Cost;
    throw std::out_of_range("earnableDefinition");
}

std::string GameDataItemDisplayQueryResolver::GetPrependedCostText(const Earnable&) const { return _prependedCostText; }

bool GameDataItemDisplayQueryResolver::ShowAsEarlyAccess(const Earnable& earnableDefinition) const {
    const auto* car = As<CarDefinition>(earnableDefinition);
    return Shows(ItemDisplayFeatures::EarlyAccess) && car && car->EarlyAccess.IsInEarlyAccessPeriod();
}

// ------------------------------------------------------------------------------------------------------ customisation

CustomisationQueryResolver::CustomisationQueryResolver(const CustomisationState& customisationState,
                                                       const ::GameData& gameData, ItemDisplayFeatures features,
                                                       std::string prependedCostText)
    : GameDataItemDisplayQueryResolver(gameData, &gameData.GetCar(customisationState.InitialBuild->CarDefinition),
                                       features, std::move(prependedCostText)),
      _customisationState(&customisationState) {}

// Reads the build being edited on each call, so the marks follow as parts go on and off. Whatever
// is not a car item keeps the base answer.
bool CustomisationQueryResolver::IsEquipped(const Earnable& earnableDefinition) const {
    const auto* item = As<CarEarnableDefinition>(earnableDefinition);
    if (!item || !CarContext) return GameDataItemDisplayQueryResolver::IsEquipped(earnableDefinition);
    return IsInBuild(*_customisationState->ModifiedBuild, *item);
}

// Take an owned mod that is in neither build: its cost shows. Once it is in ModifiedBuild and the
// Equipped flag is on, ShowAsEquipped hides the cost. If InitialBuild had it and it was taken off,
// no cost shows either, as it was there from the start.
bool CustomisationQueryResolver::ShowCost(const Earnable& earnableDefinition) const {
    if (!Shows(ItemDisplayFeatures::Cost)) return false;
    const auto* item = As<CarEarnableDefinition>(earnableDefinition);
    if (!item || !CarContext) return true;
    if (!IsOwned(earnableDefinition) || ShowAsEquipped(earnableDefinition)) return false;
    // Neon parts skip the check against InitialBuild: after a change to another layout, the
    // original one shows its cost too.
    const bool isNeon = As<NeonLayoutDefinition>(earnableDefinition) ||
                        As<NeonPulseStyleDefinition>(earnableDefinition) ||
                        As<NeonDualColorStyleDefinition>(earnableDefinition);
    return isNeon || !IsInBuild(*_customisationState->InitialBuild, *item);
}

// ------------------------------------------------------------------------------------------------------- black market

BlackmarketQueryResolver::BlackmarketQueryResolver(const ::GameData& gameData, ItemDisplayFeatures features,
                                                   std::string prependedCostText)
    : GameDataItemDisplayQueryResolver(gameData, gameData.ActiveCar(), features, std::move(prependedCostText)) {}

// The price goes as soon as the item is owned, the reverse of CustomisationQueryResolver, where a
// car item must be owned to show one.
bool BlackmarketQueryResolver::ShowCost(const Earnable& earnableDefinition) const {
    return Shows(ItemDisplayFeatures::Cost) && !IsOwned(earnableDefinition);
}

// The table entry belongs to the pairing of car and item, so the same item can have another price
// for another car. An item acquired in any other way, or without an entry, gets the base price or
// its exception.
CurrencyBundle BlackmarketQueryResolver::GetCost(const Earnable& earnableDefinition) const {
    if (auto* item = As<CarEarnableDefinition>(earnableDefinition); item && CarContext) {
        const auto* entry = CarItems::GetItemCompatibility(*CarContext->CarDefinition, item);
        if (entry && entry->AcquireMethod == ItemAcquireMethod::Blackmarket) return entry->BlackmarketCost;
    }
    return GameDataItemDisplayQueryResolver::GetCost(earnableDefinition);
}
