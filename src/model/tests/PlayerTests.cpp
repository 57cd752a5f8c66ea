// The player's progress, fed as the game server feeds it.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "foundation/QvrTime.h"
#include "gamedata/json/JsonSerialisation.h"
#include "gamedata/tests/TestDatabase.h"
#include "model/QvrAdvertising.h"
#include "model/player/GameData.h"
#include "model/player/Mailbox.h"
#include "model/player/NewsFeedState.h"

namespace {
using testing::ElementsAre;
using testing::IsEmpty;

// The sums in the tests rest on these numbers: at most 10 passes and 30 minutes to regenerate,
// contracts at 1000 cash less 200 for each running one, levels of 100, 200 and 300 XP, and
// milestone steps at 5 and 10. A change here has to be carried into the expectations.
constexpr auto Definitions = R"({
    "CurrencyDefinition": { "pass": {}, "token": {}, "cash": {}, "credit": {} },
    "CurrencyTypes": { "c": { "RacePasses": "pass", "ContractTokens": "token", "Cash": "cash", "Credits": "credit" } },
    "MetagameData": { "m": {
        "RacePassCapacity": 10, "RacePassRegenerateMinutes": 30, "RaceEntryCost": { "pass": 1 },
        "ContractsData": { "ContractBaseCost": { "cash": 1000 }, "DiscountPerActiveContract": { "cash": 200 } }
    } },
    "CarBuildDefaults": { "defaults": {} },
    "LiveryData": { "l": { "MaxLiveryComplexity": 10 } },
    "LevelProgressionPathDefinition": { "path": {
        "Levels": [{ "XpToLevelUp": 100 }, { "XpToLevelUp": 200 }, { "XpToLevelUp": 300 }]
    } },
    "MilestoneDefinition": { "jumps": { "Levels": [
        { "CumulativeProgressToFinish": 5 }, { "CumulativeProgressToFinish": 10 }
    ] } },
    "MilestoneTypes": { "ms": { "Jumps": "jumps" } },
    "MissionDefinition": { "drift": {}, "jump": {} },
    "RaceDefinition": { "race": {} },
    "ChallengeDefinition": { "trial": {} },
    "DistrictDefinition": { "harbour": {}, "hill": { "KeyContracts": [{}, {}] } },
    "TireDefinition": { "tyre": {}, "slick": {} },
    "NeonPulseStyleDefinition": { "pulse": {
        "Prerequisites": [{ "Condition": "OwnAnyOf", "EarnableDefinitions": ["tyre", "kei"] }]
    } },
    "CarItemPackPurchaseDefinition": {
        "tyres": { "AvailableAtLevelIndex": 1, "Rewards": ["tyre"] },
        "money": { "Rewards": [{ "cash": 1 }] }
    },
    "CarItemCompatibilityGroup": { "items": {
        "ByContract": { "0": ["tyre"] }, "AsReward": { "1": ["slick"] }, "BlackMarket": { "pulse": { "credit": 3 } }
    } },
    "CarDefinition": {
        "kei": { "ItemCompatibility": "items", "CarItemPackPurchaseDefinitions": ["tyres", "money"] },
        "van": {}
    }
})";

template<class T>
T Read(std::string_view json) {
    return JsonSerialisation::Deserialize<T>(json);
}
// A negative duration gives a time in the past. The time follows QvrTime, so it moves along when a
// test shifts the server clock.
std::string In(std::chrono::seconds time) { return ToIso8601(QvrTime::UtcNow() + time); }

// Feeds JSON into GameData and notes the events that come out, in order. The log comes first among
// the members, so it outlives the others; the data comes last, because its listeners write into
// events and its definitions live in the database.
struct PlayerModel : testing::Test {
    const LogLines log;
    PlayerModel() { App::Reset(); }
    ~PlayerModel() override {
        // The data goes before the app is reset, not with the other members afterwards.
        data.reset();
        App::Reset();
    }
    template<class... Arguments>
    void Note(std::string name, Event<Arguments...>& event) {
        // Copies the name, since the listener outlives this call, and ignores what the event
        // carries.
        event.Add([this, name](const auto&...) { events.push_back(name); });
    }
    template<class T>
    void Note(std::string name, Event<T>& event, auto describe) {
        event.Add([this, name, describe](const T& value) { events.push_back(name + " " + describe(value)); });
    }
    // Empties the list as it returns it, so each expectation sees just what happened since the
    // last one.
    std::vector<std::string> Events() { return std::exchange(events, {}); }

