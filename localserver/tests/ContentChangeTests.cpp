// Players come back to other content than they left: what is gone from it harms nobody, and is theirs again when it
// returns.
#include "gamedata/tests/OtherContent.h"
#include "localserver/storage/KeptPack.h"
#include "localserver/tests/ServerFixture.h"
#include "localserver/tests/ServerPlayer.h"

namespace {

class ChangingContent : public ServerFixture {
protected:
    void PlayBy(const std::string& packFolder) {
        options.packFolder = packFolder;
        options.allowsDeveloperCalls = true;
        Start();
    }
    ServerPlayer ComeBack(const ServerPlayer& player) {
        auto game = Visit();
        game.transport->SetPlayerAuthorization(player.transport->AuthToken());
        return ServerPlayer(std::move(game));
    }
    const Ref<CarDefinition> nibbet = Find<CarDefinition>("nibbet"), yorune = Find<CarDefinition>("yorune");
    const Ref<ModDefinition> hood = Find<ModDefinition>("nibbet_hood_vent");
    const Ref<SuspensionDefinition> low = Find<SuspensionDefinition>("susp_low");
    const Ref<TrackableDefinition> jump = Find<TrackableDefinition>("trk_jump_performed");
};

TEST_F(ChangingContent, PlayersKeepWhatItLacksForAWhile) {
    const auto now = options.packFolder, meanwhile = Folder() + "/other";
    WritePack(meanwhile, {},
              OtherContent({"yorune", "nibbet_hood_vent", "tier_street_intake", "susp_low", "ms_jumps", "mis_contracts",
                            "step_metagame", "brinehook"}));
    PlayBy(now);
    ServerPlayer mio(Register("Mio"));
    mio.Ask(Operations::PurchaseCar(nibbet, {}));
    mio.Ask(Operations::DebugGiveAllCarItems(nibbet));
    mio.Ask(Operations::DebugGiveAllCars());
    mio.Ask(Operations::DebugGiveAllCarItems(yorune));
    auto build = mio.Car().Build();
    build.InstalledModDefinitions.push_back(hood);
    build.Stance.SuspensionDefinition = low;
    mio.Ask(Operations::DebugUpdateCarBuild(nibbet, {build}));
    mio.Ask(Operations::SetCarAsActive(yorune));
    mio.Ask(Operations::ReportTrackablesProgress({{{jump, 3}}}));
    mio.Ask(Operations::CompleteTutorialStep(Find<TutorialStepDefinition>("step_metagame")));
    const auto items = mio.data->GetCar(nibbet).EarnedDefinitions().size();

    PlayBy(meanwhile);
    auto later = ComeBack(mio);
    EXPECT_NE(later.Model(), yorune);
    EXPECT_TRUE(later.Car().Build().Stance.SuspensionDefinition);
    later.Ask(Operations::ReportTrackablesProgress({{{jump, 1}}}));
    later.Ask(Operations::DebugLevelUpCar(nibbet, {1}));
    later.Ask(Operations::CompleteTutorialStep(Find<TutorialStepDefinition>("step_cruise")));
    later.Ask(Operations::SetCarAsActive(nibbet));
    later.Ask(Operations::DebugGiveCurrency({}));

    PlayBy(now);
    auto again = ComeBack(mio);
    EXPECT_EQ(again.Model(), nibbet);
    EXPECT_EQ(again.Car().EarnedDefinitions().size(), items);
    EXPECT_THAT(again.Car().Build().InstalledModDefinitions, testing::Contains(hood));
    EXPECT_EQ(again.Car().Build().Stance.SuspensionDefinition, low);
    EXPECT_TRUE(again.Car().IsDistrictUnlocked(Find<DistrictDefinition>("brinehook")));
    EXPECT_FALSE(again.data->GetCar(yorune).EarnedDefinitions().empty());
    EXPECT_EQ(again.data->GetMilestone(Find<MilestoneDefinition>("ms_jumps")).CumulativeProgress(), 3);
    EXPECT_TRUE(again.data->DailyMissions().GetMission(Find<MissionDefinition>("mis_contracts")));
    for (const char* step : {"step_metagame", "step_cruise"})
        EXPECT_FALSE(again.data->Tutorial().NeedsToCompleteStep(Find<TutorialStepDefinition>(step))) << step;
}

// Whoever had earned more keys than a district now has gets in, too.
TEST_F(ChangingContent, ADistrictOpensWithFewerKeys) {
    const auto now = options.packFolder, later = Folder() + "/fewer";
    auto definitions = OtherContent({});
    for (auto& document : definitions)
        if (auto* districts = document.Json.as_object().if_contains("DistrictDefinition"))
            districts->at("vesperfell").at("KeyContracts").as_array().pop_back();
    WritePack(later, {}, definitions);
    PlayBy(now);
    ServerPlayer mio(Register("Mio"));
    mio.Ask(Operations::PurchaseCar(nibbet, {}));
    mio.Ask(Operations::DebugLevelUpCar(nibbet, {5}));
    const auto vesperfell = Find<DistrictDefinition>("vesperfell");
    const auto unlock = Operations::UnlockDistrict(nibbet, vesperfell);
    for (const char* key : {"vesperfell_Key1", "vesperfell_Key2"}) {
        EXPECT_EQ(mio.FailureOf(unlock), "requirements_not_met");
        mio.Ask(Operations::StartDistrictKeyContract(nibbet, vesperfell, key));
        mio.Ask(Operations::DebugCompleteContract(nibbet, mio.Contracts()[0]->Id));
        mio.CollectAndClear(*mio.Contracts()[0]);
    }

    const auto keysOf = [&](const ServerPlayer& player) {
        return player.Car().GetOrCreateDistrictAccessState(vesperfell).EarnedKeyIds();
    };
    PlayBy(later);
    auto back = ComeBack(mio);
    EXPECT_THAT(keysOf(back), testing::ElementsAre("vesperfell_Key1"));
    back.Ask(unlock);
    PlayBy(now);
    EXPECT_THAT(keysOf(ComeBack(mio)), testing::ElementsAre("vesperfell_Key1", "vesperfell_Key2"));
}

TEST_F(ChangingContent, WhatIsCookedMeanwhileWaitsForTheNextStart) {
    const auto cooked = Folder() + "/cooked", data = Folder() + "/kept";
    WritePack(cooked);
    const KeptPack first(cooked, data);
    std::filesystem::remove(cooked + "/definitions.bundle");
    WritePack(cooked, {}, OtherContent({"yorune"}));
    EXPECT_TRUE(Pack::Open(first.Folder())->Read(GameDatabase::ContentKey));
    const KeptPack next(cooked, data);
    EXPECT_NE(next.Folder(), first.Folder());
    next.ForgetOthers();
    EXPECT_FALSE(std::filesystem::exists(first.Folder()));
}

TEST_F(ChangingContent, APackWithGapsIsRefusedByName) {
    const auto refusalOf = [&](std::string_view from, std::string_view to) {
        auto definitions = OtherContent({});
        for (auto& document : definitions) {
            auto text = WriteJsonValue(document.Json);
            for (auto at = text.find(from); at != text.npos; at = text.find(from, at + to.size()))
                text.replace(at, from.size(), to);
            document.Json = ParseJson(text);
        }
        WritePack(Folder() + "/gaps", {}, definitions);
        options.packFolder = Folder() + "/gaps";
        try {
            Start();
            return std::string("none");
        } catch (const std::exception& error) {
            return std::string(error.what());
        }
    };
    EXPECT_THAT(refusalOf(R"("Jumps":"ms_jumps")", R"("Jumps":"")"), testing::HasSubstr("Jumps names nothing"));
    EXPECT_THAT(refusalOf(R"("Jumps":"ms_jumps")", R"("Jumps":"ms_hops")"), testing::HasSubstr("\"ms_hops\""));
}

}  // namespace
