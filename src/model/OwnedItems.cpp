#include "model/OwnedItems.h"

#include "foundation/MathUtility.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/carbuild/CarBuildDefaults.h"
#include "gamedata/items/CarItems.h"

namespace {

using Items = OwnedItems::Items;

// Keeps the order in which items first came. An empty reference is dropped, which the list of
// missing items relies on.
template<class T>
void AddOnce(std::vector<Ref<T>>& items, const Ref<T>& item) {
    if (item && ListUtility::IndexOf(items, item) < 0) items.push_back(item);
}

// What the player's car of the build's model has.
class Ownership {
public:
    // The build must have a CarDefinition, since it is dereferenced here.
    Ownership(const GameData& gameData, const CarBuild& build)
        : _earned(gameData.GetCar(build.CarDefinition).EarnedDefinitions()),
          _included(CarItems::GetAllItemsIncludedWithPurchase(*build.CarDefinition)) {}
    // Null counts as not owned. So Replace also fills empty places, and upgrades or decals that
    // cannot be found are removed from a build.
    bool Has(const CarEarnableDefinition* item) const {
        return item && (ListUtility::IndexOf(_included, item) >= 0 || ListUtility::IndexOf(_earned, item) >= 0);
    }
    template<class T>
    bool Has(const Ref<T>& item) const {
        return Has(item.Get());
    }
    template<class T>
    void Replace(Ref<T>& item, const Ref<T>& standIn) const {
        if (!Has(item)) item = standIn;
    }

private:
    Items _earned, _included;
};

// Decals are owned by the pack, so ownership is asked of the pack. The first pack that lists the
// decal is taken; where none does, the reference is empty.
Ref<DecalPackDefinition> PackOf(const Ref<DecalDefinition>& decal) {
    for (const auto& pack : GameDatabase::GetAllElementsNonAlloc<DecalPackDefinition>())
        if (ListUtility::IndexOf(pack->DecalDefinitions, decal) >= 0) return pack;
    return {};
}

void ReplaceWheels(CarWheels& wheels, const CarWheels& factory, const Ownership& owned) {
    const auto& finish = GameDatabase::First<WheelPaintFinishTypes>().Metallic;
    // Front and rear are judged apart: owned front rims stay even where the rear ones give way to
    // the factory's.
    for (const bool front : {true, false}) {
        if (!owned.Has(wheels.GetRims(front).WheelDefinition)) wheels.SetRims(factory.GetRims(front), front);
        if (!owned.Has(wheels.GetTires(front).TireDefinition)) wheels.SetTires(factory.GetTires(front), front);
        // These are copies, so the spokes and the rim have to be written back to the paint, and
        // the paint to the wheels. Only the finish is replaced, so the colours stay.
        auto paint = wheels.GetPaint(front);
        auto spokes = paint.SpokePaint(), rim = paint.RimPaint();
        owned.Replace(spokes.PaintFinishDefinition, finish);
        owned.Replace(rim.PaintFinishDefinition, finish);
        paint.SetSpokePaint(spokes);
        paint.SetRimPaint(rim);
        wheels.SetPaint(paint, front);
    }
}

// Goes by the order of the list: of two tyres the earlier one wins. A null item fails the cast and
// is passed over. Where nothing fits, the result is empty, and callers leave that part of the
// build alone.
template<class T>
Ref<T> First(const Items& items, auto fits) {
    for (const auto& item : items)
        if (auto* found = dynamic_cast<T*>(item.Get()); found && fits(*found)) return found;
    return {};
}
template<class T>
Ref<T> First(const Items& items) {
    return First<T>(items, [](const T&) { return true; });
}
// Paint finishes are for the body or for wheels.
template<class Set>
Ref<PaintFinishDefinition> FirstFinish(const Items& items) {
    // Body and wheel finishes share one type, so the cast cannot tell them apart; only membership
    // in the set does.
    const auto& set = GameDatabase::First<Set>().All();
    return First<PaintFinishDefinition>(
        items, [&](const PaintFinishDefinition& finish) { return ListUtility::IndexOf(set, &finish) >= 0; });
}

void ApplyWheels(CarWheels& wheels, const Items& items) {
    const auto finish = FirstFinish<WheelPaintFinishTypes>(items);
    const auto tire = First<TireDefinition>(items);
    const auto wheel = First<WheelDefinition>(items);
    // Leaves before the links are touched. Otherwise an item that has nothing to do with wheels,
    // such as a camber, would still link the axles of the build.
    if (!finish && !tire && !wheel) return;
    // All three links are set even if just one kind of item came. They come first, since each call
    // below names only the front.
    wheels.SetTiresLinked(true);
    wheels.SetRimsLinked(true);
    wheels.SetPaintLinked(true);
    if (tire) wheels.SetTires({tire}, true);
    if (wheel) {
        auto rims = wheels.FrontRims();
        // Asked while the rims still hold the old wheel. If that was no spinner and its speed is
        // about 0, the new wheel brings its stock speed; a speed other than 0 stays, and so does
        // the 0 of a spinner.
        if (!rims.IsWheelSpinner() && MathUtility::IsRelativelySame(rims.SpinnerSpeed, 0))
            rims.SpinnerSpeed = wheel->StockSpinnerSpeed();
        rims.WheelDefinition = wheel;
        wheels.SetRims(rims, true);
    }
    if (finish) {
        auto paint = wheels.FrontPaint();
        auto rim = paint.RimPaint(), spokes = paint.SpokePaint();
        // One finish serves both rim and spokes. Their other values come from the front paint.
        rim.PaintFinishDefinition = spokes.PaintFinishDefinition = finish;
        paint.SetRimPaint(rim);
        paint.SetSpokePaint(spokes);
        wheels.SetPaint(paint, true);
    }
}

// The first step away from stock neons starts with the stock colours.
void ApplyNeons(CarNeons& neons, const Items& items) {
    const auto& defaults = GameDatabase::First<CarBuildDefaults>();
    if (const auto layout = First<NeonLayoutDefinition>(items)) {
        // The comparison must come before the new layout is stored, or the old one could no longer
        // be recognised as stock. A build that had already left the stock layout keeps its primary
        // colour.
        if (neons.NeonLayoutDefinition == defaults.StockNeonLayout) neons.PrimaryColor = defaults.StockNeonPrimaryColor;
        neons.NeonLayoutDefinition = layout;
    }
    if (const auto pulse = First<NeonPulseStyleDefinition>(items)) {
        if (neons.NeonPulseStyleDefinition == defaults.StockNeonPulseStyle)
            neons.PulseIntensity = defaults.StockNeonPulseIntensity;
        neons.NeonPulseStyleDefinition = pulse;
    }
    if (const auto dual = First<NeonDualColorStyleDefinition>(items)) {
        // The second colour is derived from the stock primary colour, not from the one the build
        // has now.
        if (neons.NeonDualColorStyleDefinition == defaults.StockNeonDualColorStyle)
            neons.SecondaryColor =
                defaults.StockNeonPrimaryColor.WithHueOffset(defaults.StockNeonSecondaryColorHueOffset);
        neons.NeonDualColorStyleDefinition = dual;
    }
}

}  // namespace