    // Sends the complete state: what is left out is cleared. The text in more follows the closed
    // car list and has to start with a comma.
    void Sync(const std::string& cars, const std::string& more = "") {
        data->SetData(Read<GameDataDto>(R"({"cars":[)" + cars + "]" + more + "}"));
    }
    // Sends a partial change; an empty object changes nothing and raises nothing.
    void Update(const std::string& json) { data->SetData(Read<GameDataUpdate>(json)); }
    // The extra fields come after levelInfo and need a leading comma.
    static std::string CarJson(const std::string& id, const std::string& more = "") {
        return R"({"carDefinitionId":")" + id + R"(","levelInfo":{"progressionPathDefinitionId":"path"})" + more + "}";
    }
    // The contract runs for one more hour, so moving the clock by two ends it.
    static std::string ContractJson(const std::string& id, const std::string& more = "") {
        return R"({"id":")" + id + R"(","expiresAt":")" + In(std::chrono::hours(1)) + "\"" + more + "}";
    }
    Car& Kei() { return data->GetCar(GameDatabase::Lookup<CarDefinition>("kei")); }

    TestDatabase database{Definitions};
    std::vector<std::string> events;
    Owned<GameData> data = MakeOwned<GameData>();
};

TEST_F(PlayerModel, IsFilledOnceAndThenChanged) {
    // The milestones are there before any server data has come.
    EXPECT_EQ(data->Milestones().size(), 23u);
    Note("car added", data->OnCarAdded, [](const auto& car) { return car->CarDefinition->GetId(); });
    Sync(CarJson("kei"), R"(,"player":{"activeCarDefinitionId":"kei"})");
    EXPECT_THAT(Events(), ElementsAre("car added kei"));
    EXPECT_EQ(data->ActiveCar()->CarDefinition->GetId(), "kei");
    Note("changed", Kei().OnChange);
    // The same car again is a change and not an addition. This state names no active car, which
    // clears the one set before.
    Sync(CarJson("kei"));
    EXPECT_THAT(Events(), ElementsAre("changed"));
    EXPECT_FALSE(data->ActiveCar());
    // van has a definition, but the player does not own it, so it cannot become active.
    EXPECT_THROW(Update(R"({"updatedPlayer":{"activeCarDefinitionId":"van"}})"), std::runtime_error);
    Update("{}");
    EXPECT_THAT(Events(), IsEmpty());

    // kei is listed ahead of the cars that the player does not have. Its earned list mixes a known
    // id with one that no definition has, and just the known one is kept.
    const auto stranger = R"({"updatedCars":[{"carDefinitionId":"kei","earnedDefinitionIds":["tyre","unknown"]},
                                             {"carDefinitionId":"unknown"},{"carDefinitionId":"van"}]})";
    EXPECT_THROW(Update(stranger), std::runtime_error);
    EXPECT_EQ(Kei().EarnedDefinitions().size(), 1u);  // what came before is in place
    EXPECT_THAT(Events(), ElementsAre("changed"));

    // A car that is new to the player can come in an update when its full state is sent along.
    Update(R"({"updatedCars":[{"carDefinitionId":"van","fullSync":)" + CarJson("van") + "}]}");
    EXPECT_THAT(Events(), ElementsAre("car added van"));
}

