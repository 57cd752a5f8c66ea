/*
 * Tests the cards, prices, strips and colour lists of the store against small fixture data.
 * Displays are made from their templates, and their labels are read back as one string with |
 * between them. The resolver test turns a resolver's answers into short codes through Marks. Tests
 * of interaction pump frames, tap or press keys, and then take what the handlers wrote into seen.
 */
#include "store/CarDetailDisplay.h"
#include "store/CarStockColorList.h"
#include "store/CurrencyWords.h"
#include "store/EarnableItemList.h"
#include "store/PartDisplays.h"
#include "store/QuantityToCostRatioDisplay.h"
#include "store/StripByArrows.h"
#include "store/items/RewardDisplays.h"
#include "store/tests/StoreFixture.h"
#include "ui/QvrCurrencyButton.h"
#include "ui/WalletCurrencyDisplay.h"

namespace {

using Features = ItemDisplayFeatures;

class Cards : public StoreFixture {
protected:
    // Which marks an item gets: equipped, locked, owned, new, cost.
    static std::string Marks(const IItemDisplayQueryResolver& resolver, const char* id) {
        const auto item = Item(id);
        // The letters come in the order E, L, O, N, with the cost behind them: EN10 is equipped,
        // new and priced at 10.
        std::string marks;
        if (resolver.ShowAsEquipped(item)) marks += "E";
        if (resolver.ShowAsLocked(item)) marks += "L";
        if (resolver.ShowAsOwned(item)) marks += "O";
        if (resolver.ShowAsNew(item)) marks += "N";
        // A shown cost of nothing still writes 0, so E0 and E differ: the second has no cost
        // shown.
        if (resolver.ShowCost(item)) marks += std::to_string(Total(resolver.GetCost(item)));
        return marks;
    }
    static int Total(const CurrencyBundle& bundle) {
        int total = 0;
        for (const auto& part : bundle) total += part.Amount;
        return total;
    }
    const ItemDisplayTemplateSet& Set(const char* key) { return Assets::LoadNow<ItemDisplayTemplateSet>(key); }
    RectTransform& Place() { return canvas->Rectangle(); }
};

TEST_F(Cards, AnAmountShowsItsCurrencies) {
    auto& price = Make<CurrencyBundleDisplay>("ui/store/Price");
    EXPECT_EQ(TextsIn(price.Owner()), "Free");
    price.SetCurrencyBundle(Money("cash", 12500) + Money("credit", 2));
    EXPECT_EQ(TextsIn(price.Owner()), "12,500|2");
    // The prefix reaches amounts that are already on show, and goes before each of them.
    price.SetPrependText("+");
    EXPECT_EQ(TextsIn(price.Owner()), "+12,500|+2");
    // An amount below zero is left out, and the text is then empty, not Free.
    price.SetCurrencyBundle(Money("pass", -3));
    EXPECT_EQ(TextsIn(price.Owner()), "");
}

TEST_F(Cards, APriceInWordsHasTheFormThatFitsItsNumber) {
    const auto one = MakeOwned<LocalizedString>(), more = MakeOwned<LocalizedString>();
    // Just English words exist here, so the German and Russian cases have to make do with them.
    one->Values = {{Language::English, "Credit"}}, more->Values = {{Language::English, "Credits"}};
    auto& credit = *Get<CurrencyDefinition>("credit");
    credit.NameSingular = one.get(), credit.NamePlural = more.get(), credit.TextIcon = "credit";
    RegularQuanityToCostRatioDisplay display;
    display.SetCostCurrency(&credit);
    // Taken once, before the loop: the function has to look up the culture when it is called, not
    // when it is made.
    const auto price = display.GetQuantityToPriceRatioDisplayInput().PriceString;
    const struct {
        const char *region, *one, *ten;
    } cases[] = {{"de-DE", "Credit", "10 Credits"},
                 {"ru-RU", "credit", "10 [credit]"},  // has more forms than singular and plural
                 {"en-US", "credit", "10 credits"}};
    // A single credit is written without its number. The German case keeps the capital, and the
    // Russian one puts the icon's name in brackets for 10.
    for (const auto& each : cases) {
        Culture::SetCurrent(Culture(each.region));
        EXPECT_EQ(price(1), each.one);
        EXPECT_EQ(price(10), each.ten);
        EXPECT_EQ(CurrencyWords::Of(credit, 10), each.ten);
    }
}

TEST_F(Cards, ResolversMarkItems) {
    const GameDataItemDisplayQueryResolver all(*player, &OwnCar(), Features::All);
    // With no features switched on, a resolver has to stay silent about every item in the table.
    const GameDataItemDisplayQueryResolver none(*player, &OwnCar(), Features::None);
    CustomisationState work;
    work.StartCustomising(OwnCar().Build());
    // The work starts from the car as it is; then the build loses its upgrades and gets the hood
    // as its one mod. So the editing resolver sees turbo as owned but not fitted (ON), and the
    // hood as fitted (EN).
    auto changed = OwnCar().Build();
    changed.InstalledUpgradeDefinitions.clear();
    changed.InstalledModDefinitions = {Get<ModDefinition>("vented_hood")};
    work.UpdateBuild(changed);
    const CustomisationQueryResolver editing(work, *player, Features::All, "+");
    // The market hides the price of what is owned: the hood goes from ON2 to ON, while intake,
    // still locked, keeps its 20.
    const BlackmarketQueryResolver market(*player, Features::All);
    const struct {
        const char *item, *all, *editing, *market;
    } cases[] = {
        {"turbo", "EN10", "ON", "EN"},         // fitted when the work began
        {"vented_hood", "ON2", "EN", "ON"},    // owned, and just tried
        {"intake", "L20", "L", "L20"},         // still to be earned
        {"stock_spoiler", "E0", "O", "E"},     // came with the car
        {"spinner", "O10000", "O10000", "O"},  // wheels cost the same whatever they are
        {"tire", "E10000", "O10000", "E"},     // wheels are fitted elsewhere
        {"car", "E0", "E0", "E"},
        {"fast", "L0", "L0", "L0"},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(Marks(none, each.item), "") << each.item;
        EXPECT_EQ(Marks(all, each.item), each.all) << each.item;
        EXPECT_EQ(Marks(editing, each.item), each.editing) << each.item;
        EXPECT_EQ(Marks(market, each.item), each.market) << each.item;
    }
    // A null item counts as not owned, but asking for its cost throws, as the last check shows.
    EXPECT_FALSE(all.IsOwned({}));
    EXPECT_EQ(all.GetPr(*Get<CarDefinition>("car")), 200);   // with its turbo
    EXPECT_EQ(all.GetPr(*Get<CarDefinition>("fast")), 250);  // as sold
    EXPECT_THROW(all.GetCost({}), std::out_of_range);
}

TEST_F(Cards, EveryKindHasItsCard) {
    const GameDataItemDisplayQueryResolver resolver(*player, &OwnCar(), Features::None);
    // Three sets with twelve items each make 36 combinations, and none may end in the fallback
    // card.
    for (const char* key : {"ui/store/cards", "ui/store/tiles", "ui/store/pictures"}) {
        const auto& set = Set(key);
        for (const char* id : {"turbo", "vented_hood", "rim", "tire", "solid", "flat", "low", "dark", "steady",
                               "single", "stars", "car"}) {
            auto& card = set.InstantiateEarnableItemDisplay(Item(id), resolver, Place());
            EXPECT_FALSE(dynamic_cast<FallbackItemDisplay*>(&card)) << key << " " << id;
        }
    }
    const CarItemReward item = [] {
        CarItemReward reward;
        reward.ItemDefinition = Get<CarEarnableDefinition>("vented_hood");
        return reward;
    }();
    // The reward is unwrapped to its item: vented_hood is a ModDefinition, so a ModDisplay has to
    // come out.
    EXPECT_TRUE(dynamic_cast<ModDisplay*>(
        &Set("ui/store/cards").InstantiateItemDisplayForRewardContents(item, resolver, Place())));
    // Money has no card of its own in a strip: the next set shows it.
    const CurrencyReward money(Money("cash", 500));
    auto& amount = Set("ui/store/cards").InstantiateItemDisplayForRewardContents(money, resolver, Place());
    EXPECT_EQ(TextsIn(amount.Owner()), "500");
}

TEST_F(Cards, WhatHasNoCardShowsItsName) {
    const FallbackQueryResolver resolver;
    const ItemDisplayTemplateSet bare;
    EXPECT_THROW(bare.InstantiateEarnableItemDisplay(Item("car"), resolver, Place()), std::logic_error);
    auto& place = Set("ui/store/tiles").InstantiateEarnableItemDisplay(Item("shed"), resolver, Place());
    EXPECT_EQ(TextsIn(place.Owner()), "shed");
    const LogLines log;
    // The card was made for shed; refreshing it with a mod finds no matching setup, which is
    // logged once and does not throw.
    ItemDisplayTemplateSet::RefreshUi(place, Item("vented_hood"), resolver);
    ASSERT_EQ(log.lines.size(), 1u);
    EXPECT_NE(log.lines[0].find("No setup method for ModDefinition"), std::string::npos);
}

TEST_F(Cards, OneOfAStripIsChosen) {
    auto& list = Make<EarnableItemList>("ui/store/Strip");
    // TakeSeen below returns this text and empties it, so a later check sees just what came since.
    list.OnItemSelected.Add([this](const auto& item) { seen += item->GetId() + " "; });
    // New and cost are left out of the features, so an entry shows its PR gain and one word for
    // its state.
    const auto resolver = std::make_shared<GameDataItemDisplayQueryResolver>(
        *player, &OwnCar(), Features::Owned | Features::Equipped | Features::Locked);
    list.Setup(EarnableItemListConfig::Create()
                   .WithEarnableDefinition(Ref(Get<UpgradeDefinition>("turbo")))
                   .WithEarnableDefinition(Ref(Get<UpgradeDefinition>("intake")))
                   .WithQueryResolver(resolver)
                   .WithInitialSelection(Item("turbo")));
    App::Pump(2);
    const auto entries = list.Owner().GetAllInChildren<EarnableItemListEntry>();
    ASSERT_EQ(entries.size(), 2u);
    EXPECT_TRUE(entries[0]->Selected());
    EXPECT_EQ(TextsIn(entries[0]->Owner()), "+50 PR|Fitted");
    EXPECT_EQ(TextsIn(entries[1]->Owner()), "+20 PR|Locked");
    Tap(MiddleOf(entries[1]->Owner()));
    EXPECT_EQ(TakeSeen(), "intake ");
    EXPECT_FALSE(entries[0]->Selected());
    EXPECT_TRUE(entries[1]->Selected());
    list.Owner().AddComponent<StripByArrows>();
    // Three presses give one change: after the first has shown the focus, turbo is reached and
    // nothing lies to its left.
    for (int presses = 0; presses < 3; ++presses) Key("<Keyboard>/leftArrow");  // the first shows where they are
    EXPECT_EQ(TakeSeen(), "turbo ");
    EXPECT_TRUE(Focus::Selected()->Owner().IsChildOf(entries[0]->Owner()));
    // Starting from a control in the second entry, EntryNear gives the neighbouring entry, not the
    // one that holds the control.
    const auto nearest = entries[1]->Owner().GetInChildren<Selectable>();
    EXPECT_TRUE(list.EntryNear(*nearest).Owner().IsChildOf(entries[0]->Owner()));

    // The new part is added to a copy of what was already earned, so the list handed back loses
    // nothing.
    auto earned = OwnCar().EarnedDefinitions();
    earned.emplace_back(Get<UpgradeDefinition>("intake"));
    OwnCar().SetDataPartial(earned);
    // The refresh updates the entries in place: entries[1], found before it, is read again below.
    list.RefreshUi();
    App::Pump();
    EXPECT_EQ(TextsIn(entries[1]->Owner()), "+20 PR|Owned");
}

TEST_F(Cards, ACarInAFewWords) {
    auto& details = Make<PerformanceRankDisplay>("ui/store/CarDetails");
    details.SetupForCarBuild(OwnCar().Build());
    App::Pump();
    EXPECT_EQ(TextsIn(*details.Owner().FindChild("Rank")), "PR|200|/220");
}

TEST_F(Cards, AColourIsChosen) {
    auto& colours = Make<CarStockColorList>("ui/store/Colours");
    colours.OnSelectionChanged.Add([this](int index) { seen += fmt::format("colour {} ", index); });
    colours.Setup(Get<CarDefinition>("car"), 0);
    App::Pump(2);
    const auto entries = colours.Owner().GetAllInChildren<CarStockColorEntry>();
    ASSERT_EQ(entries.size(), 2u);
    Tap(MiddleOf(entries[1]->Owner()));
    EXPECT_EQ(TakeSeen(), "colour 1 ");
    EXPECT_FALSE(entries[0]->Selected());
    colours.Clear();
    // The entries are counted a frame later, when the cleared ones are gone.
    App::Pump();
    EXPECT_TRUE(colours.Owner().GetAllInChildren<CarStockColorEntry>().empty());
}

}  // namespace
