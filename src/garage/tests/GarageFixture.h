// A bare garage with five places. Cars are chassis with nothing on them but the places for decals; a skerrel cannot be
// built.
#pragma once
#include "app/SpawnPoint.h"
#include "contracts/tests/ContractsFixture.h"
#include "garage/GarageState.h"

// Serves the few assets a garage needs from strings in memory. Read tests the special keys before
// the general prefixes, so the order of its branches matters.
class BareCars final : public AssetSource {
public:
    std::optional<Found> Read(std::string_view key) const override {
        if (key == "world/rooms/garage_boatshed") return Found{"template", Room};
        // Has to come before the general branches: "cars/skerrel/car" would otherwise match the
        // next one and get a body like the rest.
        if (key.starts_with("cars/skerrel/")) return {};
        if (key.starts_with("cars/") && key.ends_with("/car")) return Found{"template", Car};
        // What else lies under cars/ or wheels/ becomes a part with nothing but a name.
        if (key.starts_with("cars/") || key.starts_with("wheels/")) return Found{"template", R"({ "name": "Part" })"};
        return {};
    }
    std::vector<std::string> Keys() const override { return {}; }

private:
    // The two placement planes name each other as connections, Side by its top edge and Top by its
    // right one. The paths are written from the car's root, so renaming Shell or Planes means
    // changing them too.
    static constexpr const char* Car = R"({
        "base": "driving/Chassis", "name": "Car",
        "components": [{ "type": "NitroEffectManager" }, { "type": "BackfireEffectManager" }],
        "children": [{ "name": "Shell", "components": [
            { "type": "MeshRenderer" }, { "type": "DecalReceiver", "MeshRenderer": "Shell" },
            { "type": "DecalCategoryProvider", "DecalCategory": "Body" },
            { "type": "DecalManager", "DecalProjectorRoot": "Shell/Decals", "MidLineRoot": "Shell/Decals",
              "PlacementPlanesContainer": "Shell/Planes", "WindowsPlacementPlanesContainer": "Shell/Planes" }],
            "children": [
                { "name": "Bonnet", "SlotDefinitionAnchor": { "SlotDefinition": "slot_hood" },
                  "children": [{ "name": "Label", "SlotLabelAnchor": {} }] },
                { "name": "Decals" },
                { "name": "Planes", "DecalPlacementPlanesContainer": { "Planes": ["Shell/Planes/Side", "Shell/Planes/Top"] },
                  "children": [
                    { "name": "Side", "position": [1, 0.5, 0], "rotation": [0, -90, 0], "scale": [4, 1, 1],
                      "DecalPlacementPlane": { "TopConnection": "Shell/Planes/Top" } },
                    { "name": "Top", "position": [0, 1.4, 0], "rotation": [90, 0, 0], "scale": [2, 4, 1],
                      "DecalPlacementPlane": { "RightConnection": "Shell/Planes/Side" } }] }] }] })";
    // Second is listed before First but has the higher SortingOrder, so an order taken from the
    // list would differ from one taken from that number. The places are ten units apart along x,
    // which lets a test tell them apart by position.
    static constexpr const char* Room = R"({
        "name": "Room",
        "children": [
            { "name": "Main", "position": [0, 0.2, 0], "SpawnPoint": {} },
            { "name": "Second", "position": [10, 0.2, 0], "GarageExtraSpawnPoint": { "SortingOrder": 1 } },
            { "name": "First", "position": [-10, 0.2, 0], "GarageExtraSpawnPoint": { "SortingOrder": 0 } }
        ] })";
};

class GarageFixture : public ContractsFixture {
protected:
    void SetUp() override {
        // The source is there before the base fixture sets anything up and goes only after it has
        // torn everything down, so it covers whatever the base loads in between.
        Assets::AddSource(_cars);
        ContractsFixture::SetUp();
    }
    void TearDown() override {
        ContractsFixture::TearDown();
        Assets::RemoveSource(_cars.get());
    }

    static Ref<CarDefinition> Model(const char* id) { return Get<CarDefinition>(id); }
    // Gives the car from the player's game data, whereas Model gives the definition that all cars
    // of the model share.
    Car& Own(const char* id) { return client->GameData().GetCar(Model(id)); }

private:
    const std::shared_ptr<AssetSource> _cars = std::make_shared<BareCars>();
};
