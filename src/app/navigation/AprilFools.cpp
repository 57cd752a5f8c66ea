/*
 * Builds the lent car: a stock build in one of its stock colours, picked at random, then either
 * shuffled items of every kind that fits or all the upgrades with a lowered stance, depending on
 * the selected drive mode. Both ways end in the same filter, which drops upgrades without a
 * non-gameplay effect.
 */
#include "app/navigation/AprilFools.h"

#include "foundation/SequenceUtilities.h"
#include "gamedata/GameDatabase.h"
#include "model/CarUtilities.h"

// The neons are derived from the stock paint before the items are applied. The shuffle is what
// makes the result random, since the order decides which of two conflicting items stays.
static CarBuild WithEverything(CarBuild build) {
    const ColorHsv paint = build.BasePaint.Color;
    build.Neons.PrimaryColor = paint.WithHueOffset(0.5f);
    build.Neons.SecondaryColor = paint;
    // Of what excludes each other the first is fitted.
    const auto items = CarUtilities::GetAllCompatibleItems<CarEarnableDefinition>(*build.CarDefinition);
    return CarUtilities::ApplyEarnablesToCarBuild(build, ListUtility::CloneAndShuffle(items));
}

static CarBuild WithUpgrades(const CarBuild& stock) {
    const auto upgrades = CarUtilities::GetAllCompatibleItems<UpgradeDefinition>(*stock.CarDefinition);
    auto build = CarUtilities::ApplyEarnablesToCarBuild(stock, {upgrades.begin(), upgrades.end()});
    build.Stance.CamberDefinition = GameDatabase::First<CamberTypes>().LargeNegative;
    build.Stance.SuspensionDefinition = GameDatabase::First<SuspensionTypes>().Slammed;
    return build;
}

// Callers have to handle the empty result, which comes back whenever no car is selected.
std::optional<CarBuild> AprilFools::GenerateRandomBuild() {
    if (!HasCar()) return std::nullopt;
    const auto colour = SequenceUtilities::RandomOrDefault(SelectedCar->StockColorOptions);
    const auto stock = CarBuild::StockWithColorOption(SelectedCar, colour);
    auto build = SelectedDriveMode == DriveMode::Modded ? WithEverything(stock) : WithUpgrades(stock);
    std::erase_if(build.InstalledUpgradeDefinitions, [](const auto& upgrade) {
        return upgrade->EnabledNonGameplayEffects() == UpgradeNonGameplayEffect::None;
    });
    return build;
}