CarBuild OwnedItems::GetBuildWithOnlyOwnedItems(const GameData& gameData, const CarBuild& carBuild) {
    const Ownership owned(gameData, carBuild);
    const auto& defaults = GameDatabase::First<CarBuildDefaults>();
    auto build = carBuild;

    // The stock mods come first and the owned ones of the given build are added to them. The loop
    // reads the given build, as the list of the copy is being changed. Overlaps are culled last,
    // when both groups are in the list.
    build.LoadStockMods();
    for (const auto& mod : carBuild.InstalledModDefinitions)
        if (owned.Has(mod)) AddOnce(build.InstalledModDefinitions, mod);
    build.CullOutOverlappingMods();
    std::erase_if(build.InstalledUpgradeDefinitions, [&](const auto& upgrade) { return !owned.Has(upgrade); });
    owned.Replace(build.Stance.CamberDefinition, GameDatabase::First<CamberTypes>().Stock);
    owned.Replace(build.Stance.SuspensionDefinition, GameDatabase::First<SuspensionTypes>().Stock);
    owned.Replace(build.BasePaint.PaintFinishDefinition, GameDatabase::First<BodyPaintFinishTypes>().Solid);
    // A layer whose decal is in no known pack goes too, because the empty pack is not owned.
    std::erase_if(build.DecalLayers,
                  [&](const DecalLayer& layer) { return !owned.Has(PackOf(layer.DecalDefinition)); });
    ReplaceWheels(build.Wheels, CarItems::GetOemWheels(*build.CarDefinition), owned);
    owned.Replace(build.Neons.NeonLayoutDefinition, defaults.StockNeonLayout);
    owned.Replace(build.Neons.NeonPulseStyleDefinition, defaults.StockNeonPulseStyle);
    owned.Replace(build.Neons.NeonDualColorStyleDefinition, defaults.StockNeonDualColorStyle);
    // Runs after the three replacements, so that it sees the layout and styles the build will
    // really have.
    build.Neons = defaults.CleanNeonValues(build.Neons);
    return build;
}

