// The chat as players see it: channels, lines that come and go, the bubble, and what hostile writers get out of it.
#include "app/links/GameInboundLinks.h"
#include "contracts/tests/ContractsFixture.h"
#include "engine/controls/Focus.h"
#include "realtime/ChatHub.h"
#include "realtime/SampleChat.h"
#include "realtime/chat/ChatBubbleScreen.h"
#include "realtime/chat/ChatHubControls.h"
#include "shell/UiHelper.h"
#include "ui/HotKey.h"

namespace {

using enum SystemMessageType;
using State = RealtimeConnectionState;

// A name, a gap, and what was written.
std::string Said(const char* name, const std::string& text) { return std::string(name) + "\uFFFC" + text; }
// The id is made from the name, so two calls with one name mean the same player.
PlayerMetadata Player(const char* name) { return {false, Uuid(name), name, {}}; }

// Runs the hub on a session whose transport is silent. What is said comes from the two sample
// channels, which the tests feed by hand and which record what was sent and reported.
class Chat : public ContractsFixture {
protected:
    void SetUp() override {
        ContractsFixture::SetUp();
        // The session is built from the client of the base fixture and then handed to the hub as a
        // plain pointer. That fixes the order here, and its reverse in TearDown.
        _session = MakeOwned<SessionClients>(*client, std::shared_ptr(MakeOwned<SilentTransport>()));
        _hub = ChatHub::InstantiateScope(_session.get());
    }
    void TearDown() override {
        // The hub goes first, and two frames pass while its session is still there for whatever is
        // left of it to finish.
        _hub = {};
        App::Pump(2);
        _session.reset();
        ContractsFixture::TearDown();
    }
    static std::string Lines(const SceneObject& feed) {
        std::string lines;
        for (auto* label : feed.GetAllInChildren<Label>()) lines += label->VisibleText() + "|";
        return lines;
    }
    // The tab that looks chosen.
    static std::string OpenTab() {
        // Joins the names of the tabs whose "Selected" part is active. If two looked chosen at
        // once, both names would come out and the comparison would fail.
        std::string names;
        for (const auto* tab : Scenes::FindAll<ChatChannelToggle>())
            for (const auto* part : tab->Owner().Children())
                if (part->Name() == "Selected" && part->ActiveInHierarchy())
                    names += tab->Owner().GetAllInChildren<Label>().front()->VisibleText();
        return names;
    }
    static void LetViewsSettle() { App::Pump(60); }  // the button returns only then
    static bool HasBubbleButton() {
        LetViewsSettle();
        // Hidden buttons are searched too, so there is one to ask about while it is switched off.
        // To count as shown it must be active and its parent not faded to nothing.
        const auto* button = Scenes::FindAll<DraggableBubble>(true).front();
        return button->Owner().ActiveInHierarchy() &&
               button->Owner().Parent()->GetComponent<CanvasGroup>()->Alpha() > 0;
    }