TEST_F(PlayerModel, FollowsTheContractsOfTheActiveCar) {
    Sync(CarJson("kei", R"(,"contractsInfo":{"contracts":[)" + ContractJson("1") + "]}") + "," +
             CarJson("van", R"(,"contractsInfo":{"contracts":[)" + ContractJson("2") + "]}"),
         R"(,"player":{"activeCarDefinitionId":"kei"})");
    auto& player = data->Player();
    player.OnActiveCarSwapped.Add(
        [&](const auto&, const auto& to) { events.push_back("swap " + to->CarDefinition->GetId()); });
    Note("added", player.OnActiveContractAdded, [](const auto& contract) { return contract->Id.Id(); });
    Note("removed", player.OnActiveContractRemoved, [](const auto& contract) { return contract->Id.Id(); });
    Events();
    // The swap is told first, then the contracts of the old car go and those of the new one come.
    Update(R"({"updatedPlayer":{"activeCarDefinitionId":"van"}})");
    EXPECT_THAT(Events(), ElementsAre("swap van", "removed 1", "added 2"));
    // Naming the car that is already active must not swap or repeat contracts.
    Update(R"({"updatedPlayer":{"activeCarDefinitionId":"van","earnedDefinitionIds":["kei"]}})");
    // kei is no longer active, so its new contract 3 is not reported. For van the updated
    // contracts are applied before the removed ones, hence 4 is added before 2 goes.
    Update(R"({"updatedCars":[{"carDefinitionId":"kei","contracts":{"updated":[)" + ContractJson("3") +
           R"(]}},{"carDefinitionId":"van","contracts":{"updated":[)" + ContractJson("4") + R"(],"removed":["2"]}}]})");
    EXPECT_THAT(Events(), ElementsAre("added 4", "removed 2"));
}

