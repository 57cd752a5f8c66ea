/*
 * Keeps a car in step with the records received and derives from them what the black market can
 * sell it. SetData takes a whole record and must come first, as it creates the level and
 * contracts; the SetDataPartial overloads then replace single parts. OnChange is raised last, once
 * the new values are stored.
 */
#include "model/player/Car.h"

#include "gamedata/GameDatabase.h"
#include "gamedata/items/CarItems.h"
#include "model/CarBuildDelta.h"

// Items that are not car items can't be owned by a car: OwnAllOf passes over them, and OwnAnyOf is
// not met by them. With an empty list OwnAllOf is met and OwnAnyOf is not.
bool Prerequisite::IsMet(const Car& car) const {
    const auto isCarItem = [](const auto& item) { return dynamic_cast<CarEarnableDefinition*>(item.Get()) != nullptr; };
    const auto isOwned = [&](const auto& item) { return car.HasEarned(item); };
    switch (Condition) {
        case Conditions::OwnAllOf:
            return std::ranges::all_of(EarnableDefinitions,
                                       [&](const auto& item) { return !isCarItem(item) || isOwned(item); });
        case Conditions::OwnAnyOf:
            return std::ranges::any_of(EarnableDefinitions,
                                       [&](const auto& item) { return isCarItem(item) && isOwned(item); });
    }
    throw std::out_of_range("Condition");
}

// Every district in the database gets its state here, so the list is complete before the first
// record.
Car::Car(Ref<::CarDefinition> carDefinition, const NewAlerts& newAlerts)
    : CarDefinition(carDefinition), CarNewAlerts(&newAlerts.GetNewAlertsForCar(carDefinition)) {
    for (const auto& district : GameDatabase::GetAllElements<DistrictDefinition>())
        GetOrCreateDistrictAccessState(district);
}

bool Car::HasEarned(const Ref<EarnableDefinition>& item) const {
    return std::ranges::any_of(_earnedDefinitions, [&](const auto& earned) { return earned.Get() == item.Get(); });
}

// The reference stays valid when the list grows, because the list holds owning pointers and not
// the states themselves.
DistrictAccessState& Car::GetOrCreateDistrictAccessState(const Ref<DistrictDefinition>& district) {
    for (const auto& state : _districtAccessStates)
        if (state->DistrictDefinition == district) return *state;
    auto& state = *_districtAccessStates.emplace_back(MakeOwned<DistrictAccessState>(district));
    // Subscribed once, on creation, so that listeners of the car hear of each district without
    // subscribing to it.
    state.OnChange.Add(this, [this](const auto& changed) { OnAnyDistrictAccessStateChange(changed); });
    return state;
}

bool Car::SetBuild(const CarBuild& build) {
    auto whole = build;
    // Gaps are filled before comparing, so that a build that merely leaves parts out is measured
    // as the whole build it stands for.
    whole.FillGaps();
    const bool isNew = !_build || CarBuildDelta::Calculate(*_build, whole).AnyChanges();
    _build = std::move(whole);
    return isNew;
}

void Car::SetData(const CarDto& dto) {
    // Created with the first record only. Later ones update the same object, so references from
    // LevelInfo() stay good; the same holds for the contracts.
    if (!_levelInfo) _levelInfo = MakeOwned<::LevelInfo>(dto.LevelInfo.ProgressionPathDefinition);
    _levelInfo->SetData(dto.LevelInfo);
    if (!_contractsInfo) _contractsInfo = MakeOwned<::ContractsInfo>(Ref(this), dto.ContractsInfo);
    _contractsInfo->SetData(dto.ContractsInfo);
    for (const auto& state : dto.DistrictAccessStates)
        GetOrCreateDistrictAccessState(state.DistrictDefinition).SetData(state);
    const bool isNewBuild = SetBuild(dto.Build);
    _earnedDefinitions = dto.EarnedDefinitions;
    _purchasedItemPacks = dto.PurchasedItemPackDefinitions;
    if (isNewBuild) OnBuildChange(this);
    // Reads the level, the earned items and the bought packs, so it must follow all three; it
    // precedes OnChange so that its listeners find the new list.
    ListBlackmarket();
    OnChange(this);
}

// A build equal to the present one raises no event.
void Car::SetDataPartial(const CarBuild& build) {
    if (!SetBuild(build)) return;
    OnBuildChange(this);
    OnChange(this);
}

// The list replaces the old one and is not added to it, so it must name all items earned, not just
// the new ones.
void Car::SetDataPartial(const std::vector<Ref<CarEarnableDefinition>>& earnedDefinitions) {
    _earnedDefinitions = earnedDefinitions;
    OnChange(this);
}

// Districts that the list doesn't name keep their state.
void Car::SetDataPartial(const std::vector<DistrictAccessStateDto>& districtAccessStates) {
    for (const auto& state : districtAccessStates)
        GetOrCreateDistrictAccessState(state.DistrictDefinition).SetData(state);
    OnChange(this);
}

// A pack with items is worth nothing once the car has them all.
bool Car::IsOffered(const CarItemPackPurchaseDefinition& pack) const {
    // Reaching the level is enough: a pack for index 5 is offered from index 5 on.
    if (_levelInfo->LevelIndex() < pack.AvailableAtLevelIndex) return false;
    if (std::ranges::any_of(_purchasedItemPacks, [&](const auto& bought) { return bought == &pack; })) return false;
    bool holdsItems = false, holdsNewItems = false;
    for (const auto& reward : pack.Rewards)
        if (const auto* item = dynamic_cast<const CarItemReward*>(reward.get())) {
            holdsItems = true;
            holdsNewItems |= !HasEarned(item->ItemDefinition);
        }
    // A pack with items A and B is offered while B is missing, and no longer once both are earned.
    // A pack without items, such as one of currency, passes here whatever the car has.
    return !holdsItems || holdsNewItems;
}

// Rebuilds the list from nothing, packs before items. An item must be unearned and have all its
// prerequisites met; one without prerequisites passes.
void Car::ListBlackmarket() {
    _purchasableFromBlackmarket.clear();
    for (const auto& pack : CarDefinition->CarItemPackPurchaseDefinitions)
        if (pack && IsOffered(*pack)) _purchasableFromBlackmarket.emplace_back(pack);
    for (const auto& item : CarItems::GetItemsInBlackmarket<CarEarnableDefinition>(*CarDefinition))
        if (!HasEarned(item) && std::ranges::all_of(item->Prerequisites, [this](const auto& prerequisite) {
                return prerequisite.IsMet(*this);
            }))
            _purchasableFromBlackmarket.emplace_back(item);
}

// The length of this list sets the price in UnlockAllItems::CostFor, so a change to what counts as
// regular also changes what the player pays.
std::vector<Ref<CarEarnableDefinition>> Car::GetUnlockAllRegularItemsOfferItems() const {
    std::vector<Ref<CarEarnableDefinition>> items;
    if (!CarDefinition->ItemCompatibility) return items;
    for (const auto* entry : CarDefinition->ItemCompatibility->GetAllCompatibilities()) {
        const bool isRegular = entry->AcquireMethod == ItemAcquireMethod::RewardPool ||
                               entry->AcquireMethod == ItemAcquireMethod::Contract;
        if (isRegular && entry->Item() && !HasEarned(entry->Item())) items.push_back(entry->Item());
    }
    return items;
}
