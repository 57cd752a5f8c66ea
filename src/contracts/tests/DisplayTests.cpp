// What the lists and cards of contracts show, of contracts in every state.
#include "contracts/ActiveContractListDisplay.h"
#include "contracts/ContractLevelEntry.h"
#include "contracts/ContractProgressScreenBase.h"
#include "contracts/offers/RegularContractListScreen.h"
#include "contracts/tests/ContractsFixture.h"
#include "engine/assets/Assets.h"
#include "model/ContractActivities.h"

namespace {

// Each test turns strings of done and undone activities into a real contract with Run, hands it to
// a list or a card, and reads the card back as a string with PipsOf. What goes in and what is
// shown can so be compared character by character, without looking at single scene objects.
class ContractDisplays : public ContractsFixture {
protected:
    // What a test writes holds no assets once it is read. These do.
    void SetUp() override {
        ContractsFixture::SetUp();
        _running.Set({"ui/contracts/Running"});
        _offer.Set({"ui/contracts/parts/RegularOffer"});
    }
    using State = ContractState;
    using Reason = ContractFailureReason;

    // Races and challenges, "+" for those that are done.
    Ref<Contract> Run(std::string_view races, std::string_view challenges, State state = State::Active,
                      Reason reason = Reason::None, ContractFeatures features = {}) {
        const auto district = Get<DistrictDefinition>("brinehook");
        ContractDto contract;
        // The arrows test reads these 65 seconds back as "01:05", so a change here changes the
        // text that it expects.
        contract.ExpiresAt = QvrTime::UtcNow() + std::chrono::seconds(65);
        contract.State = state;
        contract.FailureReason = reason;
        contract.Features = features;
        // The count before each push is the index of the next definition: "+-" takes race
        // definition 0 as done and 1 as not done. Nothing checks the index, so neither string may
        // be longer than the district's own list.
        for (const char done : races)
            contract.Races.push_back({district->RaceDefinitions[contract.Races.size()], 0, done == '+', ""});
        for (const char done : challenges)
            contract.Challenges.push_back(
                {district->ChallengeDefinitions[contract.Challenges.size()], 1, done == '+', 0});
        return MakeUp(std::move(contract));
    }
    // The pips of a card, in their order: + and > are lit, - and . are not.
    static std::string PipsOf(SceneObject& card) {
        std::string pips;
        for (const auto* pip : card.FindChild("Pips")->Children()) {
            // What is switched off is not seen by the player and adds no character, so the
            // string's length is the number of children in view.
            if (!pip->ActiveSelf()) continue;
            const auto* done = pip->FindChild("Done");
            // A child without a "Done" object is an arrow and adds ">" wherever it is active. The
            // others are told apart by whether their "Done" is switched on.
            pips += done ? done->ActiveSelf() ? "+" : "-" : ">";
        }
        return pips;
    }

private:
    // Members rather than locals, so that both templates stay held for as long as the fixture
    // lives.
    HeldAsset<Template> _running, _offer;
};

// One contract is there before the list is set up and one comes after it. The second must appear
// without another setup call, by the frames that are pumped alone.
TEST_F(ContractDisplays, AListHasAPlaceForEachContract) {
    auto& list = *Make("ui/contracts/List", &canvas->Owner()).GetComponent<ActiveContractListDisplay>();
    Run("+-", "+");
    list.SetupWithGameData(client->GameData());
    App::Pump(5);
    EXPECT_TRUE(FindText("1/3"));
    // Two races and then the challenge: "+-" and "+" make "+-+". There are no arrows, as this
    // contract can be done in any order.
    EXPECT_EQ(PipsOf(list.ActiveContractDisplays()[0]->Owner()), "+-+");
    const auto second = Run("+", "+", State::ReadyToCollect);
    App::Pump(5);
    EXPECT_TRUE(FindText("2/3"));
    EXPECT_TRUE(FindText("Ready to collect"));
    Save("running_list");
    // Both listeners write into the same string, and TakeSeen is compared as a whole. Each tap
    // must therefore reach the one listener that is meant and not the other.
    list.OnClicked.Add(nullptr, [this](const auto& display) { seen += display->Contract()->Id.ToString(); });
    list.OnBrowseContractsClick().Add(nullptr, [this] { seen += "browse"; });
    Choose("Ready to collect");
    EXPECT_EQ(TakeSeen(), second->Id.ToString());
    Tap(MiddleOf(list.Owner().GetAllInChildren<EmptyContractSlot>().back()->Owner()));  // no contract covers it
    EXPECT_EQ(TakeSeen(), "browse");
    list.CleanUp();
    App::Pump(2);
    EXPECT_TRUE(list.ActiveContractDisplays().empty());
}

// As whoever unlocks everything while it runs.
TEST_F(ContractDisplays, APartThatTheCarHasAlreadyIsMarked) {
    const auto contract = Sign("nibbet_hood_vent");
    // Each call makes its own card and destroys it before it returns. FindText is not told which
    // card to look at, so one that stayed behind could answer for the next.
    const auto show = [&](const char* card) {
        auto& display = *Make(card, &canvas->Owner()).GetComponent<ActiveContractDisplay>();
        display.Owner().SetActive(true);
        display.Setup(client->GameData(), contract);
        App::Pump(2);
        const bool isMarked = FindText("Owned");
        Save(isMarked ? "running_owned" : "running");
        display.CleanUp();
        Destroy(&display.Owner());
        return isMarked;
    };
    // Both calls must be false for this to pass, so || never stops after the first card. The same
    // holds for && below, where both must be true.
    EXPECT_FALSE(show("ui/contracts/Running") || show("ui/contracts/Row"));
    // The contract stays as it was signed and only the car gains parts, so the mark must come from
    // what the car has when the card is set up.
    Wait(client->DebugGiveAllCarItems(OwnCar().CarDefinition));
    EXPECT_TRUE(show("ui/contracts/Row") && show("ui/contracts/Running"));
}

TEST_F(ContractDisplays, ArrowsStandBetweenPipsInOrder) {
    // Time has to stand still before Run takes its 65 seconds from it, and until the end of the
    // test. Otherwise the frames that are pumped could turn "01:05" into "01:04".
    const QvrTime::Standing now(DeviceUtcNow());
    auto& card = Make("ui/contracts/Running", &canvas->Owner());
    card.SetActive(true);
    auto& display = *card.GetComponent<ActiveContractDisplay>();
    display.Setup(client->GameData(), Run("+-", "+", State::Active, Reason::None, {.Sequential = true}));
    // Three activities have two arrows between them, and an arrow is there whether the pip before
    // it is done or not.
    EXPECT_EQ(PipsOf(card), "+>->+");
    display.CleanUp();
    // The same card goes from five children in view to one. A single race has nothing to point to,
    // and no pip or arrow of the contract before may be left.
    display.Setup(client->GameData(), Run("-", "", State::Active, Reason::None, {.Sequential = true}));
    App::Pump(2);
    EXPECT_EQ(PipsOf(card), "-");
    EXPECT_TRUE(FindText("01:05"));
}

// As its arrows say: each race has its turn, then each challenge.
TEST_F(ContractDisplays, WhatGoesInOrderOpensOneByOne) {
    // Writes a character for each activity, races first: "o" where it can be started now, "."
    // where it is done already or has to wait.
    const auto opened = [&](std::string_view races, std::string_view challenges, bool inOrder) {
        const auto contract = Run(races, challenges, State::Active, Reason::None, {.Sequential = inOrder});
        std::string open;
        for (const auto& race : contract->Races()) open += ContractActivities::IsOpen(*race) ? 'o' : '.';
        for (const auto& challenge : contract->Challenges()) open += ContractActivities::IsOpen(*challenge) ? 'o' : '.';
        return open;
    };
    EXPECT_EQ(opened("--", "--", false), "oooo");
    EXPECT_EQ(opened("--", "--", true), "o...");
    // The first race is done and therefore closed, the second is the first one undone and opens,
    // and both challenges wait: ".o..". Once both races are done the turn passes to the first
    // challenge, "..o.".
    EXPECT_EQ(opened("+-", "--", true), ".o..");
    EXPECT_EQ(opened("++", "--", true), "..o.");
    EXPECT_EQ(opened("++", "+-", true), "...o");
}

// While a loading scope is held, new data reaches the contract but not the look of its card. The
// card catches up when the scope is disposed.
TEST_F(ContractDisplays, WhatIsBeingAskedForKeepsItsLook) {
    auto& card = Make("ui/contracts/Running", &canvas->Owner());
    auto& display = *card.GetComponent<ActiveContractDisplay>();
    const auto contract = Run("+", "-");
    display.Setup(client->GameData(), contract);
    auto loading = display.LoadingScope();
    // The new data keeps the id and the definitions of the contract that is shown, since it is set
    // on that same contract. Only its state, its reason and its progress differ.
    ContractDto lost;
    lost.Id = contract->Id;
    lost.State = State::Failed;
    lost.FailureReason = Reason::SuddenDeath;
    lost.Races = {{contract->Races()[0]->RaceDefinition, 1, true, ""}};
    lost.Challenges = {{contract->Challenges()[0]->ChallengeDefinition, 1, false, 1}};
    contract->SetData(lost);
    EXPECT_FALSE(FindText("Lost"));
    // No frame is pumped between this and the checks, so the card has to take its new look within
    // the call itself.
    loading.Dispose();
    EXPECT_TRUE(FindText("Lost"));
    EXPECT_TRUE(FindText("Clear"));
}

// ---------------------------------------------------------------------------------------------------------------------

class RevealForTests final : public ContractProgressScreenBase {
public:
    // The component is made from the written scene, not by the test, so the test hands over its
    // string afterwards. That has to happen before Setup, as OnRevealComplete writes through the
    // pointer without a check.
    std::string* seen = nullptr;
    void OnRevealComplete() override { *seen += "done"; }
    FIELDS_OF_DERIVED(RevealForTests, ContractProgressScreenBase)
};
// The scene below asks for the component by this name.
REGISTER_TYPE(RevealForTests);

TEST_F(ContractDisplays, ProgressIsRevealedStepByStep) {
    // An empty sequence serves as intro and as outro, which leaves the four delays of half a
    // second to space out the steps.
    auto& view = Write(R"({
        "name": "Reveal", "rect": {},
        "RevealForTests": {
            "ContractDisplay": "Card", "IntroAnimation": "Still", "OutroAnimation": "Still", "StartDelay": 0.5,
            "DelayBetweenRevealingPips": 0.5, "DelayBetweenPipsAndStateChange": 0.5, "FinalDelay": 0.5
        },
        "children": [{ "base": "ui/contracts/ProgressCard", "name": "Card" }, { "name": "Still", "AnimationSequence": {} }]
    })");
    auto& screen = *view.GetComponent<RevealForTests>();
    screen.seen = &seen;
    const auto contract = Run("++", "+", State::ReadyToCollect);
    // Each pair is what was before and what is now. The contract itself is at the end already, so
    // it is from here that the card knows to begin with no pip lit and the state still active.
    ContractActivitySubmissionBreakdown breakdown;
    breakdown.RacesCompleted = {0, 2};
    breakdown.ChallengesCompleted = {0, 1};
    breakdown.State = {State::Active, State::ReadyToCollect};
    screen.Setup(ContractProgressScreenBuilder::Create(client->GameData(), contract, breakdown));
    std::string last;
    // The limit lets a reveal that gets stuck fail at the comparison below instead of running
    // forever.
    for (int i = 0; i < 1000 && !seen.ends_with("done"); ++i) {
        const std::string now = FindText("READY TO COLLECT") ? "ready" : PipsOf(*view.FindChild("Card"));
        // Only a change is written down, so it does not matter how many frames a step takes. A
        // step that is skipped, or that comes in another order, still shows in the string.
        if (now != last) seen += (last = now) + " ";
        App::Pump();
    }
    EXPECT_EQ(TakeSeen(), "--- +-- ++- +++ ready done");
    Save("progress");
}