TEST_F(PlayerModel, RunningContractsMakeTheNextOneCheaper) {
    Sync(CarJson("kei"));
    auto& contracts = Kei().ContractsInfo();
    const auto cost = [&] {
        return contracts.CurrentContractActivationCost().AmountOf(GameDatabase::First<CurrencyTypes>().Cash);
    };
    EXPECT_EQ(cost(), 1000);
    EXPECT_EQ(contracts.CurrentContractDiscount(), Percent::Zero);
    // Neither of these counts as running: one was activated for free, the other waits to be
    // collected.
    std::string list = ContractJson("free", R"(,"features":{"freeActivation":true})") + "," +
                       ContractJson("done", R"(,"state":"ReadyToCollect")");
    // The list grows from pass to pass. Two running contracts give 1000 - 2 * 200 = 600, a
    // discount of 40 percent. The second pass has 2 + 6 = 8, whose 1600 exceeds the base cost, so
    // the cost stops at 0 and the discount at 100.
    for (const int count : {2, 6}) {
        for (int i = 0; i < count; ++i) list += "," + ContractJson(fmt::format("{}-{}", count, i));
        contracts.SetData(Read<ContractsInfoDto>(R"({"contracts":[)" + list + "]}"));
        EXPECT_EQ(cost(), count == 2 ? 600 : 0);
        EXPECT_FLOAT_EQ(contracts.CurrentContractDiscount().Value0To100(), count == 2 ? 40 : 100);
    }
    Note("removed", contracts.OnContractRemoved);
    Note("changed", contracts.OnChange);
    // Copying the pointer keeps the last contract alive after the list drops it.
    const auto removed = contracts.Contracts().back();
    // Cuts the text in front of 6-4, and the comma before it as well, so 6-4 and 6-5 are gone and
    // the JSON stays valid.
    contracts.SetData(
        Read<ContractsInfoDto>(R"({"contracts":[)" + list.substr(0, list.rfind(R"({"id":"6-4)") - 1) + "]}"));
    // Each removal raises a change of its own, and one more closes the whole update.
    EXPECT_THAT(Events(), ElementsAre("removed", "changed", "removed", "changed", "changed"));
    EXPECT_EQ(removed->Id, Uuid("6-5"));  // still there for who shows it
}

TEST_F(PlayerModel, AContractTellsWhatChangesAndWhenItIsOver) {
    const std::string rest =
        R"(,"races":[{"raceDefinitionId":"race"}],"challenges":[{"challengeDefinitionId":"trial","target":1.0}])";
    Sync(CarJson("kei", R"(,"contractsInfo":{"contracts":[)" + ContractJson("1", rest) + "]}"));
    auto& contract = *Kei().ContractsInfo().Contracts().front();
    Note("contract", contract.OnChange);
    Note("expired", contract.OnContractReadyToExpire);
    Note("race", contract.Races().front()->OnChange);
    Note("challenge", contract.Challenges().front()->OnChange);
    const auto set = [&](const std::string& json) { contract.SetData(Read<ContractDto>(json)); };
    set(ContractJson("1", R"(,"challenges":[{"challengeDefinitionId":"trial","target":1.0000001}])"));
    // A target that differs only by 0.0000001 counts as the same, and races left out of the data
    // raise nothing.
    EXPECT_THAT(Events(), IsEmpty());
    set(ContractJson("1", rest + R"(,"state":"ReadyToCollect")"));
    // First comes the contract's own new state. After that the race and the challenge each tell of
    // their change, and the contract passes it on.
    EXPECT_THAT(Events(), ElementsAre("contract", "race", "contract", "challenge", "contract"));
    // The race data names no cost, so the general entry cost of one pass applies.
    EXPECT_EQ(contract.Races().front()->EntryCost().AmountOf(GameDatabase::First<CurrencyTypes>().RacePasses), 1);

    // The contract ends in one hour and the clock moves by two. Its end is noticed while pumping,
    // and told once although three pumps follow.
    QvrTime::SyncUtcNowWithTimeServer(DeviceUtcNow() + std::chrono::hours(2));
    App::Pump(3);
    EXPECT_THAT(Events(), ElementsAre("expired", "contract"));
    // The clock is shared by the whole process, so it is set back for the tests that follow.
    QvrTime::SyncUtcNowWithTimeServer(DeviceUtcNow());
}

TEST_F(PlayerModel, LevelsAndMilestonesCountUp) {
    Sync(CarJson("kei"));
    auto& level = Kei().LevelInfo();
    Note("up", level.OnLevelUp);
    Note("changed", level.OnChange);
    // The XP count runs on across levels: level index 1 spans 100 to 100 + 200 = 300. At 150 XP
    // another 150 are missing, and (150 - 100) / 200 is 25 percent.
    level.SetData({{}, 1, 150});
    EXPECT_THAT(Events(), ElementsAre("up", "changed"));
    EXPECT_EQ(level.LevelXpFrom(), 100);
    EXPECT_EQ(level.LevelXpTo(), 300);
    EXPECT_EQ(level.XpTillNextLevel(), 150);
    EXPECT_FLOAT_EQ(level.LevelProgressAsPercent().Value0To100(), 25);
    // This is the last level. Its 900 XP exceed the total of 600, so the progress is full, yet
    // there is no next level to be ready for.
    level.SetData({{}, 2, 900});
    EXPECT_TRUE(level.LevelProgressAsPercent().Is100PercentOrMore());
    EXPECT_FALSE(level.IsReadyToLevelUp());
    Events();

    const Ref jumps = GameDatabase::Lookup<MilestoneDefinition>("jumps");
    auto& milestone = data->GetMilestone(jumps);
    Note("changed", milestone.OnChange);
    Note("ready", milestone.OnReadyToLevelUp);
    Note("level", milestone.OnLeveledUp);
    // A progress of 12 passes both steps, 5 and 10. Ready is told once, at index 0; at index 1 the
    // milestone is still ready and does not repeat it. Index 2 lies past the last level.
    for (const auto& [index, progress] : {std::pair{0, 12}, {1, 12}, {2, 12}})
        milestone.SetData({jumps, index, progress});
    EXPECT_THAT(Events(), ElementsAre("changed", "ready", "changed", "level", "changed", "level"));
    EXPECT_TRUE(milestone.AllLevelsComplete());
    // With no level left the amount is 0, not a read beyond the list.
    EXPECT_EQ(milestone.CumulativeProgressForNextLevel(), 0);
}

TEST_F(PlayerModel, MissionsLastForADay) {
    Sync("", R"(,"dailyMissions":{"endAt":")" + In(std::chrono::hours(1)) +
                 R"(","missions":[{"missionDefinitionId":"drift","target":3}]})");
    auto& missions = data->DailyMissions();
    Note("over", missions.OnDailyMissionsReadyToRefresh);
    Note("refreshed", missions.OnDailyMissionsRefreshed);
    const auto id = [](const auto& mission) { return mission->MissionDefinition->GetId(); };
    Note("added", missions.OnMissionAdded, id);
    Note("removed", missions.OnMissionRemoved, id);
    Note("changed", missions.OnAnyMissionChanged, id);
    // The listeners hang on this one mission object, so the later updates have to change it in
    // place for them to be called.
    Note("completed", missions.Missions().front()->OnCompleted, id);
    Note("collected", missions.Missions().front()->OnCollected, id);
    // jump is both updated and removed. It is added first and then taken away, so updates come
    // before removals, and an unknown id among the removals is ignored.
    Update(
        R"({"missions":{"updated":[{"missionDefinitionId":"drift","target":3,"current":3},{"missionDefinitionId":"jump"}],
               "removed":["jump","unknown"]}})");
    Update(R"({"missions":{"updated":[{"missionDefinitionId":"drift","target":3,"current":3,"collected":true}]}})");
    // Reaching 3 of 3 gives the change before the completion, and collecting follows the same
    // order.
    EXPECT_THAT(Events(), ElementsAre("changed drift", "completed drift", "added jump", "removed jump", "changed drift",
                                      "collected drift"));
    QvrTime::SyncUtcNowWithTimeServer(DeviceUtcNow() + std::chrono::hours(2));
    App::Pump(3);
    // The next day replaces the list: the old mission goes, the new one comes, and the refresh is
    // told last, when the list is complete.
    Update(R"({"updatedDailyMissions":{"endAt":")" + In(std::chrono::hours(24)) +
           R"(","missions":[{"missionDefinitionId":"jump"}]}})");
    EXPECT_THAT(Events(), ElementsAre("over", "removed drift", "added jump", "refreshed"));
    QvrTime::SyncUtcNowWithTimeServer(DeviceUtcNow());
}

