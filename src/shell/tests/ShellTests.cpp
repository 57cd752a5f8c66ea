// The header bar and the ready-made dialogs, over the game's own content and a player who is signed in.
#include "backend/tests/TestClient.h"
#include "engine/core/Waits.h"
#include "engine/services/Browser.h"
#include "engine/tests/InterfacePicture.h"
#include "foundation/InstancingStage.h"
#include "gamedata/authoring/GameDatabaseReader.h"
#include "shell/CommonInboundLinkGameNavHandler.h"
#include "shell/HeaderBar.h"
#include "shell/MusicWidget.h"
#include "shell/Openers.h"
#include "shell/QvrSilentRebootException.h"
#include "shell/UiHelper.h"
#include "shell/UsernameDisplay.h"
#include "ui/CommonTemplates.h"
#include "ui/Dialog.h"
#include "ui/GlobalBack.h"
#include "ui/tests/ViewFixture.h"
#include "world/sound/MusicPlayer.h"

namespace {

class ShellTests : public ViewFixture {
protected:
    void SetUp() override {
        ViewFixture::SetUp();
        _database.reset(GameDatabaseReader::ReadFolder("content/definitions"));
        GameDatabase::SetCurrent(_database.get());
        server.emplace();
        server->Answers("POST /access/start-new-session", R"({"sessionId":"s1","mailboxStats":{"unreadCount":3},
            "gameData":{"wallet":{"currencyBundle":{"contents":[{"currencyDefinitionId":"cur_cash","amount":48250}]}}}})");
        server->Wait(server->client->StartSession());
        bar = &InstancingStage::InstantiateUi(CommonTemplates::Ui().HeaderBar.Get());
        HeaderBar::SetInstance(bar.Get());
        bar->BindGameServerClient(*server->client);
        Openers::All() = {};
        Openers::All().Store = [this](auto, Ref<CurrencyDefinition> highlighted, CancelToken ct) {
            return Show("store" + (highlighted ? ":" + highlighted->GetId() : ""), std::move(ct));
        };
        Openers::All().Mailbox = [this](auto, CancelToken ct) { return Show("mailbox", std::move(ct)); };
    }
    void TearDown() override {
        Openers::All() = {};
        server.reset();
        ViewFixture::TearDown();
        _database.reset();
    }
    Task<> Show(std::string name, CancelToken ct) {
        seen += "+" + name + " ";
        co_await WaitUntilCancelled(std::move(ct));
        seen += "-" + name + " ";
    }

    // What of the bar players see, from the left.
    std::string Seen() {
        App::Pump(30);
        std::string parts;
        for (const char* part : {"Back", "Cash", "Store", "Mail"})
            if (const auto* object = bar->Owner().FindChild(std::string("Safe/Bar/") + part);
                object->ActiveInHierarchy())
                parts += std::string(part) + " ";
        return parts;
    }
    void TapPart(const char* path) {
        App::Pump(40);
        Tap(MiddleOf(*bar->Owner().FindChild(std::string("Safe/Bar/") + path)));
    }
    // Set UI_PICTURES to a folder to look at it.
    static void Save(const std::string& name) {
        App::Pump(60);
        if (const char* folder = std::getenv("UI_PICTURES"))
            InterfacePicture(Colour::FromHex(0x0A0F1F)).Save(std::string(folder) + "/" + name + ".png");
    }
    static HeaderBarShowRequestBuilder Wish() { return HeaderBarShowRequestBuilder::Create(); }
    static Ref<CurrencyDefinition> Cash() { return GameDatabase::First<CurrencyTypes>().Cash; }

    std::optional<TestClient> server;
    Ref<HeaderBar> bar;

private:
    Owned<GameDatabase> _database;
};

