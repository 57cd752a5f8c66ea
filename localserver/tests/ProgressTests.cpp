// What players do with their cars and money, as the server decides it.
#include "localserver/progress/NewPlayer.h"
#include "localserver/tests/ServerFixture.h"
#include "localserver/tests/ServerPlayer.h"

using namespace std::chrono_literals;

namespace {

class ProgressAtServer : public ServerFixture {
protected:
    ProgressAtServer() { Start(); }
    ServerPlayer Newcomer(const std::string& name = "Mio") {
        ServerPlayer player(Register(name));
        player.WhileDriving = [this] { Pass(20s); };
        return player;
    }
    ServerPlayer Driver(const std::string& name = "Mio") {
        auto player = Newcomer(name);
        player.Ask(Operations::PurchaseCar(nibbet, {1}));
        return player;
    }

    const Ref<CarDefinition> nibbet = Find<CarDefinition>("nibbet"), yorune = Find<CarDefinition>("yorune");
    const Ref<CarEarnableDefinition> intake = Find<CarEarnableDefinition>("tier_street_intake");
    const Ref<CurrencyDefinition> cash = Find<CurrencyDefinition>("cur_cash");
};

TEST_F(ProgressAtServer, TheFirstHour) {
    auto mio = Newcomer();
    EXPECT_EQ(mio.FailureOf(Operations::PurchaseCar(yorune, {})), "requirements_not_met");
    EXPECT_EQ(mio.FailureOf(Operations::PurchaseCar(Find<CarDefinition>("rasuno"), {})), "insufficient_funds");
    EXPECT_EQ(mio.FailureOf(Operations::PurchaseCurrency(Find<SingleCurrencyRegularPurchase>("store_credit_s"))),
              "requirements_not_met");  // or nothing would be left for the first car
    mio.Ask(Operations::PurchaseCar(nibbet, {1}));
    EXPECT_EQ(mio.FailureOf(Operations::PurchaseCar(nibbet, {})), "already_owned");
    EXPECT_EQ(mio.Has("cur_cash"), 5000);
    EXPECT_EQ(mio.Car().Build().BasePaint.Color, nibbet->StockColorOptions[1].Color);
    EXPECT_TRUE(mio.Car().IsDistrictUnlocked(Find<DistrictDefinition>("brinehook")));
    EXPECT_FALSE(mio.Car().IsDistrictUnlocked(Find<DistrictDefinition>("vesperfell")));

    mio.Ask(Operations::StartRegularContract(nibbet, intake));
    mio.Ask(Operations::StartCurrencyContract(nibbet, cash));
    EXPECT_EQ(mio.Has("cur_token"), 30 - 6 - 5);
    const auto parts = mio.Contracts()[0], money = mio.Contracts()[1];
    EXPECT_EQ(parts->Races()[0]->RaceDefinition->GetId(), "race_tidewall_dash");
    EXPECT_EQ(parts->Challenges()[0]->ChallengeDefinition->GetId(), "chal_cannery_zone");
    EXPECT_NE(parts->Color, money->Color);
    EXPECT_NE(money->Races()[0]->RaceDefinition, parts->Races()[0]->RaceDefinition);
    EXPECT_EQ(mio.FailureOf(Operations::StartRegularContract(nibbet, intake)), "already_owned");

    mio.Drive(*parts);
    EXPECT_EQ(mio.Has("cur_pass"), 9);
    EXPECT_EQ(parts->State(), ContractState::ReadyToCollect);
    mio.CollectAndClear(*parts);
    EXPECT_EQ(mio.Contracts().size(), 1u);
    EXPECT_TRUE(mio.Car().HasEarned(intake));
    EXPECT_EQ(mio.Car().LevelInfo().CumulativeXp(), 250);

    // Fitting it costs its price once, however often the game asks.
    auto build = mio.Car().Build();
    build.InstalledUpgradeDefinitions.assign(1000, Find<UpgradeDefinition>("tier_street_intake"));
    const int before = mio.Has("cur_cash");
    mio.Ask(Operations::UpdateCarBuild(nibbet, {build}));
    mio.Ask(Operations::UpdateCarBuild(nibbet, {build}));
    EXPECT_EQ(mio.Has("cur_cash"), before - 500);
    EXPECT_EQ(mio.Car().Build().InstalledUpgradeDefinitions.size(), 1u);

    // All of it is the same in the next session, after the server was away.
    const auto there = JsonSerialisation::Serialise(mio.Ask(Operations::GetGameData()).GameData);
    const auto token = mio.transport->AuthToken();
    Start();
    auto again = Visit();
    again.transport->SetPlayerAuthorization(token);
    EXPECT_EQ(JsonSerialisation::Serialise(again.Ask(Operations::GetGameData()).GameData), there);
}

TEST_F(ProgressAtServer, BuildsHoldOnlyWhatTheCarHas) {
    auto mio = Driver();
    const auto stock = mio.Car().Build();
    const auto tryBuild = [&](auto change) {
        auto build = stock;
        change(build);
        return mio.FailureOf(Operations::UpdateCarBuild(nibbet, {build}));
    };
    EXPECT_EQ(tryBuild([](CarBuild& build) {
                  build.InstalledUpgradeDefinitions = {Find<UpgradeDefinition>("tier_street_engine")};
              }),
              "requirements_not_met");
    EXPECT_EQ(
        tryBuild([](CarBuild& build) { build.InstalledModDefinitions = {Find<ModDefinition>("nibbet_kit_wide")}; }),
        "requirements_not_met");
    EXPECT_EQ(tryBuild([](CarBuild& build) { build.Wheels = {}; }), "requirements_not_met");
    EXPECT_EQ(tryBuild([](CarBuild& build) {
                  build.DecalLayers.assign(10, {Uuid::Random(), Find<DecalDefinition>("dc_disc")});
                  for (auto& layer : build.DecalLayers) layer.Scale = Vec3(100);
              }),
              "livery_too_complex");
    EXPECT_NE(tryBuild([this](CarBuild& build) { build.CarDefinition = yorune; }), "");
    EXPECT_EQ(mio.Has("cur_cash"), 5000);
}

TEST_F(ProgressAtServer, ContractsEndInTime) {
    auto mio = Driver();
    mio.Ask(Operations::StartCurrencyContract(nibbet, cash));
    const auto contract = mio.Contracts()[0];
    const auto race = contract->Races()[0]->RaceDefinition;
    mio.Ask(Operations::PurchaseContractRaceEntryCode(nibbet, contract->Id, race));

    // A result that was under way when the time ended counts, and then its time is over.
    Pass(15 * 24h);
    mio.Ask(
        Operations::ReportContractRaceResult(nibbet, contract->Id, race, {contract->Races()[0]->EntryCode(), true}));
    EXPECT_TRUE(contract->Races()[0]->Completed());
    EXPECT_EQ(contract->State(), ContractState::Failed);
    EXPECT_EQ(contract->FailureReason(), ContractFailureReason::Expired);
    EXPECT_EQ(mio.FailureOf(Operations::PurchaseContractRaceEntryCode(nibbet, contract->Id, race)), "contract_expired");
    EXPECT_EQ(mio.FailureOf(Operations::CollectContract(nibbet, contract->Id)), "requirements_not_met");
    mio.Ask(Operations::ClearContract(nibbet, contract->Id));
    mio.Ask(Operations::ClearContract(nibbet, contract->Id));
    EXPECT_TRUE(mio.Contracts().empty());
    EXPECT_NE(mio.FailureOf(Operations::ClearContract(nibbet, Uuid::Random())), "");

    // One that nobody drives for ends when the game asks.
    mio.Ask(Operations::StartCurrencyContract(nibbet, cash));
    const auto other = mio.Contracts()[0];
    mio.Ask(Operations::RefreshContract(nibbet, other->Id));
    EXPECT_EQ(other->State(), ContractState::Active);
    Pass(15 * 24h);
    mio.Ask(Operations::RefreshContract(nibbet, other->Id));
    EXPECT_EQ(other->State(), ContractState::Failed);
}

// Two games of one player may be in the same race.
TEST_F(ProgressAtServer, AWonRaceStaysWon) {
    auto mio = Driver();
    mio.Ask(Operations::StartCurrencyContract(nibbet, cash));
    const auto contract = mio.Contracts()[0];
    const auto& race = *contract->Races()[0];
    std::vector<std::string> codes;
    for (int i = 0; i < 2; ++i) {
        mio.Ask(Operations::PurchaseContractRaceEntryCode(nibbet, contract->Id, race.RaceDefinition));
        codes.push_back(race.EntryCode());
        Pass(20s);
    }
    for (const bool won : {true, false})
        mio.Ask(
            Operations::ReportContractRaceResult(nibbet, contract->Id, race.RaceDefinition, {codes[won ? 0 : 1], won}));
    EXPECT_TRUE(race.Completed());
    EXPECT_EQ(race.Attempts(), 2);
}

TEST_F(ProgressAtServer, WinsTakeTheirTime) {
    auto definitions = GameDatabaseReader::DocumentsIn("content/definitions");
    definitions.push_back(DefinitionDocument::Read(
        "times", R"({ "DriveTime": { "time_dash": { "Activity": "race_tidewall_dash", "Seconds": 30 } } })", now));
    options.packFolder = Folder() + "/pack-with-times";
    WritePack(options.packFolder, {}, definitions);
    Start();
    auto mio = Driver();
    mio.Ask(Operations::StartCurrencyContract(nibbet, cash));
    const auto contract = mio.Contracts()[0];
    const auto& dash = *contract->Races()[0];
    const auto& challenge = *contract->Challenges()[0];
    const auto enter = [&] {
        mio.Ask(Operations::PurchaseContractRaceEntryCode(nibbet, contract->Id, dash.RaceDefinition));
        return dash.EntryCode();
    };
    const auto report = [&](const std::string& code, bool won) {
        return Operations::ReportContractRaceResult(nibbet, contract->Id, dash.RaceDefinition, {code, won, !won});
    };
    const auto win =
        Operations::ReportContractChallengeResult(nibbet, contract->Id, challenge.ChallengeDefinition, {true});
    EXPECT_EQ(mio.FailureOf(win), "too_soon");
    const auto first = enter();
    Pass(20s);
    EXPECT_EQ(mio.FailureOf(report(first, true)), "too_soon");
    mio.Ask(report(enter(), false));  // who gives up may say so at once
    EXPECT_FALSE(dash.Completed());

    // Nobody drives two things at a time, whatever was begun. What the server has missed comes all at once.
    Pass(11s);
    mio.Ask(report(first, true));
    const auto second = enter();
    EXPECT_EQ(mio.FailureOf(report(second, true)), "too_soon");
    Pass(1h);
    mio.Ask(report(second, true));
    mio.Ask(win);
    EXPECT_EQ(contract->State(), ContractState::ReadyToCollect);
}

TEST_F(ProgressAtServer, PassesComeBackWithTime) {
    auto mio = Driver();
    mio.Ask(Operations::RefreshRacePasses());
    EXPECT_EQ(mio.Has("cur_pass"), 10);
    const auto watched = [&] {
        return Operations::EndSkipRacePassTimerAd({mio.Ask(Operations::StartSkipRacePassTimerAd()).WatchKey});
    };
    const auto first = watched();
    EXPECT_EQ(mio.FailureOf(first), "too_soon");  // nobody has seen it to its end
    Pass(15s);
    for (int i = 0; i < 2; ++i) mio.Ask(first);
    EXPECT_EQ(mio.Has("cur_pass"), 11);
    Pass(7min);
    mio.Ask(Operations::RefreshRacePasses());
    EXPECT_EQ(mio.Has("cur_pass"), 13);
    EXPECT_EQ(now.load() - mio.data->Wallet().RacePassLastRefreshedAt(), 1min);
    Pass(24h);
    mio.Ask(Operations::RefreshRacePasses());
    EXPECT_EQ(mio.Has("cur_pass"), 15);

    // More than that can be bought. Time counts from the first one that is missing again.
    mio.Ask(Operations::PurchaseCurrency(Find<SingleCurrencyRegularPurchase>("store_pass_s")));
    EXPECT_EQ(mio.Has("cur_pass"), 20);
    const auto second = watched();
    Pass(15s);
    mio.Ask(second);
    EXPECT_EQ(mio.Has("cur_pass"), 20);  // none is missing
    EXPECT_EQ(mio.FailureOf(Operations::EndSkipRacePassTimerAd({"made up"})), "invalid_code");
}

TEST_F(ProgressAtServer, MissionsAndMilestonesPayOnce) {
    auto mio = Driver();
    const auto jumps = Find<MilestoneDefinition>("ms_jumps");
    mio.Ask(Operations::ReportTrackablesProgress({{{Find<TrackableDefinition>("trk_jump_performed"), 5}}}));
    EXPECT_TRUE(mio.data->GetMilestone(jumps).IsReadyToLevelUp());
    const int before = mio.Has("cur_cash");
    mio.Ask(Operations::CollectMilestone(jumps));
    mio.Ask(Operations::CollectMilestone(jumps));
    EXPECT_EQ(mio.Has("cur_cash"), before + 500);
    EXPECT_NE(mio.FailureOf(Operations::ReportTrackablesProgress({{{Find<TrackableDefinition>("trk_race_won"), 5}}})),
              "");

    const auto jump = [&](int times) {
        return mio.FailureOf(
            Operations::ReportTrackablesProgress({{{Find<TrackableDefinition>("trk_jump_performed"), times}}}));
    };
    EXPECT_NE(jump(900), "");
    Pass(1h);
    EXPECT_EQ(jump(900), "");

    const auto contracts = Find<MissionDefinition>("mis_contracts");
    EXPECT_EQ(mio.FailureOf(Operations::CollectMission(contracts)), "requirements_not_met");
    for (int i = 0; i < 2; ++i) {
        mio.Ask(Operations::StartCurrencyContract(nibbet, cash));
        const auto contract = mio.Contracts()[0];
        mio.Drive(*contract);
        mio.CollectAndClear(*contract);
    }
    const int rich = mio.Has("cur_cash");
    mio.Ask(Operations::CollectMission(contracts));
    mio.Ask(Operations::CollectMission(contracts));
    EXPECT_EQ(mio.Has("cur_cash"), rich + 2000);

    const auto today = mio.data->DailyMissions().EndAt();
    Pass(24h);
    mio.Ask(Operations::RefreshDailyMissions());
    EXPECT_GT(mio.data->DailyMissions().EndAt(), today);
    EXPECT_FALSE(mio.data->DailyMissions().GetMission(contracts)->Completed());
}

TEST_F(ProgressAtServer, MissionsAskOnlyForWhatContractsHold) {
    GameDataDto data;
    const auto comes = [&](const char* id) {
        for (int day = 0; day < 200; ++day)
            for (const auto& mission : DrawDailyMissions(data, now).Missions)
                if (mission.MissionDefinition->GetId() == id) return true;
        return false;
    };
    EXPECT_TRUE(comes("mis_jump"));
    for (const char* id : {"mis_sprinttrial", "mis_sprint", "mis_driftattack"}) EXPECT_FALSE(comes(id)) << id;
    auto& contract = data.Cars.emplace_back().ContractsInfo.Contracts.emplace_back();
    contract.Challenges = {{Find<ChallengeDefinition>("chal_quay_sprint")},
                           {Find<ChallengeDefinition>("chal_cannery_zone")}};
    EXPECT_TRUE(comes("mis_sprinttrial"));
    EXPECT_FALSE(comes("mis_driftzone")) << "it wants two";
    contract.Challenges.push_back({Find<ChallengeDefinition>("chal_breakwater_zone")});
    EXPECT_TRUE(comes("mis_driftzone"));
    contract.Races = {{Find<RaceDefinition>("race_tidewall_dash")}, {Find<RaceDefinition>("race_market_run")}};
    EXPECT_TRUE(comes("mis_sprint"));
    EXPECT_FALSE(comes("mis_driftattack"));
    contract.Challenges[0].Completed = true;
    EXPECT_FALSE(comes("mis_sprinttrial"));
}

// Games ask by their own clock, which may be a little ahead.
TEST_F(ProgressAtServer, WhatIsDueInAMomentIsDue) {
    now = std::chrono::floor<std::chrono::days>(DateTime(now)) + 22h;
    auto mio = Driver();
    for (int i = 0; i < 2; ++i) {
        mio.Ask(Operations::StartCurrencyContract(nibbet, cash));
        mio.Drive(*mio.Contracts()[0]);
        mio.CollectAndClear(*mio.Contracts()[0]);
    }
    const int passes = mio.Has("cur_pass"), money = mio.Has("cur_cash");
    Pass(3min - 500ms);
    mio.Ask(Operations::RefreshRacePasses());
    EXPECT_EQ(mio.Has("cur_pass"), passes + 1);

    // The day ends with a mission that nobody has collected.
    const auto today = mio.data->DailyMissions().EndAt();
    now = today - 500ms;
    mio.Ask(Operations::RefreshDailyMissions());
    EXPECT_EQ(mio.data->DailyMissions().EndAt(), today + 24h);
    const int paid = mio.Has("cur_cash");
    EXPECT_GE(paid, money + 2000);  // others come by chance, and may be done, too
    mio.Ask(Operations::RefreshDailyMissions());
    EXPECT_EQ(mio.Has("cur_cash"), paid);

    mio.Ask(Operations::StartCurrencyContract(nibbet, cash));
    now = mio.Contracts()[0]->ExpiresAt - 500ms;
    mio.Ask(Operations::RefreshContract(nibbet, mio.Contracts()[0]->Id));
    EXPECT_EQ(mio.Contracts()[0]->State(), ContractState::Failed);
}

TEST_F(ProgressAtServer, AClockThatWasOnceAheadCostsNothing) {
    const auto today = now.load();
    Pass(1000 * 24h);
    auto mio = Driver();
    now = today;
    const auto data = mio.Ask(Operations::StartNewSession()).GameData;
    EXPECT_LE(data.Wallet.RacePassLastRefreshedAt, today);
    EXPECT_LE(data.DailyMissions.EndAt, today);
    for (const auto& mail : mio.Ask(Operations::GetAllMail()).Mails) EXPECT_LE(mail.CreatedAt, today);
    mio.Ask(Operations::RefreshDailyMissions());
    EXPECT_LE(mio.data->DailyMissions().EndAt(), today + 24h);
}

TEST_F(ProgressAtServer, ChallengesCanBeBoughtOff) {
    auto mio = Driver();
    mio.Ask(Operations::StartCurrencyContract(nibbet, cash));
    const auto contract = mio.Contracts()[0];
    const auto& challenge = *contract->Challenges()[0];
    EXPECT_GT(challenge.Target(), 0);
    const auto skip = Operations::SkipContractChallenge(nibbet, contract->Id, challenge.ChallengeDefinition);
    EXPECT_EQ(mio.FailureOf(skip), "requirements_not_met");
    for (int i = 0; i < 3; ++i)
        mio.Ask(
            Operations::ReportContractChallengeResult(nibbet, contract->Id, challenge.ChallengeDefinition, {false}));
    EXPECT_EQ(challenge.Attempts(), 3);
    mio.Ask(skip);
    mio.Ask(skip);
    EXPECT_TRUE(challenge.Completed());
    EXPECT_EQ(mio.Has("cur_credit"), 35);
}

TEST_F(ProgressAtServer, TheBlackMarketSellsOnce) {
    auto mio = Driver();
    const auto hello = Find<CarItemPackPurchaseDefinition>("pack_hello");
    mio.Ask(Operations::PurchaseCarItemPack(nibbet, hello));
    EXPECT_EQ(mio.Has("cur_cash"), 6000);
    EXPECT_EQ(mio.FailureOf(Operations::PurchaseCarItemPack(nibbet, hello)), "already_owned");
    EXPECT_EQ(mio.FailureOf(Operations::PurchaseCarItemPack(nibbet, Find<CarItemPackPurchaseDefinition>("pack_rims"))),
              "requirements_not_met");
    const auto kit = Find<CarEarnableDefinition>("nibbet_kit_wide");
    EXPECT_EQ(mio.FailureOf(Operations::PurchaseFromBlackmarket(nibbet, kit, {true})), "insufficient_funds");
    EXPECT_EQ(mio.FailureOf(Operations::UnlockAllRegularItems(nibbet)), "insufficient_funds");
    // Enough credits for a neon style, which is on the car at once.
    const auto chase = Find<CarEarnableDefinition>("pulse_chase");
    EXPECT_EQ(mio.FailureOf(Operations::PurchaseFromBlackmarket(nibbet, chase, {true})), "requirements_not_met");
}

TEST_F(ProgressAtServer, DevelopersGetWhatTheyWantToSee) {
    options.allowsDeveloperCalls = true;
    Start();
    auto mio = Driver();
    mio.Ask(Operations::DebugLevelUpCar(nibbet, {5}));
    EXPECT_EQ(mio.Car().LevelInfo().LevelIndex(), 5);
    mio.Ask(Operations::DebugGiveAllCarItems(nibbet));
    EXPECT_FALSE(mio.Car().AnyRegularItemsToUnlock());
    mio.Ask(Operations::DebugGiveAllCars());
    EXPECT_EQ(mio.data->Cars().size(), 6u);

    const auto district = Find<DistrictDefinition>("brinehook");
    mio.Ask(Operations::DebugStartUberContract(district));
    const auto contract = mio.Contracts()[0];
    EXPECT_EQ(contract->Races().size(), district->RaceDefinitions.size());
    EXPECT_EQ(contract->Challenges().size(), district->ChallengeDefinitions.size());
    mio.Ask(Operations::DebugCompleteContract(nibbet, contract->Id));
    mio.CollectAndClear(*contract);
    EXPECT_TRUE(mio.Contracts().empty());

    auto build = mio.Car().Build();
    build.InstalledUpgradeDefinitions = {Find<UpgradeDefinition>("tier_crown_engine")};  // no regular way leads there
    mio.Ask(Operations::DebugUpdateCarBuild(nibbet, {build}));
    EXPECT_EQ(mio.Car().Build().InstalledUpgradeDefinitions.size(), 1u);
}

}  // namespace
