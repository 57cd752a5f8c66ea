// Item cards for tools/picture, with a sample player's state: "store/mods" shows the strip of the Yorune's body parts
// as the garage marks them and, above it, as customisation prices them. "store/tiles" shows what rewards look like.
#include "engine/assets/Template.h"
#include "engine/showcase/Showcase.h"
#include "engine/ui/Canvas.h"
#include "foundation/TransformUtilities.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "model/CustomisationState.h"
#include "shell/exhibits/SamplePlayer.h"
#include "store/EarnableItemList.h"

namespace {

using Items = std::vector<Ref<EarnableDefinition>>;

// The comma fold runs left to right and appends what each kind finds, so the cards follow the
// order of the type arguments: ItemsFor<WheelDefinition, TireDefinition> puts the wheels before
// the tyres. Nothing is sorted or removed.
template<class... Kinds>
Items ItemsFor(const Car& car) {
    Items items;
    const auto add = [&](const auto& found) { items.insert(items.end(), found.begin(), found.end()); };
    (add(CarItems::GetAllCompatibleItems<Kinds>(*car.CarDefinition)), ...);
    return items;
}

// Most kinds are searched by compatibility with the car, while packs come from the car's own
// definition and cars from the whole database. An unknown kind throws with its name, so a mistyped
// exhibit fails instead of showing empty strips.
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

// The offset is added to the position that the template already has: bottom 0 leaves the strip
// where its template puts it, and 272 shifts it by that much along y. That is how one template can
// be stacked several times on the same screen.
void AddStrip(SceneObject& screen, const char* original, float bottom, const Items& items,
              ItemDisplayQueryResolverRef resolver, const Ref<EarnableDefinition>& selected) {
    auto& strip = InstantiateAsset<EarnableItemList>(Assets::LoadNow<Template>(original), &screen);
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

const std::vector<std::string> Kinds{"decals", "packs", "cars"};  // the others stand side by side only here
const bool AreStripsShown = Showcase::Add({"store/", Kinds}, [](this auto, std::string kind, Pose) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    // Built on the first run, once the database is loaded, and never destroyed: the task ends as
    // soon as the strips are added, while their resolvers were built on this player and this work.
    static auto& sample = *new Sample;
    auto& car = *sample.player->ActiveCar();
    // Comes before the strips, since the middle one is resolved from this customisation state.
    sample.work.StartCustomising(car.Build());
    auto& screen = Screen();
    const auto items = ItemsOf(kind, car);
    constexpr auto All = ItemDisplayFeatures::All;
    // Takes the Cost bits out and keeps the others, so the lowest strip carries marks without
    // prices. The two strips above it ask for everything.
    constexpr auto Marks = ItemDisplayFeatures(~int(ItemDisplayFeatures::Cost));
    const char* strip = kind == "packs"  ? "ui/store/PackStrip"
                        : kind == "cars" ? "ui/store/Strip"
                                         : "ui/store/PartStrip";
    // The second card starts selected, so a kind needs at least two items to be shown here.
    AddStrip(screen, strip, 0, items, std::make_shared<GameDataItemDisplayQueryResolver>(*sample.player, &car, Marks),
             items[1]);
    AddStrip(screen, strip, 272, items, std::make_shared<CustomisationQueryResolver>(sample.work, *sample.player, All),
             {});
    AddStrip(screen, strip, 544, items, std::make_shared<BlackmarketQueryResolver>(*sample.player, All), {});
});

// Whatever a player can get, in the sizes of rewards, offers and pack contents.
RewardList AllRewards() {
    // Twelve rewards in the order in which the tiles are laid out: seven car items, two
    // currencies, experience, a car and a district key. The order matters to the largest tiles,
    // which have room for the first four only.
    RewardList rewards;
    const auto item = [&](const char* id) {
        const auto reward = std::make_shared<CarItemReward>();
        reward->ItemDefinition = GameDatabase::Lookup<CarEarnableDefinition>(id);
        rewards.push_back(reward);
    };
    for (const char* id : {"yorune_hood_scoop", "wheel_reed", "tyre_slab", "dual_split", "dp_harbour", "paint_pearl",
                           "tier_crown_turbo"})
        item(id);
    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    rewards.push_back(std::make_shared<CurrencyReward>(currencies.Cash->CreateBundle(5000)));
    rewards.push_back(std::make_shared<CurrencyReward>(currencies.RacePasses->CreateBundle(10)));
    const auto experience = std::make_shared<CarXpReward>();
    experience->Amount = 300;
    rewards.push_back(experience);
    const auto car = std::make_shared<CarReward>();
    car->CarDefinition = GameDatabase::Lookup<CarDefinition>("rasuno");
    rewards.push_back(car);
    const auto key = std::make_shared<DistrictKeyReward>();
    key->DistrictDefinition = GameDatabase::Lookup<DistrictDefinition>("vesperfell");
    rewards.push_back(key);
    return rewards;
}

const bool AreTilesShown = Showcase::Add("tiles", [](this auto, std::string, Pose) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    auto& screen = Screen();
    const struct {
        const char* set;
        Vec2 from, size;
    } rows[] = {{"ui/store/tiles", {48, 48}, {196, 196}},
                {"ui/store/tiles", {48, 500}, {400, 420}},
                {"ui/store/pictures", {48, 948}, {178, 111}}};
    for (const auto& row : rows) {
        Vec2 at = row.from;
        for (const auto& reward : AllRewards()) {
            auto& card = Assets::LoadNow<ItemDisplayTemplateSet>(row.set).InstantiateItemDisplayForRewardContents(
                *reward, FallbackQueryResolver(), *screen.template GetComponent<RectTransform>());
            auto& place = *card.Owner().template GetComponent<RectTransform>();
            // Insets count from the left and top edges, so a growing at.y moves down the screen.
            place.SetInset(RectEdge::Left, at.x, row.size.x);
            place.SetInset(RectEdge::Top, at.y, row.size.y);
            at.x += row.size.x + 24;
            // Wraps when the next tile would cross 1920. At 196 wide the step is 220: the eighth
            // tile runs from 1588 to 1784, a ninth would end at 2004, so it goes to the start of a
            // new line at y 48 + 196 + 24 = 268.
            if (at.x + row.size.x <= 1920) continue;
            at = {row.from.x, at.y + row.size.y + 24};
            // Tiles taller than 196 get a single line. At 400 by 420 four of them fit; a second
            // line would start at y 944 and cover the small pictures that begin at 948.
            if (row.size.y > 196) break;
        }
    }
});

}  // namespace
