// The screens of the store over the game's own content, used as players do, with a server that answers over a real
// connection.
#include "app/links/InboundLinkManager.h"
#include "backend/tests/TestClient.h"
#include "engine/controls/Focus.h"
#include "engine/input/Devices.h"
#include "engine/ui/HitTest.h"
#include "foundation/InstancingStage.h"
#include "gamedata/authoring/GameDatabaseReader.h"
#include "gamedata/json/JsonSerialisation.h"
#include "shell/HeaderBar.h"
#include "shell/Openers.h"
#include "shell/exhibits/SamplePlayer.h"
#include "store/TrackPresenter.h"
#include "store/TransactionHandler.h"
#include "store/TransactionPreApprovalHandler.h"
#include "store/mail/MailboxScreen.h"
#include "store/rewards/RewardPresenterScreen.h"
#include "store/screens/MusicPlayerScreen.h"
#include "store/screens/NewsFeedScreen.h"
#include "store/screens/StoreScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/GlobalBack.h"
#include "ui/tests/ViewFixture.h"
#include "world/sound/MusicPlayer.h"

namespace {

// Gives the tests the game database from content/definitions, a sample player with 50,000 cash,
// and a header bar bound to a client whose test server has prepared answers. Tests register
// answers, act through taps, keys or direct calls, and let frames and real time pass until a text
// or state appears. Taking the record of calls empties it, so a test sees the requests made since
// it was last taken.
class StoreScreens : public ViewFixture {
protected:
    void SetUp() override {
        ViewFixture::SetUp();
        _database.reset(GameDatabaseReader::ReadFolder("content/definitions"));
        GameDatabase::SetCurrent(_database.get());
        server.emplace();
        auto player = SamplePlayerData();
        player.Wallet = JsonSerialisation::Deserialize<WalletDto>(Wallet(50'000));
        // The answer must be in place before StartSession asks for it.
        server->Answers("POST /access/start-new-session",
                        R"({ "sessionId": "s1", "gameData": )" + JsonSerialisation::Serialise(player) + "}");
        server->Wait(server->client->StartSession());
        HeaderBar::SetInstance(&InstancingStage::InstantiateUi(CommonTemplates::Ui().HeaderBar.Get()));
        HeaderBar::Instance()->BindGameServerClient(*server->client);
        server->Calls();
    }
    void TearDown() override {
        // The client goes first and the database last, because player data and screens refer to
        // definitions in it.
        server.reset();
        ViewFixture::TearDown();
        _database.reset();
    }

    // Replies carry whole balances, not changes: Wallet(52'000) means 52,000 cash after a reward
    // of 2,000.
    static std::string Wallet(int cash, int passes = 3) {
        return R"({ "currencyBundle": { "contents": [
            { "currencyDefinitionId": "cur_cash", "amount": )" +
               std::to_string(cash) + R"( }, { "currencyDefinitionId": "cur_pass", "amount": )" +
               std::to_string(passes) + " }] } }";
    }
    // With cash 0 nothing is attached, and by default no reward is waiting.
    static std::string Letter(const char* id, const char* subject, bool isRead, int cash = 0, bool isCollected = true) {
        MailDto mail{.Id = Uuid(id), .Content = {.Subject = subject}, .Read = isRead};
        mail.RewardsAwaitingCollection = !isCollected;
        if (cash > 0)
            mail.Content.AttachedRewards.push_back(
                std::make_shared<CurrencyReward>(GameDatabase::First<CurrencyTypes>().Cash->CreateBundle(cash)));
        return JsonSerialisation::Serialise(mail);
    }
    // What was asked of the server that has to do with it.
    std::vector<std::string> Calls(std::string_view word) {
        // This empties the server's record, so calls that lack the word are lost to later checks
        // as well.
        auto calls = server->Calls();
        std::erase_if(calls, [&](const auto& call) { return !call.contains(word); });
        return calls;
    }
    // Through presentations and dialogs, as fast as the player can.
    void TapUntil(const std::function<bool()>& isMet) {
        // The server answers in real time, so frames alone are not enough: up to 500 rounds run
        // ten frames and sleep a millisecond each.
        for (int i = 0; i < 500 && !isMet(); ++i) {
            App::Pump(10);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            if (FindText("Tap to continue")) Tap({960, 40});
        }
        EXPECT_TRUE(isMet());
    }
    void WaitFor(std::string_view text) {
        // Up to 5000 rounds with 300 microseconds of sleep give the text at least 1.5 seconds to
        // come.
        for (int i = 0; i < 5000 && !FindText(text); ++i) {
            App::Pump();
            std::this_thread::sleep_for(std::chrono::microseconds(300));
        }
        // A fatal check in a helper leaves just the helper: the test itself goes on after a
        // failure.
        ASSERT_TRUE(FindText(text)) << text << " does not come, but " << Texts();
        App::Pump(60);
    }
    static std::string Texts() {
        std::string texts;
        for (auto* label : Scenes::FindAll<Label>()) texts += label->VisibleText() + "|";
        return texts;
    }
    static bool Shows(std::string_view text) {
        // Thirty frames pass before the look, so a text also has time to go where a test expects
        // false.
        App::Pump(30);
        return FindText(text);
    }

    std::optional<TestClient> server;

private:
    Owned<GameDatabase> _database;
};

TEST_F(StoreScreens, ALetterPaysOnceAndGoesWhenItIsRead) {
    const auto waiting = Letter("m2", "Fog", true, 2000, false);
    server->Answers("GET /account/mailbox/mail",
                    R"({ "mails": [)" + Letter("m1", "Welcome", true) + "," + waiting + "] }");
    const auto collect = "POST /account/mailbox/mail/m2/collect-rewards";
    // The reply is cut off, so the client cannot know whether the reward was paid.
    server->Answers(collect, {.body = "{}", .isCutOff = true});

    HeaderBar::Instance()->OpenMailbox();
    WaitFor("1 to 2 of 2");
    EXPECT_TRUE(FindText("Pick a letter."));
    TapText("Fog");
    WaitFor("COLLECT");
    // As long as the reward waits, the letter cannot be deleted.
    EXPECT_FALSE(Shows("Delete"));
    server->Calls();

    // The connection breaks: the player is told, and the letter keeps what is in it.
    TapText("COLLECT");
    TapUntil([] { return FindText("OK"); });
    TapText("OK");
    WaitFor("COLLECT");
    // Removes the failed request from the record, so that the check below covers the second try
    // alone.
    server->Calls();

    // Replaces the broken answer. The letter now comes back as collected, and the wallet holds
    // 50,000 + 2,000.
    server->Answers(collect, R"({ "mail": )" + Letter("m2", "Fog", true, 2000) +
                                 R"(, "gameDataUpdate": { "updatedWallet": )" + Wallet(52'000) + "}}");
    // The position is kept for both taps, because the button may change after the first. Two quick
    // taps must lead to one request.
    const auto at = MiddleOf(FindText("COLLECT")->Owner());
    Tap(at), Tap(at);
    // Delete may appear while the reward is still being presented, so both conditions are needed.
    TapUntil([] { return FindText("Delete") && Scenes::FindAll<RewardPresenterScreen>().empty(); });
    EXPECT_THAT(Calls("collect"), testing::ElementsAre(collect));
    EXPECT_TRUE(Shows("52,000"));

    server->Answers("DELETE /account/mailbox/mail/m2", "{}");
    TapText("Delete");
    WaitFor("1 to 1 of 1");
    EXPECT_TRUE(FindText("Pick a letter."));
    GlobalBack::Invoke();
    server->WaitUntilTrue([] { return !FindText("Welcome"); });
}

TEST_F(StoreScreens, AMailboxThatCannotBeReadSaysSoAndCloses) {
    server->Answers("GET /account/mailbox/mail", TestServer::Reply{503, ""});
    const auto mailbox = MailboxScreen::Show(server->client);
    WaitFor("OK");
    // The task lasts as long as the message is up and ends after it is dismissed.
    EXPECT_FALSE(mailbox.IsDone());
    Tap(MiddleOf(FindText("OK")->Owner()));
    TapUntil([&] { return mailbox.IsDone(); });
}

TEST_F(StoreScreens, TheStoreSellsOneThingAtATime) {
    HeaderBar::Instance()->OpenStore(GameDatabase::First<CurrencyTypes>().ContractTokens);
    App::Pump(60);
    const auto& cards = Scenes::FindAll<SingleCurrencyRegularPurchaseDisplay>();
    EXPECT_EQ(cards.size(), GameDatabase::GetAllElements<SingleCurrencyRegularPurchase>().size());
    for (const auto* card : cards) EXPECT_TRUE(card->Purchase());
    auto& shelf = *Scenes::FindAll<ScrollRect>().at(0);
    EXPECT_GT(shelf.HorizontalNormalisedPosition(), 0.9f);
    // Moves the store that is already open from the contract tokens at the right end to the race
    // passes at the left end.
    HeaderBar::Instance()->Owner().FindChild("Safe/Bar/RacePass")->GetComponent<Button>()->OnClick();
    App::Pump(60);
    EXPECT_LT(shelf.HorizontalNormalisedPosition(), 0.1f);

    // For 15,000 of the 50,000 cash.
    const auto buy = "POST /game-logic/purchase/currency-bundle/v2/store_credit_s";
    server->Answers(buy, TestClient::Refusal(R"({ "errorId": "closed" })"));
    // Calls the handler directly, so the card need not be in view for a tap.
    const auto press = [&] {
        for (auto* card : cards)
            if (card->Purchase()->GetId() == "store_credit_s") card->OnPurchaseClick(card->Purchase());
    };
    // Two presses in a row must give, after one Yes, a single request.
    press(), press();
    WaitFor("Buy this?");
    EXPECT_THAT(Texts(), testing::HasSubstr("Credits: 10 "));
    EXPECT_THAT(Texts(), testing::HasSubstr("Price: 15,000 "));
    TapText("Yes");
    TapUntil([] { return FindText("OK"); });
    TapText("OK");
    App::Pump(60);
    EXPECT_THAT(Calls("purchase"), testing::ElementsAre(buy));
    EXPECT_TRUE(FindText("50,000"));

    // The new balance is 50,000 - 15,000 and comes from the reply, which replaces the refusal.
    server->Answers(buy, R"({ "gameDataUpdate": { "updatedWallet": )" + Wallet(35'000) + "}}");
    press();
    TapText("Yes");
    TapUntil([] { return FindText("35,000") && Scenes::FindAll<RewardPresenterScreen>().empty(); });
    EXPECT_THAT(Calls("purchase"), testing::ElementsAre(buy));
    HeaderBar::Instance()->CloseStore();
    server->WaitUntilTrue([] { return Scenes::FindAll<StoreScreen>().empty(); });
}

// Through a window in the dark, with its rank beside it, until the player goes on.
TEST_F(StoreScreens, ABoughtCarIsSeenWhereItStands) {
    const auto item = std::make_shared<EarnableItemRewardStageInput>();
    item->EarnedItem = GameDatabase::Lookup<EarnableDefinition>("rasuno");
    const auto shown =
        RewardPresenterScreenBuilder::Create(server->client->GameData(), {item}).WithoutBlackout().Show();
    WaitFor("Tap to continue");
    EXPECT_TRUE(Shows("RASUNO") && Shows("/300"));
    TapUntil([&] { return shown.IsDone(); });
}

TEST_F(StoreScreens, WhoCannotPayAtAllIsLedToTheStore) {
    const auto& cash = GameDatabase::First<CurrencyTypes>().Cash;
    // One more than the 50,000 in the wallet, so the smallest possible shortfall is tested.
    const auto run = TransactionHandler::Create(*server->client).SetCost(cash->CreateBundle(50'001)).Run();
    TapText("OK");
    EXPECT_FALSE(server->Wait(run)->As<SuccessfulTransactionResult>());
    App::Pump(60);
    EXPECT_EQ(Scenes::FindAll<StoreScreen>().size(), 1u);
    EXPECT_TRUE(Calls("purchase").empty());
}

TEST_F(StoreScreens, WhereMoneyIsMissingKeysBeginInTheStore) {
    const auto& cash = GameDatabase::First<CurrencyTypes>().Cash;
    const auto asked = TransactionPreApprovalHandler::Create(*server->client, cash->CreateBundle(50'001)).RunOrTell();
    WaitFor("Not enough cash. A money contract will fix that.");
    TapText("OK");
    App::Pump(60);
    // Press and release are written apart with frames between them, so that both are seen as
    // input.
    Devices::Write("<Keyboard>/downArrow", 1), App::Pump(1);
    Devices::Write("<Keyboard>/downArrow", 0), App::Pump(20);
    ASSERT_TRUE(Focus::Selected());
    const auto* card = Focus::Selected()->Owner().GetInParents<SingleCurrencyRegularPurchaseDisplay>();
    ASSERT_TRUE(card);
    // The store opened at cash, where HighlightCurrencySection gave the first card the first
    // focus.
    EXPECT_EQ(card->Purchase()->GetId(), "store_cash_s");
    // The request stays open while the player is in the store. Nothing is bought there, so closing
    // it ends in the insufficient result.
    EXPECT_FALSE(asked.IsDone());
    HeaderBar::Instance()->CloseStore();
    EXPECT_TRUE(server->Wait(asked)->As<InsufficientCurrencyResult>());
}

TEST_F(StoreScreens, WithoutNewsTheFeedSaysSo) {
    const auto shown = NewsFeedScreenBuilder::Create().Show();
    WaitFor("No news right now.");
    HeaderBar::Instance()->InvokeBack();
    server->Wait(shown);
}

TEST_F(StoreScreens, NewsLeadOn) {
    // The builder gets pointers to these items, so they have to live until the feed has closed.
    NewsItem fresh, old;
    fresh.Title = "Fresh", fresh.Category = NewsCategory::Features, fresh.DeepLinkUrl = "play-qvr://mailbox";
    old.Title = "Old";
    const auto shown = NewsFeedScreenBuilder::Create().WithNewItems({&fresh}).WithOldItems({&old}).Show();
    App::Pump(60);
    EXPECT_THAT(Texts(), testing::HasSubstr("Features|Fresh|"));
    EXPECT_THAT(Texts(), testing::HasSubstr("New|Show me|"));
    EXPECT_THAT(Texts(), testing::HasSubstr("General|Old|"));
    TapText("Show me");
    // Following the link closes the feed. Nothing takes the link up here, so it stays among the
    // unhandled ones.
    server->Wait(shown);
    EXPECT_EQ(InboundLinkManager::UnhandledInboundLinks().size(), 1u);
}

TEST_F(StoreScreens, NewsAreNewOnce) {
    const auto pictures = {"quillan", "saffi", "tarnhook", "hexabel"};
    // Blank textures serve as the pictures of these names; they are removed at the end, so that
    // later tests do not find them.
    for (const std::string name : pictures)
        Assets::Add("pictures/loading/" + name, Object::New<Texture>(TextureShape{}));
    const Ref<GameServerClient> client = &*server->client;
    // As if the player had not looked before. The first showing then counts as a look, and the
    // second finds nothing new.
    client->NewsFeedState().LastLook = NoDate;
    for (const bool areNew : {true, false}) {
        const auto shown = Openers::All().NewsFeed(client, 1, {});
        App::Pump(60);
        EXPECT_TRUE(FindText("NEWS"));
        EXPECT_EQ(FindText("New") != nullptr, areNew);
        HeaderBar::Instance()->InvokeBack();
        server->Wait(shown);
    }
    for (const std::string name : pictures) Assets::Remove("pictures/loading/" + name);
}

TEST_F(StoreScreens, ATracksCardLiesOverNothing) {
    const Track track{.Name = "First"};
    auto& contract = Write(R"({ "rect": { "top": 100, "width": 600, "height": 300 }, "Plate": {} })");
    MusicPlayerScreen::Show(track, {}).Forget();
    EXPECT_TRUE(Shows("First"));
    // 150 is half the height of the plate, so the card's middle has to lie outside it.
    EXPECT_LT(MiddleOf(FindText("First")->Owner()).y, MiddleOf(contract).y - 150);
    auto& result = Write(R"({ "rect": { "bottom": 0, "width": 1800, "height": 900 }, "Plate": {} })");
    App::Pump(30);
    EXPECT_FALSE(FindText("First")) << "more important things may come over it";
    MusicPlayerScreen::Show(track, {}).Forget();
    App::Pump(60);
    const auto* card = FindText("First");
    // The card exists and keeps its label while it waits, so its visibility is judged by alpha.
    EXPECT_EQ(CanvasGroup::AlphaOf(card->Owner()), 0) << "without room it waits";
    EXPECT_TRUE(HitTest::Topmost(MiddleOf(card->Owner()))->IsChildOf(result)) << "and takes no press meanwhile";
    // With the plate gone, the waiting card comes up without another Show.
    Destroy(&result);
    App::Pump(60);
    EXPECT_EQ(CanvasGroup::AlphaOf(card->Owner()), 1);
}

TEST_F(StoreScreens, EachTrackIsAnnouncedOnce) {
    auto& silent = SceneObject::Create("Player");
    silent.SetActive(false);
    auto& player = silent.AddComponent<MusicPlayer>();
    // Must come before PresentScope, which gives back an empty scope when there is no player.
    MusicPlayer::SetInstance(&player);
    // Present compares addresses, not names, so these three objects have to stay in place for the
    // whole test.
    const Track first{.Name = "First"}, second{.Name = "Second"}, third{.Name = "Third"};
    auto cruise = TrackPresenter::PresentScope({});
    player.OnTrackChanged(&first);
    EXPECT_TRUE(Shows("First"));
    player.OnTrackChanged(&second);
    EXPECT_TRUE(Shows("Second"));
    EXPECT_FALSE(FindText("First"));
    {
        // Taking the scope closes the card for Second, and Third is dropped while it lasts.
        const auto settings = TrackPresenter::SuppressScope();
        EXPECT_FALSE(Shows("Second"));
        player.OnTrackChanged(&third);
        EXPECT_FALSE(Shows("Third"));
    }
    // Second is still the last presented track, because Third was not recorded, so First counts as
    // a change.
    player.OnTrackChanged(&first);
    EXPECT_TRUE(Shows("First"));
    server->WaitUntilTrue([] { return !FindText("First"); });  // it goes by itself
    // First is now the last presented track, so it stays quiet even after its card has gone.
    player.OnTrackChanged(&first);
    EXPECT_FALSE(Shows("First"));
    cruise.Dispose();
    // Second differs from the last presented track; it is the ended subscription that keeps it
    // quiet.
    player.OnTrackChanged(&second);
    EXPECT_FALSE(Shows("Second"));
}

}  // namespace