TEST_F(PlayerModel, RacePassesComeBack) {
    auto& wallet = data->Wallet();
    // Takes the age of the last refresh, which is negated to give a time in the past. The doubled
    // braces are plain braces to fmt.
    const auto set = [&](int passes, std::chrono::minutes ago) {
        wallet.SetData(Read<WalletDto>(fmt::format(
            R"({{"currencyBundle":{{"contents":[{{"currencyDefinitionId":"pass","amount":{}}}]}},"racePassLastRefreshedAt":"{}"}})",
            passes, In(-ago))));
    };
    set(3, std::chrono::minutes(29));
    // At 29 of 30 minutes nothing is due yet. This pump runs before the listeners are attached.
    App::Pump();
    Note("changed", wallet.OnChange);
    Note("due", wallet.OnRacePassesReadyToRefresh);
    set(3, std::chrono::minutes(31));
    // The refresh is due after 31 minutes, but setting the data does not tell so; that happens in
    // the pumps below, once.
    EXPECT_THAT(Events(), IsEmpty());
    App::Pump(3);
    EXPECT_THAT(Events(), ElementsAre("due", "changed"));
    set(10, std::chrono::minutes(31));
    // The passes are at their capacity of 10, so the time that has passed does not matter.
    EXPECT_FALSE(wallet.IsRacePassRefreshAvailable());
    // A cost of nothing can be paid from any wallet.
    EXPECT_TRUE(wallet.CanAfford({}));
}

TEST_F(PlayerModel, TheBlackMarketSellsWhatTheCarCanUse) {
    const auto offers = [&](const std::string& more) {
        Sync(CarJson("kei", more));
        std::vector<std::string> ids;
        for (const auto& item : Kei().PurchasableFromBlackmarket()) ids.push_back(item->GetId());
        return ids;
    };
    // CarJson has already written a levelInfo, so the text holds the key twice. The test relies on
    // the later one, with level index 1, taking effect.
    const std::string level = R"(,"levelInfo":{"progressionPathDefinitionId":"path","levelIndex":1})";
    // At level index 0 the tyres pack is held back until index 1, while money names no level and
    // is offered at once.
    EXPECT_THAT(offers(""), ElementsAre("money"));
    EXPECT_THAT(offers(level), ElementsAre("tyres", "money"));
    // The earned tyre takes its pack off the list and meets the prerequisite of pulse. The
    // purchased money pack is gone as well.
    EXPECT_THAT(offers(level + R"(,"earnedDefinitionIds":["tyre"],"purchasedItemPackDefinitionIds":["money"])"),
                ElementsAre("pulse"));
    // tyre is already earned and pulse belongs to the black market, which leaves the reward item
    // slick.
    EXPECT_THAT(Kei().GetUnlockAllRegularItemsOfferItems(),
                ElementsAre(Ref(GameDatabase::Lookup<CarEarnableDefinition>("slick"))));
}