TEST_F(ShellTests, TheNewestWishDecidesAboutTheHeaderBar) {
    EXPECT_EQ(Seen(), "");
    auto garage = Wish().WithStoreButton().WithMailButton().ShowScope();
    EXPECT_EQ(Seen(), "Cash Store Mail ");
    EXPECT_TRUE(FindText("48,250"));
    Save("header_garage");
    EXPECT_TRUE(FindText("3"));
    auto paint = Wish().WithStoreButton().AddBackHandler([] {}).ShowScope();
    EXPECT_EQ(Seen(), "Back Cash Store ");
    {
        const auto race = bar->HideScope();
        EXPECT_EQ(Seen(), "");
    }
    paint.Dispose();
    EXPECT_EQ(Seen(), "Cash Store Mail ");
    bar->ClearAndReset();
    garage.Dispose();  // nothing is left of it
    EXPECT_EQ(Seen(), "");
}

TEST_F(ShellTests, TheWayBackIsTakenOnce) {
    const auto outer = GlobalBack::BackHandlerScope([this] { seen += "outer "; });
    BackAction answer = BackAction::Ignored;
    const auto screen = Wish().AddBackHandler([&] { return seen += "back ", answer; }).ShowScope();
    TapPart("Back");
    EXPECT_EQ(Seen(), "Back Cash ");
    answer = BackAction::Consumed;
    GlobalBack::Invoke();
    EXPECT_EQ(Seen(), "Cash ");
    App::Pump(60);
    GlobalBack::Invoke();  // it does not fall through to what lies behind
    EXPECT_EQ(TakeSeen(), "back back ");
}

TEST_F(ShellTests, BalancesAndButtonsOpenTheStoreAndTheMailbox) {
    const auto garage = Wish().WithStoreButton().WithMailButton().ShowScope();
    TapPart("Store");
    TapPart("Cash");
    EXPECT_EQ(TakeSeen(), "+store -store +store:cur_cash ");
    TapPart("Mail");
    UiHelper::CloseAllOverlays();
    EXPECT_EQ(TakeSeen(), "+mailbox -store:cur_cash -mailbox ");
    const auto offer =
        Wish().WithWalletClickHandler([this](const auto& currency) { seen += currency->GetId(); }).ShowScope();
    TapPart("Cash");
    EXPECT_EQ(TakeSeen(), "cur_cash");
}

class Checkout final : public Component, public IHeaderBarDynamicContent {
public:
    std::string* seen = nullptr;
    void OnDestroyHeaderBarDynamicContent() override { *seen += "gone "; }
};

TEST_F(ShellTests, ALinkClosesWhatTheOneBeforeItHasOpened) {
    InboundLinkManager::InitOnLoad(GameInboundLinks());
    Openers::All().PhotoShare = [this](auto, std::string id, CancelToken ct) { return Show(id, std::move(ct)); };
    Openers::All().NewsFeed = [this](auto, auto, CancelToken ct) { return Show("news", std::move(ct)); };
    const ProceedTcs proceed;
    auto links = CommonInboundLinkGameNavHandlerBuilder::Create(proceed, *server->client).Build();
    for (const char* link : {"mailbox", "p/a1", "p/a2", "news-feed"})
        InboundLinkManager::TryHandleInboundLink(std::string("play-qvr://x/") + link);
    EXPECT_EQ(TakeSeen(), "+mailbox -mailbox +a1 -a1 +a2 -a2 +news ");
    InboundLinkManager::TryHandleInboundLink("play-qvr://x/b/b1");
    EXPECT_EQ(RequestAs<GarageNavReq>(proceed.Get().Result())->BuildShareId, "b1");
    EXPECT_EQ(TakeSeen(), "-news ");
}

TEST_F(ShellTests, ScreensPutTheirOwnIntoTheBar) {
    const auto screen = Wish().ShowScope();
    App::Pump(30);
    const auto add = [&](const char* name) {
        auto group = bar->CreateDynamicContentGroup();
        auto& content = Make("ui/kit/Button");
        content.SetName(name);
        content.AddComponent<Checkout>().seen = &seen;
        group.AddContent(content);
        return std::pair(std::move(group), Ref(&content));
    };
    auto [missions, missionsButton] = add("Missions");
    auto [checkout, checkoutButton] = add("Checkout");
    EXPECT_FALSE(missionsButton->ActiveInHierarchy());
    EXPECT_TRUE(checkoutButton->ActiveInHierarchy());
    Save("header_content");
    {
        const auto dialog = Wish().HidingAnyDynamicContent().ShowScope();
        EXPECT_FALSE(checkoutButton->ActiveInHierarchy());
    }
    checkout.Dispose();
    EXPECT_EQ(TakeSeen(), "gone ");
    EXPECT_FALSE(checkoutButton);
    EXPECT_TRUE(missionsButton->ActiveInHierarchy());
}

