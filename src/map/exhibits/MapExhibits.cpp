// The map for tools/picture, of the sample player: "map", "map/race" with a race chosen, "map/district" and
// "map/locked" with a district. "minimap" is the small one in a race, best with in=brinehook.
#include "cars/spawning/CarFactory.h"
#include "engine/assets/HeldAsset.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/showcase/Showcase.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "map/Minimap.h"
#include "map/WorldMapScreen.h"
#include "map/places/ContractIcons.h"
#include "shell/exhibits/SampleClient.h"

namespace {

using Icons = MinimapIconCollection;

bool AddMap(const char* name, void (*choose)(WorldMapScreen& map)) {
    return Showcase::Add(name, [choose](this auto, std::string, Pose) -> Task<> {
        co_await GameDatabase::LoadDatabaseFromContentPacks({});
        auto& map = WorldMapScreen::Instantiate(SampleClient());
        map.EnteredDistrict(*GameDatabase::Lookup<DistrictDefinition>("brinehook"));
        map.Open();
        co_await Delay(1, Clock::Scaled, {});
        choose(map);
        co_await Delay(1.5, Clock::Scaled, {});
    });
}

void SelectDistrict(WorldMapScreen& map, const char* id) {
    map.SelectDistrict(*GameDatabase::Lookup<DistrictDefinition>(id), false);
}

const bool IsMapShown =
    AddMap("map", [](auto&) {}) &&
    AddMap("map/race", [](auto& map) { map.Owner().template GetInChildren<WorldMapRaceIcon>()->OnQvrClick(); }) &&
    AddMap("map/district", [](auto& map) { SelectDistrict(map, "brinehook"); }) &&
    AddMap("map/locked", [](auto& map) { SelectDistrict(map, "vesperfell"); });

std::shared_ptr<IMinimapIconLocationProvider> At(Vec3 place) {
    return std::make_shared<StaticMinimapIconLocationProvider>(place, false, NoRotation);
}

const bool IsMinimapShown = Showcase::Add("minimap", [](this auto, std::string, Pose spot) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    const Ref<CarDefinition> definition = GameDatabase::Lookup<CarDefinition>("yorune");
    const auto car = co_await CarFactory::Spawn(CarBuild::Stock(definition), true, spot.position, spot.rotation, {});
    const auto& templates = GameDatabase::First<MinimapIconTemplates>();
    const auto show = [](const TemplateReference<MinimapIcon>& icon, auto place) {
        Icons::Instance().Add(std::make_shared<Icons::IconEntry>(icon, std::move(place), Icons::Visibility::Minimap));
    };
    const auto ahead = [&](float aside, float along) { return At(spot * Vec3(aside, 0, along)); };
    show(templates.PlayerIcon, std::make_shared<TransformMinimapIconLocationProvider>(&car->Owner(), true));
    show(templates.TargetCheckpointIcon.Blue, ahead(0, 45));
    show(templates.NextCheckpointIcon.Blue, ahead(0, 90));
    show(templates.ChallengeActivityIcon.Pink, ahead(-70, 20));
    show(templates.RaceActivityIcon.Orange, ahead(300, 250));
    ActivityUiData::RacePathData way{true, false, false, {}, 300};
    for (float along = -100; along <= 200; along += 5) {
        const Vec3 point = spot * Vec3(0, 0, along);
        way.Positions.emplace_back(point.x, point.z);
    }
    const Ref<DistrictDefinition> district = GameDatabase::Lookup<DistrictDefinition>("brinehook");
    Icons::Instance().Add(std::make_shared<Icons::RacePathEntry>(way, district, Icons::Visibility::Minimap,
                                                                 Ref<RacePathEntityTracker>(), ContractColor::Blue));

    auto& view = InstantiateAsset("ui/kit/View");
    static const HeldAsset<Template> held("ui/map/Minimap");  // its pictures are still drawn afterwards
    auto& minimap = InstancingStage::InstantiateUi(*held->Root().GetComponent<Minimap>(), &view, [&](Minimap& minimap) {
        minimap.Setup(*district, *car, true, true);
    });
    minimap.ShowOutline(true);
    co_await Delay(1, Clock::Scaled, {});
});

}  // namespace
