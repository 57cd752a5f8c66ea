// The cars in the room: the one that is shown, those around it, and what is tried on.
#include "engine/render/Renderer.h"
#include "garage/tests/GarageFixture.h"
#include "model/CarUtilities.h"

namespace {

class GarageRoom : public GarageFixture {
protected:
    void SetUp() override {
        GarageFixture::SetUp();
        InstantiateAsset("world/rooms/garage_boatshed");
    }
    void TearDown() override {
        state.reset();
        GarageFixture::TearDown();
    }
    void Open() { state = MakeOwned<GarageState>(OwnCar().Build(), client, CancelToken()); }
    void Show(const CarBuild& build) {
        state->SetCar(build);
        Wait(state->WaitUntilCarSpawned());
    }
    // What stands at the main place and at the two others, in their order.
    std::vector<std::string> Places() {
        App::Pump(80);
        std::vector<std::string> places{"-", "-", "-"};
        for (const auto* car : CarManager::All()) {
            const float x = car->Rigidbody().Position().x;
            places[x < -5 ? 1 : x > 5 ? 2 : 0] = car->CarBuild()->CarDefinition->GetId();
        }
        return places;
    }
    // Cars come when they are loaded, which takes its time on a busy machine.
    void ExpectPlaces(const std::vector<std::string>& wanted) {
        for (int tries = 0; tries < 100 && Places() != wanted; ++tries)
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
        EXPECT_EQ(Places(), wanted);
    }
    Owned<GarageState> state;
};

}  // namespace

TEST_F(GarageRoom, ShowsTheActiveCarAloneWhereThereIsNoOther) {
    Open();
    EXPECT_TRUE(state->IsSpawningCar());
    Wait(state->WaitUntilCarSpawned());
    ExpectPlaces({"nibbet", "-", "-"});
    EXPECT_EQ(state->GetCar()->CarDriver()->Username, "Mio");
}

// Each car has one place, however the player goes through them, and whatever is shown that is not theirs.
TEST_F(GarageRoom, CarsSwapTheirPlaces) {
    const auto rasuno = Model("rasuno"), yorune = Model("yorune");
    Wait(client->DebugGiveCurrency(GameDatabase::First<CurrencyTypes>().Cash->CreateBundle(40'000)));
    Wait(client->PurchaseCar(rasuno, rasuno->StockColorOptions.front()));
    Open();
    Wait(state->WaitUntilCarSpawned());
    ExpectPlaces({"nibbet", "rasuno", "-"});
    Show(Own("rasuno").Build());
    ExpectPlaces({"rasuno", "nibbet", "-"});
    Show(CarBuild::Stock(yorune));
    ExpectPlaces({"yorune", "nibbet", "-"});
    Show(Own("nibbet").Build());
    ExpectPlaces({"nibbet", "rasuno", "-"});
    Show(Own("rasuno").Build());
    ExpectPlaces({"rasuno", "nibbet", "-"});
}

TEST_F(GarageRoom, ACarThatCannotBeBuiltIsToldAndHoldsNothingUp) {
    Open();
    Wait(state->WaitUntilCarSpawned());
    std::string spawned;
    state->CarSpawned.Add(state.get(), [&](const auto& car, const auto& build) {
        spawned += build.CarDefinition->GetId() + (car ? " stands " : " failed ");
    });
    Show(CarBuild::Stock(Model("skerrel")));
    EXPECT_FALSE(state->IsSpawningCar());
    EXPECT_FALSE(state->GetCar());
    Choose("OK");
    Show(OwnCar().Build());
    EXPECT_TRUE(state->GetCar());
    EXPECT_EQ(spawned, "skerrel failed nibbet stands ");
}

// The home screen asks anew for the car that is just appearing.
TEST_F(GarageRoom, ACarThatIsAskedForTwiceIsSeen) {
    Open();
    while (!state->GetCar()) App::Pump();
    Show(OwnCar().Build());
    App::Pump(80);
    EXPECT_FALSE(state->GetCar()->Owner().GetInChildren<Renderer>()->IsForcedOff());
}

TEST_F(GarageRoom, WaitsHaveALimit) {
    Open();
    const double begin = Time::UnscaledNow();
    while (Time::UnscaledNow() < begin + 0.1) {
        state->SetCar(OwnCar().Build());
        App::Pump();
    }
    Wait(state->WaitUntilCarSpawned(0.3f));
    EXPECT_LT(Time::UnscaledNow(), begin + 1);
}

// What is tried on stays from car to car, and the build never hears of it.
TEST_F(GarageRoom, ValuesAreTriedOnWithoutChangingTheBuild) {
    Open();
    Wait(state->WaitUntilCarSpawned());
    Paint paint = OwnCar().Build().BasePaint;
    paint.Color = Colour::FromHex(0x123456);
    const auto colour = [&] { return state->GetCar()->CarBuild()->BasePaint.Color; };
    const Colour own = colour();
    state->CarOverrides().OverrideBasePaint(paint);
    state->CarOverrides().OverrideCamber(Get<CamberDefinition>("camber_neg_l"));
    EXPECT_EQ(colour(), paint.Color);
    EXPECT_EQ(state->GetCar()->CarBuild()->Stance.CamberDefinition->GetId(), "camber_neg_l");
    Show(CarBuild::Stock(Model("yorune")));
    EXPECT_EQ(colour(), paint.Color);
    state->CarOverrides().ClearAllOverrides();
    EXPECT_NE(colour(), paint.Color);
    Show(OwnCar().Build());
    EXPECT_EQ(colour(), own);
}