TEST_F(ShellTests, NothingInTheBarJumps) {
    const auto garage = Wish().WithStoreButton().ShowScope();
    auto group = bar->CreateDynamicContentGroup();
    auto& missions = Make("ui/kit/Button");
    group.AddContent(missions);
    App::Pump(60);
    const auto endOf = [&](SceneObject& part) {
        const auto& rectangle = *RectTransform::On(part);
        return rectangle.WorldCorners()[2].x + rectangle.Shift().x;
    };
    auto& row = *missions.Parent();
    const float cash = endOf(*bar->Owner().FindChild("Safe/Bar/Cash")), before = endOf(row);
    constexpr float room = 96 + 12;  // that mail takes
    const auto change = [&](const char* what) {
        for (int frame = 0; frame < 60; ++frame) {
            const float last = endOf(row);
            App::Pump(1);
            EXPECT_LT(std::abs(endOf(row) - last), room * 0.6f) << what << ", frame " << frame;
            EXPECT_EQ(endOf(*bar->Owner().FindChild("Safe/Bar/Cash")), cash) << what;
        }
    };
    {
        const auto mail = Wish().WithStoreButton().WithMailButton().ShowScope();
        change("mail comes");
        EXPECT_NEAR(endOf(row), before - room, 1);
    }
    change("mail goes");
    EXPECT_NEAR(endOf(row), before, 1);
}

TEST_F(ShellTests, TitlesTakeTheRoomBesideTheBalances) {
    const auto header = Wish().WithStoreButton().AddBackHandler([] {}).ShowScope();
    auto& screen = SceneObject::Create("Screen");
    screen.AddComponent<Canvas>();
    screen.AddComponent<CanvasScaler>();
    auto& words = *Instantiate(Assets::LoadNow<Template>("ui/store/ScreenTitle").Root(), &screen).GetComponent<Label>();
    const auto& cash = *RectTransform::On(*bar->Owner().FindChild("Safe/Bar/Cash"));
    words.SetText("PAINT");
    App::Pump(40);
    const float usual = cash.Size().x;
    for (const char* title : {"PAINT", "A TITLE THAT IS LONGER THAN ANY OTHER ONE IN THE WHOLE GAME"}) {
        words.SetText(title);
        App::Pump(3);
        const float end = words.Rectangle().WorldCorners()[3].x, begin = cash.WorldCorners()[0].x;
        EXPECT_LT(end, begin) << title;
    }
    EXPECT_LT(cash.Size().x, usual) << "balances draw together";
}

TEST_F(ShellTests, FailuresThatPlayersCanRead) {
    const auto mails = "GET /account/mailbox/mail";
    const auto attempt = [&] {
        App::Pump(60);  // the dialog before it is gone
        return UiHelper::Attempt(server->client->RetrieveAllMail());
    };
    EXPECT_TRUE(server->Wait(attempt()));

    server->Answers(mails, TestClient::Refusal(R"({"errorId":"nobody <b>knows</b>"})"));
    const auto refused = attempt();
    server->WaitUntilTrue([] { return FindText("Something went wrong.\n\nUnknown Error Id: nobody <b>knows</b>"); });
    App::Pump(60);
    GlobalBack::Invoke();
    EXPECT_FALSE(server->Wait(refused));

    server->Answers(mails, {.body = "{}", .isCutOff = true});
    const auto cut = attempt();
    TapText("OK");
    EXPECT_FALSE(server->Wait(cut));

    server->Answers(mails, TestClient::Refusal(R"({"errorId":"old","requireClientReboot":true})"));
    const auto outdated = attempt();
    TapText("OK");
    EXPECT_THROW(server->Wait(outdated), QvrSilentRebootException);

    server->Answers(mails, {500, ""});
    EXPECT_THROW(server->Wait(attempt()), RestApiException);  // no dialog: the run's own tells of it

    for (const int full : {ENOSPC, EDQUOT}) {
        const std::system_error failure(full, std::generic_category());
        const auto told = UiHelper::ShowErrorForException(std::make_exception_ptr(failure));
        server->WaitUntilTrue(
            [] { return FindText("The disk is full, so that was not saved. Make some room and try again."); });
        TapText("OK");
        server->Wait(told);
    }
    const std::filesystem::filesystem_error forbidden("", "/home/mio/Pictures/car.png",
                                                      {EACCES, std::generic_category()});
    const auto told = UiHelper::ShowErrorForException(std::make_exception_ptr(forbidden));
    server->WaitUntilTrue([] {
        return FindText(
            "The game may not write to its folder, /home/mio/Pictures. Allow it to, then carry on. Nothing of yours is "
            "lost.");
    });
    TapText("OK");
    server->Wait(told);
}

