// The whole configuration of one car, as the server keeps it and players share it.
#pragma once
#include "gamedata/carbuild/CarBadges.h"
#include "gamedata/carbuild/CarNeons.h"
#include "gamedata/carbuild/CarStance.h"
#include "gamedata/carbuild/CarWheels.h"
#include "gamedata/carbuild/DecalLayer.h"
#include "gamedata/items/ModDefinition.h"
#include "gamedata/items/UpgradeDefinition.h"

class CarDefinition;
struct StockColorOption;

class CarBuild {
public:
    Ref<::CarDefinition> CarDefinition;
    std::vector<Ref<ModDefinition>> InstalledModDefinitions;
    std::vector<Ref<UpgradeDefinition>> InstalledUpgradeDefinitions;
    Paint BasePaint;
    std::vector<DecalLayer> DecalLayers;
    CarStance Stance;
    CarNeons Neons;
    CarWheels Wheels;
    CarBadges Badges;

    // As cars leave the factory. These follow the rules on items.
    static CarBuild Stock(const Ref<::CarDefinition>& carDefinition);
    static CarBuild StockWithColor(const Ref<::CarDefinition>& carDefinition, const Colour& bodyColor);
    static CarBuild StockWithColorOption(const Ref<::CarDefinition>& carDefinition, const StockColorOption& option);
    void LoadStockMods();
    void CullOutOverlappingMods();
    void LoadAllUpgrades();
    // What the content has lost since the build was made takes the value of another one, e.g. the car's own.
    void FillGaps(const CarBuild& own);
    void FillGaps();  // from the factory

    // Developer menus offer a clipboard for builds. It holds none.
    void ExportToClipboard() const {}
    void ImportFromClipboard() {}
    static CarBuild LoadFromClipboard() { return {}; }
    static bool ClipboardHasBuild() { return false; }

    // Builds come from players with newer content, too: parts that are unknown here are left out.
    void AfterRead();
    FIELDS(CarBuild, CarDefinition, InstalledModDefinitions, InstalledUpgradeDefinitions, BasePaint, DecalLayers,
           Stance, Neons, Wheels, Badges)
};
DESCRIBED_IN_SOURCE(CarBuild);
