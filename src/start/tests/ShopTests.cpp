// Dealers and the black market, in the whole game.
#include <SDL2/SDL_scancode.h>

#include "app/links/InboundLinkManager.h"
#include "app/navigation/IWorldMap.h"
#include "app/navigation/QvrNavigationRequest.h"
#include "cameras/HypeCamSequence.h"
#include "start/loop/GameplayLoopProcess.h"
#include "start/tests/GameFixture.h"

namespace {

class Shops : public GameFixture {
protected:
    void ArriveAtFirstDealer() {
        Play();
        player.SignInAsGuest("Mio_7");
        player.Read("SEE THE CARS");
    }
};

TEST_F(Shops, NobodyLeavesTheFirstDealerWithoutACar) {
    ArriveAtFirstDealer();
    player.Tap("Leave");
    player.Read("On foot?");
    player.TapToContinue();
    player.Tap("FAIR POINT");
    player.Read("SEE THE CARS");
    // A link leads to the other dealer's car, here.
    InboundLinkManager::TryHandleInboundLink("play-qvr://car/yorune");
    player.Read("YORUNE");
    player.Read("Reach level 5 with 1 of your Club cars");
    EXPECT_FALSE(player.Find("BUY"));
    player.Tap("Nibbet");  // whose reel comes first
    player.Tap("BUY");
    player.TapToContinue();
    GoToStreet();
    EXPECT_EQ(CarManager::All().front()->CarBuild()->CarDefinition->GetId(), "nibbet");
}

TEST_F(Shops, TheReelEndsWithItsScreen) {
    ArriveAtFirstDealer();
    player.Tap("SEE THE CARS");
    player.Tap("Nibbet");
    const auto& reel = *Scenes::FindFirst<HypeCamSequence>();
    player.WaitFor("reel", [&] { return reel.Running() && !reel.Loading(); });
    player.Live(40);
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.Read("SEE THE CARS");
    EXPECT_FALSE(reel.Running());
    EXPECT_EQ(CarManager::All().front()->CarBuild()->CarDefinition->GetId(), "nibbet");
}

// A friend's invitation to the game, and into a lobby.
TEST_F(Shops, WhatAFriendHasSentWaitsForTheFirstCar) {
    ArriveAtFirstDealer();
    InboundLinkManager::TryHandleInboundLink("play-qvr://lobby-code/GULL-42");
    player.Live(60);
    player.BuyFirstCar();
    player.Read("Join lobby GULL-42?");
}

TEST_F(Shops, WhoTurnsBackAfterTheFirstPurchaseHasTheCar) {
    ArriveAtFirstDealer();
    player.Tap("SEE THE CARS");
    player.Tap("BUY");
    player.TapToContinue();
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.WaitFor("way out", [&] { return player.Find("Leave") || IsInGarage(); });
    if (!IsInGarage()) player.Tap("Leave");
    GoToStreet();
}

// As where the answer to the first press was lost: the screen still offers what the player has.
TEST_F(Shops, WhoPressesAgainPaysNothingMore) {
    ArriveAtFirstDealer();
    player.Tap("SEE THE CARS");
    player.Read("BUY");
    auto& client = Scenes::FindFirst<GameplayLoopProcess>()->GameServerClient();
    const Ref nibbet = GameDatabase::Lookup<CarDefinition>("nibbet");
    const auto bought = client.PurchaseCar(nibbet, nibbet->StockColorOptions.front());
    player.WaitFor("car", [&] { return bought.IsDone(); });
    const auto left = client.GameData().Wallet().CurrencyBundle();
    player.Tap("BUY");
    player.TapToContinue();
    player.WaitFor("garage", &IsInGarage);
    EXPECT_TRUE(client.GameData().Wallet().CurrencyBundle().HasSameContents(left));
    GoToStreet();
}

// The same for a part and a pack of the market, and for everything that a car can have.
TEST_F(Shops, WhatACarHasIsNotPaidAgain) {
    options.seedsAccounts = true;
    Start();
    Play();
    player.SignInAsGuest("Mio_7");
    const auto travel = [&](const char* wayOut, const QvrNavigationRequestRef& there) {
        player.Tap(wayOut);
        player.WaitFor("map", [] { return IWorldMap::Instance && IWorldMap::Instance->IsOpen(); });
        player.Live(60);
        IWorldMap::Instance->OnNavRequestGenerated(there);
    };
    travel("PLAY", std::make_shared<BlackmarketNavReq>());

    auto& client = Scenes::FindFirst<GameplayLoopProcess>()->GameServerClient();
    const Ref car = client.GameData().ActiveCar();
    const auto costsNothing = [&](const Task<>& bought, const std::function<void()>& buyAgain) {
        player.WaitFor("answer", [&] { return bought.IsDone(); });
        bought.Result();
        const auto left = client.GameData().Wallet().CurrencyBundle();
        buyAgain();
        return client.GameData().Wallet().CurrencyBundle().HasSameContents(left);
    };
    const auto buy = [&] {
        player.Tap("BUY");
        player.TapToContinue();
        player.Read("Packs");
    };
    player.Tap("RARE\nPARTS");
    player.Tap("Full Ring");
    player.Read("BUY");
    EXPECT_TRUE(costsNothing(client.PurchaseFromBlackmarket(car, Find<CarEarnableDefinition>("neon_full"), true), buy));
    player.Tap("Packs");
    player.Tap("Rim Trio");
    player.Read("BUY");
    EXPECT_TRUE(costsNothing(client.PurchaseCarItemPack(car, Find<CarItemPackPurchaseDefinition>("pack_rims")), buy));

    travel("Leave", std::make_shared<GarageNavReq>());
    player.Tap("Customise");
    const std::string all = "Unlock all items";
    player.Read(all);
    EXPECT_TRUE(costsNothing(client.UnlockAllRegularItems(car), [&] {
        player.Tap(all);
        player.WaitFor("end of the offer", [&] { return !player.Find(all); });
    }));
}

// The car and the price stay on the screen until the server has said yes.
TEST_F(Shops, APurchaseThatFailsIsToldAndCanBeTriedAgain) {
    ArriveAtFirstDealer();
    player.Tap("SEE THE CARS");
    player.Read("BUY");
    options.port = std::stoi(uri.substr(uri.rfind(':') + 1));
    server.reset();
    player.Tap("BUY");
    player.Read("The game cannot reach its server. Check your connection and try again.");
    player.Tap("OK");
    Start();
    player.Tap("BUY");
    player.TapToContinue();
    GoToStreet();
}

}  // namespace