TEST_F(ShellTests, WhoCannotPayReadsItAndFindsTheStore) {
    const auto check = [&](int amount) { return UiHelper::AffordCheck(server->client, Cash()->CreateBundle(amount)); };
    EXPECT_TRUE(server->Wait(check(48250)));
    const auto poor = check(48251);
    Save("dialog_poor");
    TapText("OK");
    EXPECT_FALSE(server->Wait(poor));
    EXPECT_EQ(TakeSeen(), "+store:cur_cash ");
}

TEST_F(ShellTests, TheBackKeyCancelsUnlessThatLosesSomething) {
    const auto ask = [](UiHelper::Safe safe) {
        return UiHelper::RequestConfirmation({.Body = "Leave?"}, safe, UiHelper::DialogTheme::Warning);
    };
    const auto yes = ask(UiHelper::Safe::Cancel);
    TapText("OK");
    EXPECT_TRUE(server->Wait(yes));
    for (const auto safe : {UiHelper::Safe::Ok, UiHelper::Safe::Cancel, UiHelper::Safe::OnlyOk}) {
        App::Pump(60);
        const auto back = ask(safe);
        App::Pump(60);
        GlobalBack::Invoke();
        EXPECT_EQ(server->Wait(back), safe == UiHelper::Safe::OnlyOk);
    }
}

TEST_F(ShellTests, NamesOfPlayersAreNoMarks) {
    auto& name = *Write(R"({
        "name": "Name", "rect": {}, "Label": {},
        "UsernameDisplay": { "UsernameText": ".", "DeveloperBadgeSpriteName": "customise" }
    })")
                      .GetComponent<UsernameDisplay>();
    name.SetWithFlair("<size=900>Mio", {.DeveloperBadge = true});
    auto& label = *name.Owner().GetComponent<Label>();
    EXPECT_EQ(label.VisibleText().substr(label.VisibleText().find('<')), "<size=900>Mio");
    EXPECT_TRUE(label.Text().starts_with("<sprite name=customise> "));
}

TEST_F(ShellTests, ATrackWithoutAPageLeadsNowhere) {
    std::vector<std::string> opened;
    const auto system = Browser::Opener;
    Browser::Opener = [&](const std::string& url) { return opened.push_back(url), true; };
    auto& silent = SceneObject::Create("Player");
    silent.SetActive(false);
    auto& player = silent.AddComponent<MusicPlayer>();
    MusicPlayer::SetInstance(&player);
    auto& widget = *Make<MusicWidget>("ui/shell/MusicWidget").Owner().GetComponent<Button>();
    EXPECT_TRUE(FindText("No music"));
    auto& list = Assets::LoadNow<TrackList>("music/tracks");
    Track linked = list.Tracks.at(1);
    linked.Link = "https://example.org/teal";
    player.OnTrackChanged(&linked);
    EXPECT_TRUE(FindText("Teal Motorway"));
    Save("music");
    widget.OnClick(), App::Pump(3);
    player.OnTrackChanged(&list.Tracks.at(0));
    widget.OnClick(), App::Pump(3);
    EXPECT_EQ(opened, std::vector<std::string>{"https://example.org/teal"});
    Browser::Opener = system;
    Assets::Release(&list);
}

}  // namespace
