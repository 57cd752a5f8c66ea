/*
 * Runs whole purchases through a real GameServerClient over SlowServer, so that a test decides
 * when, and how, the server replies. Buy makes a handler and Watch runs it; both append words to
 * seen, which TakeSeen reads and empties, so the order of the words is the order of events. The
 * number of entries in server->Calls shows whether anything was sent. The last tests put the
 * unlock screen and the pre-approval to the same use.
 */
#include "backend/GameServerClient.h"
#include "engine/services/Folders.h"
#include "foundation/InstancingStage.h"
#include "shell/HeaderBar.h"
#include "store/TransactionHandler.h"
#include "store/TransactionPreApprovalHandler.h"
#include "store/UnlockAllItemsScreen.h"
#include "store/tests/SlowServer.h"
#include "store/tests/StoreFixture.h"
#include "ui/CommonTemplates.h"
#include "ui/GlobalBack.h"

namespace {

// The wallet holds 40 cash and 30 credits.
class Transactions : public StoreFixture {
protected:
    // Left open after gameData: SetUp appends Player and the closing brace, so that the client
    // starts from the same data as the fixture's own player.
    static constexpr const char* Session =
        R"({ "sessionId": "s", "account": { "id": "a" }, "credentials": {}, "gameData": )";

    void SetUp() override {
        StoreFixture::SetUp();
        server = std::make_shared<SlowServer>();
        client = MakeOwned<GameServerClient>(server, LocalJsonStorage(Folders::TemporaryCache()), CancelToken());
        // Must come before StartSession, whose call would otherwise wait in the queue.
        server->AnswerNext(Session + std::string(Player) + "}");
        client->StartSession().Forget();
        // The session's own traffic is forgotten, so that the tests count from zero.
        server->Calls.clear();
        HeaderBar::SetInstance(&InstancingStage::InstantiateUi(CommonTemplates::Ui().HeaderBar.Get()));
    }
    // Answering is a loop because a call that ends may let its flow send the next one.
    void TearDown() override {
        while (server->AnyRequestsInFlight()) server->Answer();  // what waits would never end
        client.reset();
        StoreFixture::TearDown();
    }
    // The cost steers only the handler; it is not passed to the server call. The car comes from
    // the fixture's player, not from the client's game data.
    TransactionHandler Buy(const CurrencyBundle& cost) {
        const auto reward = std::make_shared<CarItemReward>();
        reward->ItemDefinition = Get<CarEarnableDefinition>("intake");
        return TransactionHandler::Create(*client)
            .SetCost(cost)
            .SetProductAndOutcome(reward)
            .OnExecute([this] {
                return client->PurchaseFromBlackmarket(&OwnCar(), Get<CarEarnableDefinition>("intake"), false);
            })
            .OnSucceeded([this] { seen += "bought "; });
    }
    void Watch(TransactionHandler handler) {
        [](Transactions& test, TransactionHandler handler) -> Task<> {
            // The handler is a parameter and not a capture, because the lambda is a temporary and
            // its captures would be gone after the first wait. Ended waits without throwing, so
            // cancellation and failure can be told apart afterwards. A purchase that comes back
            // with a failure result, such as a declined offer, still counts as "ended ".
            const auto run = handler.Run();
            co_await run.Ended();
            run.MarkObserved();
            test.seen += run.WasCancelled() ? "dropped " : run.HasFailed() ? MessageOf(run.Failure()) : "ended ";
        }(*this, std::move(handler))
                                                                  .Forget();
    }
    // Through the presentation, as fast as the player can.
    void TapThrough() {
        // Gives up after 60 rounds, so a test may call it while the server still holds its answer
        // and go on afterwards.
        for (int i = 0; i < 60 && seen.find("ended") == std::string::npos; ++i) App::Pump(10), Tap({960, 40});
    }