// ---------------------------------------------------------------------------------------------------------------------

TEST_F(ContractDisplays, ALevelListsWhatItBringsByDifficulty) {
    // Describes a level in one line: "now:" or "later:" by the element that is switched on, then
    // the title of each offer with a comma after it.
    const auto show = [&](int level) {
        auto& view = Write(R"({
            "name": "Level", "rect": {},
            "ContractLevelEntry": {
                "RegularContractBlueprintDisplay": "Offer", "LevelTitle": "Title",
                "LevelShortFormattedLocale": "Common.Level", "ActiveLevelElements": ["Now"], "FutureLevelElements": ["Later"]
            },
            "children": [
                { "base": "ui/contracts/parts/RegularOffer", "name": "Offer" }, { "base": "ui/kit/Heading", "name": "Title" },
                { "name": "Now" }, { "name": "Later" }
            ]
        })");
        auto& entry = *view.GetComponent<ContractLevelEntry>();
        entry.Setup(client->GameData(), &OwnCar(), level);
        std::string shown = view.FindChild("Now")->ActiveSelf() ? "now:" : "later:";
        for (const auto* offer : view.GetAllInChildren<RegularContractBlueprintDisplay>())
            shown += " " + offer->Owner().FindChild("Title")->GetComponent<Label>()->VisibleText() + ",";
        // The line ends with a comma exactly when there was an offer, and with the colon when
        // there was none. AnyContracts has to agree in both cases.
        EXPECT_EQ(entry.AnyContracts(), shown.ends_with(","));
        return shown;
    };
    EXPECT_EQ(show(0), "now: Vented Bonnet, Lip Front, Open Intake, Metallic,");
    EXPECT_EQ(show(2), "later: Sides, Ram Scoop, Fork Five, Locked Diff, Harbour,");
    // A level far beyond those with offers is no error: it counts as a later one and lists
    // nothing.
    EXPECT_EQ(show(99), "later:");
}

