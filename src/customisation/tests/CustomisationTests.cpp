// Work on a car in the garage, by a player who taps, and with the server that is paid for it.
#include <filesystem>

#include "customisation/checkout/CheckoutScreen.h"
#include "customisation/neons/NeonsHomeScreen.h"
#include "customisation/parts/ModSelectScreen.h"
#include "customisation/tests/WorkFixture.h"
#include "engine/services/Files.h"
#include "model/CarUtilities.h"

namespace {

// Keeps the car from ever being ready.
class Restless final : public Component {
public:
    std::function<void()> Work;
    void Update() override { Work(); }
    FIELDS(Restless)
};
REGISTER_TYPE(Restless);

class Workshop : public WorkFixture {
protected:
    void SetUp() override {
        WorkFixture::SetUp();
        Wait(client->DebugGiveAllCarItems(Model("nibbet")));
    }
    void Enter() {
        EnterRoom();
        BeginWork();
    }
    void FitVentedBonnet() {
        Choose("Mods");
        Choose("Bonnet");
        Choose("Vented Bonnet");
        Choose("INSTALL");
        Until([] { return FindText("Bonnet") != nullptr; });
        GoBack();
    }
    void EndWork() {
        Until([&] { return work->IsDone(); });
        work->Result();
    }

    static CarBuild With(const CarBuild& build, const char* item) {
        return CarUtilities::ApplyEarnablesToCarBuild(build, {Get<CarEarnableDefinition>(item)});
    }
    static bool Has(const CarBuild& build, const char* mod) {
        return ListUtility::IndexOf(build.InstalledModDefinitions, Get<ModDefinition>(mod)) >= 0;
    }
    static int CashIn(const CurrencyBundle& bundle) { return bundle.AmountOf(Get<CurrencyDefinition>("cur_cash")); }
    int Cash() { return CashIn(client->GameData().Wallet().CurrencyBundle()); }
    std::string SessionFile() { return client->LocalStorage().GetFullFilePath("CustomisationSession.v2"); }
};

}  // namespace

TEST_F(Workshop, APartIsFittedAndPaidFor) {
    const int before = Cash();
    Enter();
    FitVentedBonnet();
    GoBack();
    Choose("CHECK OUT");
    EndWork();
    EXPECT_TRUE(Has(OwnCar().Build(), "nibbet_hood_vent"));
    EXPECT_EQ(Cash(), before - 600);
    EXPECT_FALSE(Session().IsCustomising);
}

TEST_F(Workshop, AnOpenMenuClosesBeforeThePlayerLeaves) {
    Enter();
    Choose("Tuning");
    App::Pump(60);
    GoBack();
    App::Pump(60);
    EXPECT_FALSE(work->IsDone());
    GoBack();
    EndWork();
}

// What was only tried goes with the editor; what was applied stays until all of it is given up.
TEST_F(Workshop, TheCheckoutWaitsUntilAnEditorHasLeft) {
    Enter();
    FitVentedBonnet();
    Choose("Mods");
    Choose("Bonnet");
    Choose("Ram Scoop");
    Choose("1 change");
    Until([] { return Scenes::FindFirst<CheckoutScreen>() != nullptr; });
    EXPECT_FALSE(Scenes::FindFirst<ModSelectScreen>());
    EXPECT_FALSE(FindText("1 change"));
    const auto framing = state->CameraController().OffsetTarget.Placement.Distance;
    Wait(state->WaitUntilCarSpawned());
    App::Pump(60);
    EXPECT_EQ(state->CameraController().OffsetTarget.Placement.Distance, framing);
    EXPECT_TRUE(Has(*state->GetCar()->CarBuild(), "nibbet_hood_vent"));
    GoBack();
    Choose("1 change");
    Choose("Discard changes");
    Choose("Cancel");
    Choose("Discard changes");
    Choose("OK");
    EndWork();
    Wait(state->WaitUntilCarSpawned());
    EXPECT_FALSE(Has(*state->GetCar()->CarBuild(), "nibbet_hood_vent"));
}

TEST_F(Workshop, GoesOnWhereTheGameEnded) {
    Enter();
    FitVentedBonnet();
    Choose("Mods");
    Choose("Bonnet");
    Leave();
    Enter();
    EXPECT_TRUE(Has(*Session().ModifiedBuild, "nibbet_hood_vent"));
    Leave();
    Files::Save(SessionFile(), "{ \"isCustomising\": tru");
    Enter();
    EXPECT_FALSE(Session().HasChanges());
    GoBack();
    EndWork();
}

// Its answer was lost.
TEST_F(Workshop, ABillThatWasPaidIsNotPaidTwice) {
    const int before = Cash();
    Enter();
    FitVentedBonnet();
    GoBack();
    const auto access = Wait(client->GetRealtimeAccess());
    ServerGame unheard(real->server->Uri());
    unheard.transport->SetPlayerAuthorization(access.AuthToken);
    unheard.transport->SetActiveSessionId(access.SessionId);
    unheard.Ask(Operations::UpdateCarBuild(Model("nibbet"), {*Session().ModifiedBuild}));
    Choose("CHECK OUT");
    EndWork();
    Wait(client->SyncGameData());
    EXPECT_EQ(Cash(), before - 600);
}