TEST_F(PlayerModel, KeysOpenDistricts) {
    Sync(CarJson("kei"));
    const Ref hill = GameDatabase::Lookup<DistrictDefinition>("hill");
    Note("any", Kei().OnAnyDistrictAccessStateChange);
    auto& state = Kei().GetOrCreateDistrictAccessState(hill);
    Note("unlocked", state.OnUnlocked);
    // hill names two key contracts, and both keys are here while the district is still locked.
    state.SetData({hill, false, {"a", "b"}});
    EXPECT_TRUE(state.IsReadyToUnlock());
    state.SetData({hill, true, {"a", "b"}});
    // The same state again raises nothing, so three calls give just two changes of the car and one
    // unlocking.
    state.SetData({hill, true, {"a", "b"}});
    EXPECT_FALSE(state.IsReadyToUnlock());
    EXPECT_THAT(Events(), ElementsAre("any", "any", "unlocked"));
}

TEST_F(PlayerModel, NewItemsAreMarkedUntilLookedAt) {
    Sync(CarJson("kei"));
    auto& alerts = *Kei().CarNewAlerts;
    const Ref<EarnableDefinition> tyre = GameDatabase::Lookup<TireDefinition>("tyre"),
                                  slick = GameDatabase::Lookup<TireDefinition>("slick");
    Note("car", alerts.OnChange);
    Note("all", data->NewAlerts().OnChange);
    // tyre is listed twice, but must not count as two new items.
    const auto set = R"({"updatedNewAlerts":{"playedActivityDefinitionIds":["race"],
                         "carNewAlerts":[{"carDefinitionId":"kei","newEarnableDefinitionIds":["tyre","slick","tyre"]}]}})";
    Update(set);
    // The change of the car also reaches the listener for all alerts, which is why it is called
    // twice.
    EXPECT_THAT(Events(), ElementsAre("all", "car", "all"));
    alerts.SuppressNewAlertsForEarnables(std::vector{tyre});
    // Suppressing tyre leaves slick, which is a tyre too, so the question by type still finds one.
    EXPECT_EQ(alerts.NewAlertCount(), 1);
    EXPECT_TRUE(alerts.AnyNewEarnablesOfType<TireDefinition>());
    alerts.SetdDataRemoveNewAlerts({slick});
    EXPECT_FALSE(alerts.AnyNewEarnables());
    // An activity that was played is not new any more.
    EXPECT_FALSE(data->NewAlerts().IsNewActivity(GameDatabase::Lookup<RaceDefinition>("race")));
    EXPECT_THAT(Events(), ElementsAre("all", "car"));
}