OwnedItems::Items OwnedItems::GetMissingItemsFromBuild(const GameData& gameData, const CarBuild& carBuild) {
    const Ownership owned(gameData, carBuild);
    Items missing;
    // Parts that are unknown here cannot be had either: they are left out.
    const auto use = [&](const Ref<CarEarnableDefinition>& item) {
        // An empty reference is not owned either, but AddOnce drops it. The same wheel at front
        // and rear is listed once.
        if (!owned.Has(item)) AddOnce(missing, item);
    };
    const auto& wheels = carBuild.Wheels;
    for (const auto& mod : carBuild.InstalledModDefinitions) use(mod);
    for (const auto& upgrade : carBuild.InstalledUpgradeDefinitions) use(upgrade);
    use(carBuild.BasePaint.PaintFinishDefinition);
    for (const bool front : {true, false}) use(wheels.GetRims(front).WheelDefinition);
    for (const bool front : {true, false}) use(wheels.GetTires(front).TireDefinition);
    for (const bool front : {true, false}) use(wheels.GetPaint(front).RimPaint().PaintFinishDefinition);
    for (const bool front : {true, false}) use(wheels.GetPaint(front).SpokePaint().PaintFinishDefinition);
    use(carBuild.Stance.CamberDefinition);
    use(carBuild.Stance.SuspensionDefinition);
    // What is missing is the pack, not the decal: three layers from one pack give one entry.
    for (const auto& layer : carBuild.DecalLayers) use(PackOf(layer.DecalDefinition));
    use(carBuild.Neons.NeonLayoutDefinition);
    use(carBuild.Neons.NeonPulseStyleDefinition);
    use(carBuild.Neons.NeonDualColorStyleDefinition);
    return missing;
}

// Rewards of other kinds, such as money, are passed over. An item reward without a definition adds
// an empty reference, which the casts in ApplyEarnablesToCarBuild skip.
CarBuild OwnedItems::ApplyRewardsToBuild(const CarBuild& carBuild, const RewardList& rewards) {
    Items items;
    for (const auto& reward : rewards)
        if (const auto* item = dynamic_cast<const CarItemReward*>(reward.get())) items.push_back(item->ItemDefinition);
    return ApplyEarnablesToCarBuild(carBuild, items);
}

CarBuild OwnedItems::ApplyEarnablesToCarBuild(const CarBuild& carBuild, const Items& carEarnables) {
    auto build = carBuild;
    CarItems::Mods mods;
    for (const auto& item : carEarnables) {
        // Mods are only collected here, as they are added in one go below, together with the car
        // and the mods already fitted. Upgrades go straight on, unless the build has them.
        if (auto* mod = dynamic_cast<ModDefinition*>(item.Get())) mods.emplace_back(mod);
        if (auto* upgrade = dynamic_cast<UpgradeDefinition*>(item.Get()))
            AddOnce(build.InstalledUpgradeDefinitions, Ref(upgrade));
    }
    build.InstalledModDefinitions =
        CarItems::AddModsToModList(mods, *build.CarDefinition, build.InstalledModDefinitions);
    // From here on, a kind that is not among the items leaves the build's own value as it is.
    if (const auto suspension = First<SuspensionDefinition>(carEarnables))
        build.Stance.SuspensionDefinition = suspension;
    if (const auto camber = First<CamberDefinition>(carEarnables)) build.Stance.CamberDefinition = camber;
    if (const auto finish = FirstFinish<BodyPaintFinishTypes>(carEarnables))
        build.BasePaint.PaintFinishDefinition = finish;
    ApplyWheels(build.Wheels, carEarnables);
    ApplyNeons(build.Neons, carEarnables);
    return build;
}
