// Item cards for tools/picture, with a sample player's state: "store/mods" shows the strip of the Yorune's body parts
// as the garage marks them and, above it, as customisation prices them. "store/tiles" shows what rewards look like.
#include "customisation/CustomisationState.h"
#include "engine/assets/Template.h"
#include "engine/render/Showcase.h"
#include "engine/ui/Canvas.h"
#include "foundation/TransformUtilities.h"
#include "gamedata/GameDatabase.h"
#include "store/EarnableItemList.h"
#include "store/exhibits/SamplePlayer.h"

namespace {

using Items = std::vector<Ref<EarnableDefinition>>;

template<class... Kinds>
Items ItemsFor(const Car& car) {
    Items items;
    const auto add = [&](const auto& found) { items.insert(items.end(), found.begin(), found.end()); };
    (add(CarItems::GetAllCompatibleItems<Kinds>(*car.CarDefinition)), ...);
    return items;
}

Items ItemsOf(const std::string& kind, const Car& car) {
    if (kind == "mods") return ItemsFor<ModDefinition>(car);
    if (kind == "wheels") return ItemsFor<WheelDefinition, TireDefinition>(car);
    if (kind == "paint") return ItemsFor<PaintFinishDefinition>(car);
    if (kind == "neons")
        return ItemsFor<NeonLayoutDefinition, NeonPulseStyleDefinition, NeonDualColorStyleDefinition>(car);
    if (kind == "tuning") return ItemsFor<UpgradeDefinition, SuspensionDefinition, CamberDefinition>(car);
    if (kind == "decals") return ItemsFor<DecalPackDefinition>(car);
    Items items;
    if (kind == "packs")
        items.assign(car.CarDefinition->CarItemPackPurchaseDefinitions.begin(),
                     car.CarDefinition->CarItemPackPurchaseDefinitions.end());
    else if (kind == "cars")
        for (const auto& each : GameDatabase::GetAllElements<CarDefinition>()) items.emplace_back(each);
    else
        throw std::runtime_error("There are no cards of \"" + kind + "\"");
    return items;
}

SceneObject& Screen() {
    auto& screen = SceneObject::Create("Screen");
    screen.AddComponent<Canvas>();
    screen.AddComponent<CanvasScaler>();
    return screen;
}

void AddStrip(SceneObject& screen, float bottom, const Items& items, ItemDisplayQueryResolverRef resolver,
              const Ref<EarnableDefinition>& selected) {
    auto& strip = InstantiateAsset<EarnableItemList>(Assets::LoadNow<Template>("ui/store/Strip"), &screen);
    auto& place = *strip.Owner().GetComponent<RectTransform>();
    place.SetAnchoredPosition(place.AnchoredPosition() + Vec2{0, bottom});
    strip.Setup(EarnableItemListConfig::Create()
                    .WithEarnableDefinitions(items)
                    .WithQueryResolver(std::move(resolver))
                    .WithInitialSelection(selected));
}

// What the exhibits show belongs to nobody else.
struct Sample {
    Owned<GameData> player = MakeSamplePlayer();
    CustomisationState work;
};

const bool AreStripsShown = Showcase::Add("store/", [](this auto, std::string kind, Pose) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    static auto& sample = *new Sample;
    auto& car = *sample.player->ActiveCar();
    sample.work.StartCustomising(car.Build());
    auto& screen = Screen();
    const auto items = ItemsOf(kind, car);
    constexpr auto All = ItemDisplayFeatures::All;
    constexpr auto Marks = ItemDisplayFeatures(~int(ItemDisplayFeatures::Cost));
    AddStrip(screen, 0, items, std::make_shared<GameDataItemDisplayQueryResolver>(*sample.player, &car, Marks),
             items[1]);
    AddStrip(screen, 272, items, std::make_shared<CustomisationQueryResolver>(sample.work, *sample.player, All, "+"),
             {});
    AddStrip(screen, 544, items, std::make_shared<BlackmarketQueryResolver>(*sample.player, All), {});
});

}  // namespace