TEST_F(Workshop, APurchaseElsewhereIsNoChangeOfThisWork) {
    Enter();
    FitVentedBonnet();
    Leave();
    Wait(client->DebugUpdateBuild(&OwnCar(), With(OwnCar().Build(), "nibbet_front_lip")));
    Enter();
    Choose("1 change");
    Until([] { return Scenes::FindFirst<CheckoutScreen>() != nullptr; });
    const int before = Cash();
    Choose("CHECK OUT");
    EndWork();
    EXPECT_EQ(Cash(), before - 600);
    EXPECT_TRUE(Has(OwnCar().Build(), "nibbet_front_lip"));
    EXPECT_TRUE(Has(OwnCar().Build(), "nibbet_hood_vent"));
}

TEST_F(Workshop, WorkNeverLandsOnAnotherCar) {
    CustomisationState work;
    const auto own = OwnCar().Build();
    work.StartCustomising(own);
    work.UpdateBuild(With(own, "nibbet_hood_vent"));
    work.ContinueWith(With(own, "nibbet_hood_vent"));
    EXPECT_TRUE(work.IsCustomising);
    EXPECT_FALSE(work.HasChanges());
    work.ContinueWith(CarBuild::Stock(Model("rasuno")));
    EXPECT_FALSE(work.IsCustomising);
}

TEST_F(Workshop, WhatTheContentHasLostIsAsOnTheCar) {
    CustomisationState work;
    const auto own = OwnCar().Build();
    work.StartCustomising(own);
    auto edited = With(own, "nibbet_hood_vent");
    edited.Stance = {};
    edited.Neons = {};
    edited.Wheels.SetRims({}, true);
    edited.Wheels.SetTires({}, true);
    edited.DecalLayers.emplace_back();
    work.UpdateBuild(edited);
    work.ContinueWith(own);
    EXPECT_EQ(CarBuildDelta::Calculate(own, *work.ModifiedBuild).ChangeCount(), 1);
}

// While a screen takes its leave.
TEST_F(Workshop, SomethingElseMayLeadOutAtAnyMoment) {
    Enter();
    Choose("Neons");
    Until([] { return Scenes::FindFirst<NeonsHomeScreen>() != nullptr; });
    GoBack();
    LeaveAtOnce();
}

// As on a full disk. The player reads it once.
TEST_F(Workshop, WorkThatCannotBeSavedGoesOn) {
    Enter();
    std::filesystem::remove(SessionFile());
    std::filesystem::create_directories(SessionFile() + "/taken");
    Choose("Mods");
    Choose("Bonnet");
    Choose("Vented Bonnet");
    Choose("INSTALL");
    Choose("OK");
    GoBack();
    GoBack();
    Choose("CHECK OUT");
    EndWork();
    EXPECT_TRUE(Has(OwnCar().Build(), "nibbet_hood_vent"));
    Wait(state->WaitUntilCarSpawned());
    EXPECT_TRUE(Has(*state->GetCar()->CarBuild(), "nibbet_hood_vent"));
}

// The player may be quicker than the car that is built for the editor before.
TEST_F(Workshop, WhatIsTriedOutlastsTheEditorBefore) {
    Enter();
    auto& busy = SceneObject::Create("Busy").AddComponent<Restless>();
    busy.Work = [&] { state->SetCar(*Session().ModifiedBuild); };
    for (const char* finish : {"Metallic", "Chrome"}) {
        Choose("Paint");
        Choose("Body paint");
        Choose(finish);
        if (finish == std::string("Metallic")) GoBack();
    }
    App::Pump(150);
    Destroy(&busy.Owner());
    Wait(state->WaitUntilCarSpawned());
    EXPECT_EQ(state->GetCar()->CarBuild()->BasePaint.PaintFinishDefinition, Get<PaintFinishDefinition>("paint_chrome"));
}

TEST_F(Workshop, APaymentThatFailsIsTold) {
    Wait(client->DebugGiveCurrency(GameDatabase::First<CurrencyTypes>().Credits->CreateBundle(500)));
    CustomisationState work;
    work.StartCustomising(OwnCar().Build());
    auto build = OwnCar().Build();
    for (const auto& item : CarUtilities::GetAllCompatibleItems<CarEarnableDefinition>(*build.CarDefinition))
        build = CarUtilities::ApplyEarnablesToCarBuild(build, {item});
    work.UpdateBuild(build);
    ASSERT_GT(CashIn(CarBuildDelta::Calculate(*work.InitialBuild, build).CalculateCostToApply()), Cash());
    client->LocalStorage().Save(work, "CustomisationSession.v2");
    Enter();
    GoBack();
    real->server.reset();
    Choose("CHECK OUT");
    Choose("BUY");
    Choose("OK");
    EXPECT_TRUE(Scenes::FindFirst<CheckoutScreen>());
}
