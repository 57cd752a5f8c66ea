// A car that can be bought.
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/EpochDateTime.h"
#include "foundation/LocalizedString.h"
#include "foundation/QvrTime.h"
#include "gamedata/carbuild/CarBuild.h"
#include "gamedata/cars/CarItemPackPurchaseDefinition.h"
#include "gamedata/cars/TierDefinition.h"
#include "gamedata/items/CarItemCompatibility.h"
#include "gamedata/items/CompanyDefinition.h"

class Template;
class Texture;

// For some days a car may be bought before others can, at a price of its own.
struct EarlyAccessConfig {
    bool HasEarlyAccessPeriod = false;
    EpochDateTime EarlyAccessStartDate, EarlyAccessEndDate;
    CurrencyBundle EarlyAccessCost;

    bool HasBegun(DateTime now) const { return !HasEarlyAccessPeriod || EarlyAccessStartDate <= now; }
    bool IsInEarlyAccessPeriod(DateTime now = QvrTime::UtcNow()) const {
        return HasEarlyAccessPeriod && HasBegun(now) && now <= EarlyAccessEndDate;
    }
    FIELDS(EarlyAccessConfig, HasEarlyAccessPeriod, EarlyAccessStartDate, EarlyAccessEndDate, EarlyAccessCost)
};

// What all items together cost that a car has not earned yet: in step with their number, up to a limit.
struct UnlockAllRegularItemsCostConfig {
    std::int32_t MissingItemCountLimit = 50;
    std::int32_t RoundToNearest = 5;
    CurrencyBundle MaxCost;

    CurrencyBundle GetCost(int missingItemCount) const;
    FIELDS(UnlockAllRegularItemsCostConfig, MissingItemCountLimit, RoundToNearest, MaxCost)
};

// A colour in which the car leaves the factory, with or without a livery. One of a car's is the default.
struct StockColorOption {
    bool IsDefault = false;
    Colour Color{1, 1, 1, 1};
    bool HasLivery = false;
    std::vector<DecalLayer> DecalLayers;
    FIELDS(StockColorOption, IsDefault, Color, HasLivery, DecalLayers)
};

class CarDefinition : public PlayerEarnableDefinition {
public:
    Ref<CompanyDefinition> Company;
    OptionalLocalizedString Name;
    Ref<::TierDefinition> TierDefinition;
    AssetReference<Texture> Icon;
    AssetReference<Template> CarTemplate;
    std::vector<StockColorOption> StockColorOptions{{}};
    EarlyAccessConfig EarlyAccess;
    std::vector<CarBuild> HypeReelCars;
    Ref<CarItemCompatibilityGroup> ItemCompatibility;
    std::vector<Ref<CarItemPackPurchaseDefinition>> CarItemPackPurchaseDefinitions;
    ::UnlockAllRegularItemsCostConfig UnlockAllRegularItemsCostConfig;

    const CurrencyBundle& Cost(DateTime now = QvrTime::UtcNow()) const {
        return EarlyAccess.IsInEarlyAccessPeriod(now) ? CostEarlyAccess() : _cost;
    }
    const CurrencyBundle& CostRegular() const { return _cost; }
    const CurrencyBundle& CostEarlyAccess() const { return EarlyAccess.EarlyAccessCost; }

    std::vector<Ref<SlotDefinition>> ModSlots() const;  // the slots that its parts need, in the order of the parts

    void EnsureOneDefault() const;  // throws where it is not one colour
    void SortStockColors();         // by hue, then saturation

    FIELDS_OF_DERIVED(CarDefinition, PlayerEarnableDefinition, Company, Name, TierDefinition, Icon, CarTemplate,
                      StockColorOptions, EarlyAccess, _cost, HypeReelCars, ItemCompatibility,
                      CarItemPackPurchaseDefinitions, UnlockAllRegularItemsCostConfig)

private:
    CurrencyBundle _cost;
};
