// The contracts flow as players go through it.
#include "contracts/ContractBlueprintDisplays.h"
#include "contracts/ContractsProcess.h"
#include "contracts/tests/ContractsFixture.h"
#include "model/wire/CarDto.h"
#include "store/TransactionPreApprovalHandler.h"

using namespace std::chrono_literals;

namespace {

// Open starts the flow and returns its task at once. A test then acts as the player while the flow
// runs, and waits for the task at the end, which also shows that the flow really closes.
class ContractsFlow : public ContractsFixture {
protected:
    Task<> Open(ContractProcessMode mode, CancelToken ct = {}) {
        return ContractsProcess::Run(client, std::move(mode), std::move(ct));
    }
    // For modes that need no arguments. Those that do are made by the test and go to the overload
    // above.
    template<class Mode>
    Task<> Open(CancelToken ct = {}) {
        return Open(std::make_shared<Mode>(), std::move(ct));
    }
    void OpenPartsList() {
        Choose("Parts contract");
        Until([] { return FindText("Available now") != nullptr; });
        // The text is there before the list has come to rest, and tests go on to tap at a place
        // that they read off the screen.
        App::Pump(40);
    }
    // The entry is paid while the contract still runs, then fifteen days pass, and only then is
    // the race reported. The report is for a race that was won, yet the contract has failed, as
    // its time is over.
    void SignLost(const char* item) {
        const auto contract = Sign(item);
        Wait(client->PurchaseEntryCode(contract->Races()[0].get()));
        real->Pass(15 * 24h);
        Wait(client->ReportContractRaceResult(contract->Races()[0].get(), true));
        // This leaves only the helper when it fails: the test that called it runs on.
        ASSERT_EQ(contract->State(), ContractState::Failed);
    }
};

TEST_F(ContractsFlow, FromTheFirstSignatureToThePart) {
    const auto signing = Open<ActivateContractMode>();
    Save("select_type");
    OpenPartsList();
    Save("regular_list");
    // The place is read once, before the first tap, since the label may be gone by the second.
    const auto start = MiddleOf(FindText("START")->Owner());
    Tap(start), Tap(start);
    Wait(signing);
    ASSERT_EQ(Contracts().size(), 1u);
    // A player who has signed nothing has 30 tokens. One signature for 6 leaves 24, where two
    // would have left 18.
    EXPECT_EQ(Tokens(), 24);
    const auto contract = Contracts()[0];
    EXPECT_EQ(TakeSeen(), "started " + contract->SourceId + " ");
    // Kept now, because the contract is gone from the list once it is collected.
    const auto part = std::dynamic_pointer_cast<CarItemReward>(contract->Rewards[0])->ItemDefinition;

    Drive(contract);
    const auto collecting = Open<RegularMode>();
    EXPECT_TRUE(Open<RegularMode>().IsDone());  // one at a time
    Save("active_ready");
    Choose("COLLECT");
    GoBack();  // not now
    EXPECT_TRUE(FindText("Vented Bonnet"));
    Until([&] { return Contracts().empty(); });
    EXPECT_TRUE(OwnCar().HasEarned(part));
    Choose("Tap to continue");
    Until([] { return FindText("Parts contract") != nullptr; });  // there is nothing left to come back to
    GoBack();
    Wait(collecting);
}

TEST_F(ContractsFlow, ARefusalIsToldAndTheListStays) {
    const auto flow = Open<ActivateContractMode>();
    OpenPartsList();
    // The open list does not know of this signature and still offers the same part, so START is
    // refused by the server.
    Sign("nibbet_hood_vent");  // on another device
    Choose("START");
    Choose("OK");
    App::Pump(60);
    EXPECT_EQ(Contracts().size(), 1u);
    // The 6 tokens went to the signature from the other device. The refused one cost nothing.
    EXPECT_EQ(Tokens(), 24);
    // Without a server the next request gets no answer at all, which must end in another message
    // than a refusal but leave the list standing just the same.
    real->server.reset();
    Scenes::FindAll<RegularContractBlueprintDisplay>().at(1)->OnActivateClicked();
    Until([] { return FindText("The game cannot reach its server. Check your connection and try again.") != nullptr; });
    Choose("OK");
    EXPECT_EQ(Tokens(), 24);
    GoBack();
    GoBack();
    Wait(flow);
}

TEST_F(ContractsFlow, WhoLeavesWhileItPaysOutHasIt) {
    const auto contract = Sign("nibbet_hood_vent");
    Drive(contract);
    CancelSource leaving;
    const auto flow = Open<RegularMode>(leaving.get_token());
    Choose("COLLECT");
    // The player must leave while the request is under way: the test is about an answer that comes
    // when nobody waits for it any more.
    Until([&] { return client->AnyRequestsInFlight(); });
    leaving.request_stop();
    EXPECT_THROW(Wait(flow), Cancelled);
    Until([&] { return Contracts().empty(); });
    // Time for a late message to come up. Its OK button would give it away.
    App::Pump(200);
    EXPECT_EQ(FindText("OK"), nullptr);
    EXPECT_TRUE(OwnCar().HasEarned(Get<CarEarnableDefinition>("nibbet_hood_vent")));
}

TEST_F(ContractsFlow, WhatIsMissingIsOfferedForCredits) {
    // These five use up the 30 tokens, so that the next signature finds none.
    for (const char* part :
         {"nibbet_hood_vent", "nibbet_front_lip", "tier_street_intake", "paint_metallic", "nibbet_rear_fins"}) {
        const auto contract = Sign(part);
        Drive(contract);
        Wait(client->CollectAndClearSafe(contract));
    }
    ASSERT_EQ(Tokens(), 0);
    const auto flow = Open<ActivateContractMode>();
    Choose("Money contract");
    Until([] { return FindText("8,000") != nullptr; });
    App::Pump(40);
    // Several cards carry a START, so the label is looked for within the last offer. It is found
    // anew for each press, as the cards may have changed with the purchase in between.
    const auto press = [&] {
        const auto& offer = Scenes::FindAll<CurrencyContractBlueprintDisplay>().back()->Owner();
        for (auto* label : offer.GetAllInChildren<Label>())
            if (label->VisibleText() == "START") return Tap(MiddleOf(label->Owner()));
    };
    press();
    Save("short");
    Choose("BUY");
    Choose("Tap to continue");
    Until([&] { return Tokens() > 0; });
    App::Pump(100);
    EXPECT_TRUE(Contracts().empty());  // the player decides
    press();
    Wait(flow);
    EXPECT_EQ(Contracts().size(), 1u);
}

TEST_F(ContractsFlow, WhoLacksRacePassesFindsAContractThatPaysThem) {
    const auto passes = Get<CurrencyDefinition>("cur_pass")->CreateBundle(1000);
    const auto asked = TransactionPreApprovalHandler::Create(*client, passes).Run();
    Until([] { return FindText("OUT OF RACE PASSES") != nullptr; });
    Choose("START");
    // The signature does not bring the passes at once, so whoever asked for them is still told
    // that they are lacking.
    EXPECT_TRUE(Wait(asked)->As<InsufficientCurrencyResult>());
    ASSERT_EQ(Contracts().size(), 1u);
    EXPECT_EQ(Contracts().front()->SourceId, "CurrencyContract_cur_pass");
}

// A key needs the second level. What is waiting when it is celebrated is left for later.
TEST_F(ContractsFlow, AKeyIsCelebratedOnTheMap) {
    for (const char* part : {"nibbet_hood_vent", "nibbet_front_lip", "tier_street_intake"}) {
        const auto contract = Sign(part);
        Drive(contract);
        Wait(client->CollectAndClearSafe(contract));
    }
    // The index counts from zero, so 1 is the second level.
    ASSERT_GE(OwnCar().LevelInfo().LevelIndex(), 1);
    const auto district = Get<DistrictDefinition>("vesperfell");
    const auto signing =
        Open(std::make_shared<ViewSingleDistrictKeyMode>(OwnCar().CarDefinition, district, district->KeyContracts[0]));
    Save("single_key");
    Choose("START");
    Wait(signing);
    // The three contracts from before are cleared, so the key is the only one here.
    Drive(Contracts()[0]);
    const auto other = Sign("paint_metallic");
    Drive(other);
    // Drops what the signatures have written, so that only the celebration is compared below.
    TakeSeen();

    const auto flow = Open<RegularMode>();
    Save("active_two");
    Choose("COLLECT");
    Choose("COLLECT");  // the other one
    Choose("Tap to continue");
    Wait(flow);
    EXPECT_EQ(TakeSeen(), "key 1 of vesperfell ");
    App::Pump(200);
    // The second contract was ready and its button was pressed, yet it must still be there after
    // the key has led the player out.
    EXPECT_THAT(Contracts(), testing::ElementsAre(other));
}

TEST_F(ContractsFlow, LostContractsAreCleared) {
    // This comes first because it lets fifteen days pass, which would run out the time of the
    // other contract as well.
    SignLost("nibbet_hood_vent");
    Sign("nibbet_front_lip");
    const auto flow = Open<RegularMode>();
    Save("active_lost");
    Choose("Clear");
    Until([&] { return Contracts().size() == 1; });
    // The contract leaves the game data before its card leaves the screen, so each has a wait of
    // its own.
    Until([] { return FindText("Expired") == nullptr; });
    GoBack();
    Wait(flow);
}

TEST_F(ContractsFlow, WhoLeavesWhileALostContractFadesHasItCleared) {
    SignLost("nibbet_hood_vent");
    CancelSource leaving;
    const auto flow = Open<RegularMode>(leaving.get_token());
    Choose("Clear");
    Until([&] { return Contracts().empty(); });
    // The contract is gone from the data by now but the flow has not ended, so leaving here must
    // bring no message.
    leaving.request_stop();
    EXPECT_THROW(Wait(flow), Cancelled);
    App::Pump(200);
    EXPECT_EQ(FindText("OK"), nullptr);
}

// One runs on, the others are collected with Enter alone.
TEST_F(ContractsFlow, KeysGoFromOneToTheNextAndBack) {
    Sign("nibbet_hood_vent");
    for (const char* part : {"nibbet_front_lip", "tier_street_intake"}) Drive(Sign(part));
    const auto flow = Open<RegularMode>();
    App::Pump(60);
    // How many presses it takes is left open. The limit only keeps a flow that never closes from
    // hanging the test.
    for (int frames = 0; !flow.IsDone() && frames < 100; ++frames) {
        Key("<Keyboard>/enter");
        // The next press waits for the answer, so that none falls into a request that is still
        // under way.
        Until([&] { return !client->AnyRequestsInFlight(); });
        App::Pump(60);
    }
    EXPECT_TRUE(flow.IsDone());
    // The one that is left is the one that was not driven. Enter has neither collected nor dropped
    // it.
    EXPECT_EQ(Contracts().size(), 1u);
}

TEST_F(ContractsFlow, ContractsStartForTheCarThatIsDriven) {
    const auto rasuno = Get<CarDefinition>("rasuno");
    CarDto other;
    other.CarDefinition = rasuno;
    other.LevelInfo = {GameDatabase::First<MetagameData>().CarLevelProgressionPath, 1, 0};
    other.Build = CarBuild::Stock(rasuno);
    GameDataUpdate update;
    // The second car comes in as an update from the server would, and the player goes on driving
    // the first one.
    update.UpdatedCars = {{.CarDefinition = rasuno, .FullSync = other}};
    client->GameData().SetData(update);

    const auto flow =
        Open(std::make_shared<ViewSingleCarEarnableMode>(rasuno, Get<CarEarnableDefinition>("rasuno_hood_vent")));
    Save("single_regular");
    Choose("START");
    Choose("OK");
    App::Pump(60);
    EXPECT_TRUE(Contracts().empty());
    // The refusal comes before anything is paid: all 30 tokens are still there.
    EXPECT_EQ(Tokens(), 30);
    GoBack();
    Wait(flow);
}

TEST_F(ContractsFlow, LessonsEndWithASignature) {
    const auto flow = Open<CurrencyContractTutorialMode>();
    Until([] { return FindText("Now money.") != nullptr; });
    Save("lesson_type");
    // Going back does not get the player out of a lesson: the same words are still there
    // afterwards.
    GoBack();
    EXPECT_TRUE(FindText("Now money."));
    Choose("Money contract");
    Choose("Take any. There is no wrong one.");
    // From the list, going back brings up a message instead, and once that is answered the lesson
    // goes on where it was.
    GoBack();
    Choose("Not yet.");
    Choose("ALL RIGHT");
    App::Pump(60);
    Save("currency_list");
    Choose("START");
    Wait(flow);
    EXPECT_EQ(Contracts().size(), 1u);
}

}  // namespace