TEST_F(ContractDisplays, FiltersNarrowTheListAndGiveItBack) {
    auto& screen = RegularContractListScreen::Instantiate(client->GameData(), &OwnCar(), false);
    App::Pump(60);
    // The kinds on the cards in view.
    const auto kinds = [&] {
        App::Pump(10);
        // A set drops repeated kinds and sorts the rest, so the comparisons below do not depend on
        // how many cards are in view or in which order.
        std::set<std::string> found;
        for (const auto* offer : screen.Owner().GetAllInChildren<RegularContractBlueprintDisplay>())
            found.insert(offer->Owner().FindChild("Kind")->GetComponent<Label>()->VisibleText());
        return found;
    };
    using testing::ElementsAre;
    // Taken before any filter is chosen, to be compared with what is there once all of them are
    // released.
    const auto all = kinds();
    EXPECT_GT(all.size(), 2u);
    // A window onto many: those in view, and one more.
    EXPECT_LE(screen.Owner().GetAllInChildren<RegularContractBlueprintDisplay>(true).size(), 8u);

    Choose("Wheels");
    EXPECT_FALSE(FindText("Neons"));
    Choose("Rims");
    EXPECT_THAT(kinds(), ElementsAre("Wheels contract"));
    // Choosing a filter a second time releases it. Without this, rims would still be let through
    // beside the tyres.
    Choose("Rims");
    Choose("Tyres");
    EXPECT_THAT(kinds(), ElementsAre("Tyre contract"));
    // Filters narrow together: tyres alone had cards, and tyres that are available now have none.
    Choose("Available now");
    EXPECT_THAT(kinds(), testing::IsEmpty());
    EXPECT_TRUE(FindText("Nothing here matches."));
    Choose("Available now");
    Choose("Wheels");
    EXPECT_EQ(kinds(), all);
}

}  // namespace
