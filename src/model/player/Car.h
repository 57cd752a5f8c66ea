// A car that the player owns: its build, level, contracts, items and where it may drive.
#pragma once
#include "model/player/ContractsInfo.h"
#include "model/player/DistrictAccessState.h"
#include "model/player/LevelInfo.h"
#include "model/player/NewAlerts.h"

class Car final : public Object {
public:
    // The first whole record must follow at once: level, contracts and build come with it.
    Car(Ref<::CarDefinition> carDefinition, const NewAlerts& newAlerts);

    Event<Ref<Car>> OnBuildChange, OnChange;
    Event<Ref<DistrictAccessState>> OnAnyDistrictAccessStateChange;
    const Ref<::CarDefinition> CarDefinition;
    const Ref<::CarNewAlerts> CarNewAlerts;

    ::LevelInfo& LevelInfo() const { return *_levelInfo; }
    ::ContractsInfo& ContractsInfo() const { return *_contractsInfo; }
    const CarBuild& Build() const { return _build.value(); }
    const std::vector<Ref<CarEarnableDefinition>>& EarnedDefinitions() const { return _earnedDefinitions; }
    const std::vector<Ref<CarItemPackPurchaseDefinition>>& PurchasedItemPacks() const { return _purchasedItemPacks; }
    // Item packs and items that the black market has for the car at its level.
    const std::vector<Ref<EarnableDefinition>>& PurchasableFromBlackmarket() const {
        return _purchasableFromBlackmarket;
    }
    const std::vector<Owned<DistrictAccessState>>& DistrictAccessStates() const { return _districtAccessStates; }

    bool HasEarned(const Ref<EarnableDefinition>& item) const;
    bool IsDistrictUnlocked(const Ref<DistrictDefinition>& district) {
        return GetOrCreateDistrictAccessState(district).Unlocked();
    }
    DistrictAccessState& GetOrCreateDistrictAccessState(const Ref<DistrictDefinition>& district);

    // What contracts and levels would still bring: it can be bought in one go.
    std::vector<Ref<CarEarnableDefinition>> GetUnlockAllRegularItemsOfferItems() const;
    bool AnyRegularItemsToUnlock() const { return !GetUnlockAllRegularItemsOfferItems().empty(); }

    void SetData(const CarDto& dto);
    void SetDataPartial(const CarBuild& build);
    void SetDataPartial(const std::vector<Ref<CarEarnableDefinition>>& earnedDefinitions);
    void SetDataPartial(const std::vector<DistrictAccessStateDto>& districtAccessStates);

private:
    bool SetBuild(const CarBuild& build);  // whether anything about it differs
    bool IsOffered(const CarItemPackPurchaseDefinition& pack) const;
    void ListBlackmarket();

    Owned<::LevelInfo> _levelInfo;
    Owned<::ContractsInfo> _contractsInfo;
    std::optional<CarBuild> _build;
    std::vector<Ref<CarEarnableDefinition>> _earnedDefinitions;
    std::vector<Ref<CarItemPackPurchaseDefinition>> _purchasedItemPacks;
    std::vector<Ref<EarnableDefinition>> _purchasableFromBlackmarket;
    std::vector<Owned<DistrictAccessState>> _districtAccessStates;
};