TEST(Mailbox, ShowsAtOnceWhatIsDoneHere) {
    const auto mailbox = MakeOwned<Mailbox>();
    std::vector<std::string> events;
    mailbox->Changed.Add([&](const auto&) { events.push_back("box"); });
    mailbox->AnyMailAdded.Add([&](const auto& mail) { events.push_back("added " + mail->Subject()); });
    mailbox->AnyMailChanged.Add([&](const auto& mail) { events.push_back("changed " + mail->Subject()); });
    mailbox->AnyMailRemoved.Add([&](const auto& mail) { events.push_back("removed " + mail->Subject()); });
    const auto mail = [](const char* id, int day, bool read = false) {
        // The last value is the date, counted in days from NoDate, and decides the order of the
        // list.
        return MailDto{id, {id, "", {}}, read, true, NoDate + std::chrono::days(day)};
    };
    mailbox->SetMailList({mail("a", 1), mail("b", 3)});
    mailbox->AddOrUpdateMail(mail("c", 2));
    // A whole list closes with a single box event, just as a single mail does.
    EXPECT_THAT(std::exchange(events, {}), ElementsAre("added a", "added b", "box", "added c", "box"));
    // The pointer is copied, so the same mail can be followed while the list changes. The newest
    // mail comes first: b of day 3, ahead of c and a.
    const auto first = mailbox->RetrievedMails().front();
    EXPECT_EQ(first->Subject(), "b");
    first->MarkReadLocally();
    first->MarkRewardsCollectedLocally();
    EXPECT_TRUE(first->Read());
    EXPECT_FALSE(first->RewardsAwaitingCollection());
    // Collecting locally can be taken back, after which the rewards wait again.
    first->RestoreRewardsLocally();
    EXPECT_TRUE(first->RewardsAwaitingCollection());
    // c comes with the same data as before and raises nothing. a is missing from the new list and
    // is removed, and the box event follows at the end.
    mailbox->SetMailList({mail("b", 3, true), mail("c", 2)});
    EXPECT_THAT(events, ElementsAre("changed b", "changed b", "changed b", "changed b", "removed a", "box"));
    EXPECT_EQ(mailbox->RetrievedMails().back()->Subject(), "c");
}

TEST(NewsFeedState, NeverForgetsWhatWasSeen) {
    auto state = NewsFeedState::Create();
    // Kept for comparison: marking with the earlier NoDate must not move the last look back, not
    // even in the cloned state.
    const auto seen = state.LastLook;
    state.MarkFeedAsSeen(NoDate);  // the feed is empty in other languages
    EXPECT_EQ(JsonSerialisation::Clone(state).LastLook, seen);
}

TEST(MetagameObjectTicker, ForgetsWhatIsGoneAndGoesOnAfterFailures) {
    struct Clock final : Object, IMetaTickable {
        // Registers itself when it is made, so the order of creation below is the order of
        // ticking.
        explicit Clock(std::function<void()> tick) : tick(std::move(tick)) { MetagameObjectTicker::Register(*this); }
        void Tick() override { tick(); }
        std::function<void()> tick;
    };
    const LogLines log;
    int count = 0;
    auto gone = MakeOwned<Clock>([&] { ++count; });
    // Declared ahead of broken so that its callback can refer to it, but filled only afterwards,
    // so that it stands behind broken in the ticking order.
    Owned<Clock> ended;
    const auto broken = MakeOwned<Clock>([&] {
        // Destroys an object whose turn is still to come in the same round, and then fails.
        ended.reset();
        throw std::runtime_error("broken");
    });
    ended = MakeOwned<Clock>([&] { ended.reset(), ++count; });
    const auto last = MakeOwned<Clock>([&] { ++count; });
    gone.reset();
    MetagameObjectTicker::TickAll();
    // Only last has counted: gone was destroyed before the round and ended during it, and the
    // exception did not stop the round.
    EXPECT_EQ(count, 1);
    // The message names the type of the object that failed.
    EXPECT_THAT(log.lines, testing::Contains(testing::AllOf(testing::HasSubstr("Exception while ticking "),
                                                            testing::HasSubstr("Clock."))));
}

TEST(QvrAdvertising, HasNothingToShow) {
    QvrAdvertising::InitAndLoad({}).Result();
    // The raw pointer is kept to show below that a second initialisation leaves the same unit in
    // place, so a pointer to it stays valid.
    const auto* unit = QvrAdvertising::SkipRacePassTimer.get();
    EXPECT_FALSE(unit->IsAvailable());
    // Showing an advert still comes to a result, an error, so a caller that waits for it is not
    // left hanging.
    EXPECT_EQ(QvrAdvertising::SkipRacePassTimer->ShowAd("account", "view", {}).Result(), QvrAdWatchResolution::Error);
    QvrAdvertising::InitAndLoad({}).Result();  // another run
    EXPECT_EQ(QvrAdvertising::SkipRacePassTimer.get(), unit);
}

}  // namespace