    SampleChannel global{"Harbour Radio", ChatChannelScope::Global, 1284},
        local{"Brinehook", ChatChannelScope::Local, 12};
    ChatHub& Hub() { return *ChatHub::Instance(); }

private:
    Owned<SessionClients> _session;
    Scope _hub;
};

TEST_F(Chat, HasATabForEachChannelAndWritesToTheOneThatShows) {
    const auto first = ChatHub::AddChannelScope(&global, true, true);
    auto second = ChatHub::AddChannelScope(&local, true, false);
    // Both channels get the same two entries, so that what differs between the tabs comes from the
    // channel and not from what was said.
    for (auto* channel : {&global, &local}) {
        channel->Add<UserContextSystemMessage>(Player("Hexabel"), UserJoined);
        channel->Say("Tarnhook", channel->ChatChannelDisplayName() + "!");
    }

    App::Pump(30);
    Hub().Open();
    App::Pump(30);
    EXPECT_TRUE(FindText("Hexabel joined")) << "those at the same place are told";
    EXPECT_TRUE(FindText("12"));
    // With both channels there, the chat opens on the local one.
    EXPECT_EQ(OpenTab(), "Brinehook");
    Tap(MiddleOf(FindText("Harbour Radio")->Owner()));
    App::Pump(30);
    EXPECT_EQ(OpenTab(), "Harbour Radio");
    // The global channel got this entry too, but does not show who comes.
    EXPECT_FALSE(FindText("Hexabel joined")) << Texts();
    EXPECT_TRUE(FindText(Said("Tarnhook", "Harbour Radio!"))) << Texts();

    auto& field = *Scenes::FindAll<ChatHubInputField>().front();
    // The field cuts what is too long: of 500 letters 200 remain.
    field.SetText(std::string(500, 'a'));
    EXPECT_EQ(field.Text().size(), 200u);
    // Blanks alone are not sent. The check further down finds "Anyone?" as the only message.
    field.SetText("  ");
    field.SendClick(field.Text());
    field.SetText("Anyone?");
    App::Pump(2);
    Tap(MiddleOf(field.Owner().GetAllInChildren<QvrButton>().front()->Owner()));
    App::Pump(2);
    EXPECT_EQ(global.Sent, std::vector<std::string>{"Anyone?"});
    EXPECT_EQ(field.Text(), "");

    // Asking for the local channel while the chat is open does not switch tabs, so the next
    // message is the second one in the global channel.
    Hub().Open(&local);
    Hub().SendMessageToActiveChannel("Still here");
    EXPECT_EQ(global.Sent.size(), 2u) << "an open chat stays where it is";
    second = {};
    Hub().Close();
    App::Pump(30);
    EXPECT_FALSE(FindText("Harbour Radio"));
}

TEST_F(Chat, LineFollowsLineOnTheKeyboard) {
    const auto channel = ChatHub::AddChannelScope(&global, true, true);
    Hub().Open();
    App::Pump(30);
    auto& field = *Scenes::FindAll<ChatHubInputField>().front();
    field.OnQvrClick();
    // Types through the devices, not through the field, so the words arrive only while the field
    // has the focus.
    const auto type = [](const char* text) {
        Devices::WriteText(text);
        App::Pump(2);
        // Press and release each get frames of their own. Written within one frame, the key might
        // not be seen to go down.
        for (const float isDown : {1, 0}) Devices::Write("<Keyboard>/enter", isDown), App::Pump(2);
    };
    type("Anyone?");
    // There is no click before this second line: the field must keep the focus after Enter.
    type("Hello?");
    EXPECT_EQ(global.Sent, (std::vector<std::string>{"Anyone?", "Hello?"}));

    // What got lost comes back where it was written, as soon as the line is free.
    const auto other = ChatHub::AddChannelScope(&local, true, true);
    const auto open = [&](const char* tab) {
        App::Pump(30);
        Tap(MiddleOf(FindText(tab)->Owner()));
        field.OnQvrClick();
        App::Pump(2);
    };
    open("Harbour Radio");
    // While an answer is set here, messages to this channel stay undecided. "One" and "Two" both
    // wait for it.
    global.Answer.emplace();
    type("One");
    type("Two");
    open("Brinehook");
    // The one answer fails both messages. It is then removed, so that later ones do not wait for
    // it.
    global.Answer->TrySet(false), global.Answer.reset();
    App::Pump(2);
    EXPECT_EQ(field.Text(), "") << "others read here";
    // This stays unsent and goes along to the other tab. The field is therefore taken when the
    // lost lines want to return.
    Devices::WriteText("Wet"), App::Pump(2);
    open("Harbour Radio");
    EXPECT_EQ(field.Text(), "Wet");
    // The first Enter sends "Wet" and frees the field for "One". The "!" is added to that and
    // "One!" goes out, then "Two" returns and is sent as it is.
    for (const char* more : {"", "!", ""}) type(more);
    EXPECT_EQ(global.Sent, (std::vector<std::string>{"Anyone?", "Hello?", "One", "Two", "Wet", "One!", "Two"}));
}

TEST_F(Chat, OpensByItsKeyWhereverItsButtonIsInReach) {
    const auto channel = ChatHub::AddChannelScope(&global, true, true);
    // Presses the key once and tells whether the chat opened. It closes the chat again, so that
    // each check starts from a closed one.
    const auto opens = [&](const char* key = "<Keyboard>/c") {
        // The key works only while a button is in reach, and a button that was hidden needs these
        // frames to return.
        LetViewsSettle();
        Devices::Write(key, 1);
        App::Pump(2);
        Devices::Write(key, 0);
        App::Pump(30);
        const bool isOpen = Hub().IsOpen();
        Hub().Close();
        App::Pump(30);
        return isOpen;
    };
    // The channel alone is not enough: nothing on the screen leads to the chat yet.
    EXPECT_FALSE(opens()) << "without a button";
    auto& feed = Make<ChatFeed>("ui/realtime/PlaceFeed");
    ChatHub::SetUpFeed(feed, &global);
    EXPECT_TRUE(opens()) << "at the market";
    {
        // Steering takes keys of its own, but must leave these two to the chat.
        const SteeringScope driving;
        EXPECT_TRUE(opens()) << "on the street";
        EXPECT_TRUE(opens("<Gamepad>/rightShoulder"));
    }
    CancelSource answered;
    // The dialog stays until its token is stopped. Nobody waits for its answer, hence Forget.
    UiHelper::ShowInfo({.Body = "Sold out"}, UiHelper::DialogTheme::Generic, answered.get_token()).Forget();
    EXPECT_FALSE(opens()) << "under a dialog";
    answered.request_stop();
    // With the feed switched off, only the bubble is left to give the key its right.
    feed.Owner().SetActive(false);
    const auto bubble = ChatHub::ShowBubbleScope();
    EXPECT_TRUE(opens()) << "by the bubble";
    EXPECT_TRUE(opens("<Gamepad>/rightShoulder"));
    // For as long as this is held the pad's keys are off, while those of the keyboard still work.
    const auto photo = HotKey::WithoutPadKeys();
    EXPECT_TRUE(opens());
    EXPECT_FALSE(opens("<Gamepad>/rightShoulder")) << "while it moves the camera";
}

TEST_F(Chat, ShowsItsButtonWhereTheNewestWishSaysSo) {
    EXPECT_FALSE(HasBubbleButton());
    auto show = ChatHub::ShowBubbleScope();
    EXPECT_FALSE(HasBubbleButton()) << "without a channel";
    const auto channel = ChatHub::AddChannelScope(&global, true, true);
    EXPECT_TRUE(HasBubbleButton());
    // Hiding is the newer wish and wins over showing. Once it ends, the older wish counts again
    // without being repeated.
    auto hide = ChatHub::HideBubbleScope();
    EXPECT_FALSE(HasBubbleButton());
    hide = {};
    EXPECT_TRUE(HasBubbleButton());
    // An open chat needs no button. Closing it brings the button back, as the wish to show it
    // still stands.
    Hub().Open();
    EXPECT_FALSE(HasBubbleButton());
    Hub().Close();
    EXPECT_TRUE(HasBubbleButton());

    const auto bubbles = [] { return Scenes::FindAll<ChatMessageBubble>().size(); };
    // Someone joining is no reason for a bubble, only what somebody says is.
    global.Add<UserContextSystemMessage>(Player("Hexabel"), UserJoined);
    EXPECT_EQ(bubbles(), 0u);
    global.Say("Tarnhook", "One");
    App::Pump(30);
    // The second message takes the place of the first, so after 40 frames only "Two" is left.
    // Another 240 frames later that is gone as well.
    global.Say("Tarnhook", "Two");
    App::Pump(40);
    EXPECT_TRUE(!FindText("One") && FindText("Two")) << Texts();
    App::Pump(240);
    EXPECT_EQ(bubbles(), 0u);
    // With the global chat muted, its messages raise no bubble, even where the button shows.
    GameplaySettings::SetMuteGlobalChat(true);
    global.Say("Tarnhook", "Three");
    EXPECT_EQ(bubbles(), 0u);
    show = {};
    EXPECT_FALSE(HasBubbleButton());
}

TEST_F(Chat, ButtonSpringsToTheNearestEdge) {
    const auto show = ChatHub::ShowBubbleScope();
    const auto channel = ChatHub::AddChannelScope(&global, true, true);
    LetViewsSettle();
    const auto& button = Scenes::FindAll<DraggableBubble>().front()->Owner();
    // Drags the button to a point, lets go and returns where its middle settles 120 frames later.
    const auto drag = [&](Vec2 to) {
        Press(MiddleOf(button));
        // The way is mixed anew from wherever the button is by then. The last step has a share of
        // 1 and so lands on the target itself.
        for (int i = 1; i <= 20; ++i) Move(glm::mix(MiddleOf(button), to, float(i) / 20));
        for (int i = 0; i < 60; ++i) Move(to);  // at rest: no flick
        Release(to);
        App::Pump(120);
        return MiddleOf(button);
    };
    EXPECT_FALSE(Hub().IsOpen());
    const Vec2 right = drag({1500, 500});
    // Let go at 1500, it is nearest to the right edge of a screen 1920 wide. Its middle settles at
    // 1824 and keeps its height of 500.
    EXPECT_NEAR(right.x, 1920 - 48 - 48, 2);
    EXPECT_NEAR(right.y, 500, 2);
    // From the point 900, 300 the bottom is 300 away, the left side 900 and the right side 1020.
    // It drops to the bottom, where its middle rests at 72.
    EXPECT_NEAR(drag({900, 300}).y, 24 + 48, 2);
    // Letting go after a drag must not count as a tap.
    EXPECT_FALSE(Hub().IsOpen());
    Tap(MiddleOf(button));
    EXPECT_TRUE(Hub().IsOpen());

    Hub().Close();
    App::Pump(30);
    Focus::Select(button.GetComponent<Selectable>());
    for (const float isDown : {1, 0, 1, 0}) Devices::Write("<Keyboard>/enter", isDown), App::Pump();  // first it shows
    EXPECT_TRUE(Hub().IsOpen()) << "keys open it, too";
}

TEST_F(Chat, ButtonGivesWayToWhatScreensShow) {
    const auto show = ChatHub::ShowBubbleScope();
    const auto channel = ChatHub::AddChannelScope(&global, true, true);
    LetViewsSettle();
    const auto& button = Scenes::FindAll<DraggableBubble>().front()->Owner();
    const Vec2 home = MiddleOf(button);
    // Shows a view, notes where the button goes, then hides the view and waits for the button to
    // come home. Each view thus meets it at the same place.
    const auto placeBeside = [&](std::string_view view) {
        auto& shown = Write(view);
        App::Pump(120);
        // A hidden button is told by -1, -1, which is no place on the screen.
        const Vec2 place = button.ActiveInHierarchy() ? MiddleOf(button) : Vec2{-1};
        shown.SetActive(false);
        App::Pump(120);
        EXPECT_LT(glm::distance(MiddleOf(button), home), 1) << "it comes back";
        return place;
    };
    const Vec2 aboveCards =
        placeBeside(R"({ "rect": { "left": 0, "bottom": 36, "width": 900, "height": 236 }, "Plate": {} })");
    // The button only rises. The cards end at 36 + 236 = 272, so its middle has to be above 320 to
    // clear them, and below 360 to stay near.
    EXPECT_EQ(aboveCards.x, home.x);
    EXPECT_GT(aboveCards.y, 36 + 236 + 48);
    EXPECT_LT(aboveCards.y, 36 + 236 + 48 + 40);
    // An image over the whole screen moves nothing, where a plate would.
    EXPECT_LT(glm::distance(placeBeside(R"({ "rect": {}, "Image": {} })"), home), 1) << "a background";
    // This plate leaves only 10 on each side, so the button hides altogether.
    EXPECT_EQ(placeBeside(R"({ "rect": { "left": 10, "right": 10, "top": 10, "bottom": 10 }, "Plate": {} })"), Vec2{-1})
        << "there is no room at all";
}

TEST_F(Chat, ButtonFliesAcrossNoScreenOfAnotherSize) {
    const auto show = ChatHub::ShowBubbleScope();
    const auto channel = ChatHub::AddChannelScope(&global, true, true);
    // Keeps the button away from its usual place, so that the change of size has something to
    // move.
    Write(R"({ "rect": { "left": 0, "bottom": 36, "width": 900, "height": 500 }, "Plate": {} })");
    ASSERT_TRUE(HasBubbleButton());
    const auto& button = Scenes::FindAll<DraggableBubble>().front()->Owner();
    Devices::SetScreen({1280, 900}, 160);
    App::Pump(2);
    // Taken two frames after the change. From here on the button may vanish and return, but while
    // it is active it must not glide.
    const Vec2 place = MiddleOf(button);
    for (int frame = 0; frame < 10; ++frame, App::Pump())
        if (button.ActiveInHierarchy()) EXPECT_EQ(MiddleOf(button), place) << "while it fades";
    EXPECT_TRUE(HasBubbleButton());
}

TEST_F(Chat, LinesSayWhatHappenedAndFade) {
    auto& feed = Make<ChatFeed>("ui/realtime/ShortFeed");
    feed.Setup(&local);
    // Adds one entry and returns the text of the last label named "Text". The newest line stands
    // last among the children, so that is the one just added.
    const auto says = [&](auto add) {
        add();
        App::Pump(2);
        std::string newest;
        for (auto* label : feed.Owner().GetAllInChildren<Label>())
            if (label->Owner().Name() == "Text") newest = label->VisibleText();
        return newest;
    };
    using enum LobbyJoinResultType;
    const ConnectToRandomLobby random{"brinehook"};
    const ConnectWithLobbyCode code{"brinehook", "K7"};
    // Tags in names and messages have to come out as they were written, not as formatting. The
    // 89.6 seconds count as 90 and read 01:30. A type that is not known here falls back to a
    // general line.
    const std::pair<std::function<void()>, std::string> lines[] = {
        {[&] { local.Say("Hexabel", "Wet"); }, Said("Hexabel", "Wet")},
        {[&] { local.Say("<b>x", "<size=900%>https://a.example/<color=red>"); },
         Said("<b>x", "<size=900%>https://a.example/<color=red>")},
        {[&] { local.Add<UserContextSystemMessage>(Player("<size=9%>Rat"), UserLeft); }, "<size=9%>Rat left"},
        {[&] { local.Add<SendErrorSystemMessage>(SendErrorRateLimited); }, "Slow down a little, then send it again"},
        {[&] { local.Add<SendErrorBannedMessage>(Seconds(89.6f), SendErrorBanned); }, "You can write again in 01:30"},
        {[&] { local.Add<FallbackSystemMessage>(SystemMessageType(77)); }, "News from the harbour: "},
        {[&] { local.Add<LobbyJoinResultTypeMessage>(random, Success); }, "You joined a random lobby"},
        {[&] { local.Add<LobbyJoinResultTypeMessage>(code, Success); }, "You are in a private lobby"},
        {[&] { local.Add<LobbyJoinResultTypeMessage>(code, FailedLobbyFull); }, "That lobby is full"},
        {[&] { local.Add<LobbyJoinResultTypeMessage>(code, Unknown); }, "No lobby found"},
    };
    for (const auto& [add, text] : lines) EXPECT_EQ(says(add), text);
    // The ten entries took two frames each, so the first is now about 190 frames old and still
    // there. After 220 more it is gone, and so is the last one, at about 390.
    App::Pump(170);
    EXPECT_TRUE(FindText(Said("Hexabel", "Wet")));
    App::Pump(220);
    EXPECT_FALSE(FindText(Said("Hexabel", "Wet")));
    EXPECT_FALSE(FindText("No lobby found")) << Texts();

    local.State = State::Connecting;
    // A line about the connection stays for as long as the state lasts, well beyond the life of an
    // ordinary line. The one for the return fades like the others.
    App::Pump(400);
    EXPECT_TRUE(FindText("Looking for a signal"));
    local.State = State::Open;
    App::Pump(2);
    EXPECT_TRUE(FindText("Back again")) << Texts();
    App::Pump(400);
    EXPECT_FALSE(FindText("Back again"));
}

TEST_F(Chat, LinksOfFriendsLeadIntoTheGame) {
    // Records which builds were asked for. The cast to a reference throws if a link of another
    // kind arrives.
    struct : IInboundLinkHandler {
        std::vector<std::string> builds;
        Result HandleInboundLink(const InboundLinkDataRef& link) override {
            builds.push_back(dynamic_cast<const BuildShareInboundLink&>(*link).ShareId);
            return Result::Handled;
        }
    } game;
    const auto links = InboundLinkManager::AddHandlerScope(game, false);
    const auto channel = ChatHub::AddChannelScope(&local, true, false);
    Hub().Open();
    App::Pump(30);
    local.Say("Mio", "play-qvr://duskline/b/a1");
    // Here the link stands in the middle of a sentence, and must be found there too.
    local.Say("Tarnhook", "Mine: play-qvr://duskline/b/b2");
    App::Pump(2);
    TapText(Said("Mio", "play-qvr://duskline/b/a1"));
    // The second link is reached and opened with keys alone, which adds b2 after the a1 that was
    // tapped.
    Key("<Keyboard>/downArrow");
    Key("<Keyboard>/downArrow");
    Key("<Keyboard>/enter");
    EXPECT_EQ(game.builds, (std::vector<std::string>{"a1", "b2"}));
}

TEST_F(Chat, HeldMessagesCanBeReported) {
    const auto channel = ChatHub::AddChannelScope(&local, true, false);
    Hub().Open();
    App::Pump(30);
    local.Say("Mio", "Mine", true);
    local.Say("Tarnhook", "Rude");
    App::Pump(2);
    // Holds a message for 40 frames, lets go and tells whether the offer to report it is there
    // afterwards.
    const auto hold = [&](const std::string& text) {
        const Vec2 at = MiddleOf(FindText(text)->Owner());
        Press(at);
        App::Pump(40);
        Release(at);
        App::Pump(2);
        return FindText("Report") != nullptr;
    };
    // The player's own message, marked by the last argument of Say, offers nothing.
    EXPECT_FALSE(hold(Said("Mio", "Mine")));
    EXPECT_TRUE(hold(Said("Tarnhook", "Rude")));
    // Holding the same message again takes the offer back, and a third time brings it once more.
    EXPECT_FALSE(hold(Said("Tarnhook", "Rude")));
    EXPECT_TRUE(hold(Said("Tarnhook", "Rude")));
    Tap(MiddleOf(FindText("Report")->Owner()));
    App::Pump(2);
    EXPECT_EQ(local.Reported, std::vector<std::string>{"Rude"});
    // The notice takes the place of the message. It can't be reported in its turn, as the last
    // check shows.
    EXPECT_TRUE(FindText(Said("Tarnhook", "Message reported"))) << Texts();
    EXPECT_FALSE(FindText("Report"));
    EXPECT_FALSE(hold(Said("Tarnhook", "Message reported")));
}

TEST_F(Chat, KeepsNoMoreLinesThanItCanShow) {
    const auto channel = ChatHub::AddChannelScope(&local, true, false);
    // Said before the chat opens, so the lines come from what was kept. Of 130 the last hundred
    // remain: 0 to 29 are dropped, 30 to 129 can be read.
    for (int i = 0; i < 130; ++i) local.Say("Tarnhook", std::to_string(i));
    Hub().Open();
    App::Pump(2);
    EXPECT_FALSE(FindText(Said("Tarnhook", "29")));
    EXPECT_TRUE(FindText(Said("Tarnhook", "30")) && FindText(Said("Tarnhook", "129")));
}

}  // namespace