    std::shared_ptr<SlowServer> server;
    Owned<GameServerClient> client;
};

TEST_F(Transactions, TwoPressesAreOnePurchase) {
    // The first run sends its call at once and keeps the purchase turn, so the second is cancelled
    // before it sends anything.
    Watch(Buy(Money("cash", 30)));
    Watch(Buy(Money("cash", 30)));
    EXPECT_EQ(TakeSeen(), "dropped ");
    EXPECT_THAT(server->Calls, testing::SizeIs(1));
    TapThrough();
    EXPECT_EQ(TakeSeen(), "");  // the server has not answered
    server->Answer();
    App::Pump(60);
    EXPECT_EQ(TakeSeen(), "bought ended ");
    // The finished purchase has given its turn back, so this one sends the second call.
    Watch(Buy(Money("cash", 30)));
    EXPECT_THAT(server->Calls, testing::SizeIs(2));
}

// What follows a purchase may take as long as it wants.
TEST_F(Transactions, TheNextPurchaseDoesNotWaitForTheEndOfTheLast) {
    const Completion<> followed;
    // The comma expression notes the success and then returns a task that stays open until
    // followed is set. The first run thus hangs in its success handler, with its turn already
    // given back.
    Watch(Buy(Money("cash", 30)).OnSucceeded([&] { return seen += "bought ", followed.Get(); }));
    server->Answer();
    for (int i = 0; i < 60 && seen.empty(); ++i) App::Pump(10), Tap({960, 40});
    EXPECT_EQ(TakeSeen(), "bought ");
    Watch(Buy(Money("cash", 10)));
    EXPECT_EQ(TakeSeen(), "");
    EXPECT_THAT(server->Calls, testing::SizeIs(2));
    // Completing it resumes the first run on the spot, so no pump is needed before the check.
    followed.TrySet();
    EXPECT_EQ(TakeSeen(), "ended ");
}

TEST_F(Transactions, ARefusalEndsTheCelebration) {
    Watch(Buy(Money("cash", 30)));
    App::Pump(30);
    // The refusal arrives while the presentation is already running, which has to go away without
    // reaching the success handler.
    server->Refuse(R"({ "errorId": "poor", "params": [] })");
    App::Pump(120);
    EXPECT_EQ(TakeSeen().find("bought"), std::string::npos);
    EXPECT_FALSE(FindText("Tap to continue"));
}

TEST_F(Transactions, WhatMayBeBoughtAlreadyIsCelebratedLater) {
    // In doubt, the server is asked before the presentation starts, so the taps before the answer
    // have nothing to finish. The single call at the end shows that the presentation does not send
    // the purchase again.
    Watch(Buy(Money("cash", 30)).SetIsInDoubt(true));
    TapThrough();
    server->Answer();
    App::Pump(60);
    EXPECT_EQ(TakeSeen(), "") << "it begins only now";
    TapThrough();
    EXPECT_EQ(TakeSeen(), "bought ended ");
    EXPECT_THAT(server->Calls, testing::SizeIs(1));
}

TEST_F(Transactions, WhatIsMissingIsOfferedForCredits) {
    // With 40 cash in the wallet 60 are missing, and the 30 credits cover the 25 asked. Accepting
    // leads to two calls in a row: first the offer, then the purchase itself, which is sent only
    // once the first is answered.
    Watch(Buy(Money("cash", 100)));
    App::Pump(60);
    EXPECT_TRUE(server->Calls.empty());
    TapText("25");  // credits, for 120 cash
    App::Pump(60);
    ASSERT_THAT(server->Calls, testing::SizeIs(1));
    EXPECT_EQ(server->Calls[0], "POST /game-logic/purchase/process-currency-offer");
    server->Answer();
    App::Pump(60);
    EXPECT_THAT(server->Calls, testing::SizeIs(2));
    server->Answer();
    TapThrough();
    EXPECT_EQ(TakeSeen(), "bought ended ");
}

TEST_F(Transactions, NobodyIsOfferedCreditsForCredits) {
    // Here too 60 cash are missing, but the outcome is nothing but credits, so no offer is looked
    // for.
    Watch(TransactionHandler::Create(*client)
              .SetCost(Money("cash", 100))
              .SetProductAndOutcome(std::make_shared<CurrencyReward>(Money("credit", 10))));
    App::Pump(60);
    EXPECT_FALSE(FindText("25"));
    EXPECT_TRUE(server->Calls.empty());
}

TEST_F(Transactions, ADeclinedOfferSpendsNothing) {
    Watch(Buy(Money("cash", 100)));
    App::Pump(60);
    // Going back declines the offer. That is a failure result and not an exception, hence "ended "
    // below.
    GlobalBack::Invoke();
    App::Pump(60);
    EXPECT_EQ(TakeSeen(), "ended ");
    EXPECT_TRUE(server->Calls.empty());
}

// For the small garage's car that costs nothing.
TEST_F(Transactions, EverythingIsUnlockedOnce) {
    // The car must be the client's own here, not the one OwnCar returns.
    auto& car = client->GameData().GetCar(Get<CarDefinition>("car"));
    const auto left = UnlockAllItemsScreen::Show(client.get(), &car);
    App::Pump(60);
    GlobalBack::Invoke();
    App::Pump(60);
    EXPECT_EQ(left.Result(), UnlockAllItemsScreen::Result::Cancelled);
    EXPECT_TRUE(server->Calls.empty());

    const auto bought = UnlockAllItemsScreen::Show(client.get(), &car);
    App::Pump(60);
    EXPECT_TRUE(FindText("Items still missing on this car: 2"));
    // The spot is read once, before the first tap, so that the second lands in the same place
    // whatever the first changes on the screen. One call must come of both.
    const auto at = MiddleOf(FindText("BUY")->Owner());
    Tap(at), Tap(at);
    App::Pump(60);
    EXPECT_EQ(server->Calls, std::vector<std::string>{"POST /game-logic/car/car/unlock-all-regular-items"});
    server->Answer();
    App::Pump(60);
    EXPECT_TRUE(FindText("CONTINUE"));
    GlobalBack::Invoke();
    App::Pump(60);
    EXPECT_EQ(bought.Result(), UnlockAllItemsScreen::Result::Buy);
}

TEST_F(Transactions, AnApprovalKeepsTheTurnUntilItGoes) {
    const auto ask = [&] { return TransactionPreApprovalHandler::Create(*client, Money("cash", 10)).Run(); };
    // The turn belongs to the approval object: while it lives, asking again throws Cancelled, and
    // reset frees it. The approval in the last MayProceed check is a temporary, so its turn is
    // free again by the end of that statement.
    auto approval = ask().Result();
    EXPECT_TRUE(approval->MayProceed());
    EXPECT_THROW(ask().Result(), Cancelled);
    approval.reset();
    EXPECT_TRUE(ask().Result()->MayProceed());

    // The wallet has 30 credits, so 31 leave a shortfall of 1.
    const auto refused = TransactionPreApprovalHandler::Create(*client, Money("credit", 31)).Run().Result();
    ASSERT_TRUE(refused->As<InsufficientCurrencyResult>());
    EXPECT_EQ(refused->As<InsufficientCurrencyResult>()->Shortfall.AmountOf(Get<CurrencyDefinition>("credit")), 1);
}

}  // namespace
