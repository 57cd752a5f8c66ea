// The garage as players use it: its home screen, what opens over it, and where it leads.
#include "app/links/InboundLinkManager.h"
#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/IWorldMap.h"
#include "app/navigation/SceneFactory.h"
#include "engine/input/Devices.h"
#include "garage/GarageProcess.h"
#include "garage/GarageWays.h"
#include "garage/home/GarageHomeScreen.h"
#include "garage/photo/ViewPhotoShareScreen.h"
#include "garage/tests/GarageFixture.h"
#include "model/metagame/TutorialData.h"
#include "store/RewardPresenterScreenBuilder.h"
#include "ui/BlackoutScreen.h"
#include "ui/GlobalBack.h"
#include "world/sound/MusicPlayer.h"

namespace {

// Whoever looks at it wants to go to the first district.
class QuickMap final : public Component, public IWorldMap {
public:
    bool IsOpen() const override { return false; }
    // Answers at once with a cruise request, as if a district had been picked in the same moment,
    // so no test has to work a real map.
    void Open() override {
        OnNavRequestGenerated(CruiseNavReq::InDistrict(GameDatabase::GetAllElements<DistrictDefinition>().front()));
    }
    void Close(bool) override {}
    void SelectDistrict(DistrictDefinition&, bool) override {}
};

// Runs the whole garage process and presses its buttons by object name. Enter starts the process,
// Home waits for the home screen, and WhereItLeads waits for the process to end with a navigation
// request.
class GarageVisit : public GarageFixture {
protected:
    void SetUp() override {
        GarageFixture::SetUp();
        GarageWays::All().FirstLessons = nullptr;  // these players have had them
        // With every car in the garage, Next and Previous have somewhere to go.
        Wait(client->DebugGiveAllCars());
        MusicPlayer::Setup();
        _sceneFactory = SceneFactory::InitializeSceneFactory();
        auto& map = SceneObject::Create("Map");
        // The static Instance goes on pointing at the map's component, so the map has to outlive a
        // change of scene.
        map.KeepAcrossScenes();
        IWorldMap::Instance = &map.AddComponent<QuickMap>();
    }
    void TearDown() override {
        if (HasFailure())
            for (const auto& line : _lines.lines) fmt::print("{}\n", line);
        // The process goes first, before the handlers it may call are reset and before the base
        // fixture takes its surroundings away.
        _visit.reset();
        GarageWays::All() = {};
        GarageFixture::TearDown();
    }
    // Keeps the running task in _visit, where WhereItLeads finds it. A second call in the same
    // test replaces the first visit. The two arguments are what a link would bring along.
    Task<QvrNavigationRequestRef>& Enter(const std::string& buildShareId = "", const std::string& lobbyCode = "") {
        return _visit.emplace(GarageProcess::Run(client, true, buildShareId, lobbyCode, _leaving.get_token()));
    }
    // Writes a customisation session straight into local storage, as if the game had been left in
    // the middle of painting. The session starts from the car's present build and then gets one
    // with another colour, so there is a change to carry on with.
    void LeaveWorkUnfinished() {
        CustomisationState session;
        CarBuild build = OwnCar().Build();
        session.StartCustomising(build);
        build.BasePaint.Color = Colour::FromHex(0x123456);
        session.UpdateBuild(build);
        client->LocalStorage().Save(session, "CustomisationSession.v2");
    }
    // The screen may exist while the blackout still covers it, so both conditions are waited for.
    GarageHomeScreen& Home() {
        Until([] { return Scenes::FindFirst<GarageHomeScreen>() && !BlackoutScreen::Instance()->Showing(); });
        return *Scenes::FindFirst<GarageHomeScreen>();
    }
    // Lets the home screen appear and settle before the click. PressNow leaves that out, for
    // presses in quick succession or while something else is open.
    void Press(const char* button) {
        Home();
        App::Pump(40);
        PressNow(button);
    }
    // Raises the click event of the first button with this name directly, so it works even if
    // something lies over the button. A wrong name throws instead of letting the test go on.
    static void PressNow(const char* button) {
        for (auto* each : Scenes::FindAll<QvrButtonBase>())
            if (each->Owner().Name() == button) return each->OnClick()();
        throw std::runtime_error(std::string("There is no button ") + button);
    }
    // Waits until the visit is over and returns its request as the given type, so a test can check
    // both that it ended and where it led.
    template<class Request>
    std::shared_ptr<const Request> WhereItLeads() {
        return RequestAs<Request>(Wait(*_visit));
    }
    int CountLines(const std::string& begin) {
        return int(std::ranges::count_if(_lines.lines, [&](const auto& line) { return line.starts_with(begin); }));
    }

private:
    LogLines _lines;
    Scope _sceneFactory;
    CancelSource _leaving;
    std::optional<Task<QvrNavigationRequestRef>> _visit;
};

}  // namespace

TEST_F(GarageVisit, LeadsToTheStreet) {
    Enter();
    EXPECT_EQ(Home().PlayButtonTransform()->Owner().Name(), "Play");
    Press("Play");
    EXPECT_TRUE(WhereItLeads<CruiseNavReq>());
}

// Until somebody presses anything.
TEST_F(GarageVisit, ItsRankRunsUpAfterWorkOnTheCar) {
    Enter();
    auto& home = Home();
    const auto& rank = *home.Owner().GetInChildren<PerformanceRankDisplay>();
    const float now = rank.Shown();
    // The first pass lets the number run to its end by itself. The second breaks off the run with
    // a key, after which a single pump has to show the final value.
    for (const bool isPressed : {false, true}) {
        // The run starts 40 below the present rank, so a value strictly between the two shows that
        // it is still under way.
        home.RunRankFrom(int(now) - 40);
        App::Pump(50);
        EXPECT_GT(rank.Shown(), now - 40);
        EXPECT_LT(rank.Shown(), now);
        if (isPressed)
            Devices::Write("<Keyboard>/w", 1), App::Pump();
        else
            App::Pump(60);
        EXPECT_EQ(rank.Shown(), now);
    }
}

TEST_F(GarageVisit, TheMapLeadsOnWhoeverOpenedIt) {
    Enter();
    Home();
    // QuickMap itself sends cruise requests only, so a black market request at the end must be the
    // one raised here, without anybody having pressed Play.
    IWorldMap::Instance->OnNavRequestGenerated(std::make_shared<BlackmarketNavReq>());
    EXPECT_TRUE(WhereItLeads<BlackmarketNavReq>());
}

TEST_F(GarageVisit, OnlyTheTopmostScreenGoesBack) {
    const auto reward = std::make_shared<FallbackStageInput>();
    CancelSource isTapped;
    // The reward is already on show when the garage opens, so for a while two screens could answer
    // the back key.
    const auto shown = RewardPresenterScreenBuilder::Create(client->GameData(), {reward}).Show(isTapped.get_token());
    Enter();
    // The home screen answers the back key with this question. If it is missing, something above
    // has taken the key.
    const auto asksToQuit = [this] {
        Home();
        App::Pump(60);
        GlobalBack::Invoke();
        App::Pump(60);
        return FindText("Close up and go home?") != nullptr;
    };
    EXPECT_FALSE(asksToQuit());
    isTapped.request_stop();
    Until([&] { return shown.IsDone(); });
    EXPECT_TRUE(asksToQuit());
}

// All the way round and further, faster than any server: one request, for the car on the screen.
TEST_F(GarageVisit, QuickPressesSendOneRequest) {
    Enter();
    Home();
    const auto& cars = client->GameData().Cars();
    for (int press = 0; press < 10; ++press) PressNow("Next"), App::Pump(3);
    PressNow("Play");
    EXPECT_TRUE(WhereItLeads<CruiseNavReq>());
    // The log line stands for the request, so its wording here has to follow the client's.
    EXPECT_EQ(CountLines("Setting car as active"), 1);
    // Ten presses may pass the end of the list: with four cars, 10 % 4 is 2, the third car. This
    // counts from index 0, so the visit has to begin with the first car.
    EXPECT_EQ(client->GameData().ActiveCar().Get(), cars[10 % cars.size()].get());
}

TEST_F(GarageVisit, ACarThatTheServerRefusesIsPutBack) {
    Enter();
    Home();
    const Ref active = client->GameData().ActiveCar();
    // Without a server, the change of car that Play sends cannot succeed, and the player gets a
    // message to confirm.
    real->server.reset();
    Press("Previous");
    PressNow("Play");
    Choose("OK");
    EXPECT_EQ(client->GameData().ActiveCar(), active);
    // The car on the screen has to return as well, not just the active one in the game data.
    EXPECT_TRUE(FindText("NIBBET"));
    Press("Play");  // it answers again, and with the car that is seen
    EXPECT_TRUE(WhereItLeads<CruiseNavReq>());
}

// Its contract is collected first.
TEST_F(GarageVisit, ACarWithSomethingToCollectIsNotLeft) {
    // Signs a contract and drives it to its end, which leaves the nibbet with something to
    // collect.
    Drive(Sign("nibbet_hood_vent"));
    Enter();
    // The count is read from the label the player sees. The path consists of object names in the
    // home screen, so it has to follow when one of them is renamed.
    const auto items = [&] {
        return Home().Owner().FindChild("Safe/Left/Progress/Items/Count")->GetComponent<Label>()->VisibleText();
    };
    const auto before = items();
    Press("Next");
    // Cancel keeps the car and collects nothing, so the next press asks the same question again.
    Choose("Cancel");
    EXPECT_TRUE(FindText("NIBBET"));
    Press("Next");
    Choose("Collect");
    // The contract disappears and the label changes at their own pace, so each is waited for.
    Until([&] { return Contracts().empty(); });
    Until([&] { return items() != before; });
    EXPECT_TRUE(OwnCar().HasEarned(Get<CarEarnableDefinition>("nibbet_hood_vent")));
}

TEST_F(GarageVisit, AnotherCarIsTakenFromTheStrip) {
    Enter();
    Press("ChangeCar");
    Choose("Rasuno");
    Choose("DRIVE");
    // The choice takes effect some time after the press, so the new active car is waited for
    // before the home screen is looked at.
    Until([&] { return client->GameData().ActiveCar()->CarDefinition == Model("rasuno"); });
    Home();
    EXPECT_TRUE(FindText("RASUNO"));
}

// Only who says so gives it up: neither the back key nor the lobby of a link does.
TEST_F(GarageVisit, UnfinishedWorkIsTakenUpOrGivenUp) {
    LeaveWorkUnfinished();
    int customised = 0;
    // Returns at once and leaves the session as it is. The work therefore stays unfinished, and
    // the garage has reason to ask again.
    GarageWays::All().Customisation = [&](auto, auto, auto) { return ++customised, Finished(); };
    const auto isKept = [&] {
        return client->LocalStorage().LoadOrCreate<CustomisationState>("CustomisationSession.v2").Data.IsCustomising;
    };
    // Starts with a lobby code on top of the unfinished work. The lobby is settled first, and the
    // session must still be there afterwards.
    Enter("", "GULL-42");
    Choose("Join lobby GULL-42?");
    Choose("Yes");
    Until([] { return GameplaySettings::UseLobbyCode(); });
    Choose("DONE");
    EXPECT_TRUE(isKept());
    Press("ChangeCar");
    Until([] { return FindText("In use"); });
    App::Pump(60);
    // The first back key leaves the car strip and brings up the question about the work. The
    // second one, given to that question, counts as carrying on, which is why customisation is
    // entered once and the session is kept.
    GlobalBack::Invoke();
    Until([] { return FindText("Carry on"); });
    App::Pump(60);
    GlobalBack::Invoke();
    Until([&] { return customised == 1; });
    EXPECT_TRUE(isKept());
    Choose("Discard it");  // it asks until it is answered
    Home();
    EXPECT_FALSE(isKept());
}

TEST_F(GarageVisit, UnfinishedWorkWaitsForItsCar) {
    LeaveWorkUnfinished();
    const auto take = [&](const char* car) {
        Press("ChangeCar");
        Choose(car);
        Choose("DRIVE");
    };
    std::vector<Ref<CarDefinition>> customised;
    GarageWays::All().Customisation = [&](auto, auto, auto) {
        return customised.push_back(client->GameData().ActiveCar()->CarDefinition), Finished();
    };
    // The session was saved for the nibbet, so making the rasuno active means the unfinished work
    // belongs to a car that is not on show.
    Wait(client->SetCarAsActive(&Own("rasuno")));
    Enter();
    Press("Customise");
    Until([] { return FindText("Unfinished work") != nullptr; });
    Choose("Cancel");
    // Cancelling must not open customisation with the wrong car.
    EXPECT_TRUE(customised.empty());
    // Once the nibbet is back, the question offers to carry on, and the list shows that
    // customisation opened exactly once and with that car.
    take("Nibbet");
    Choose("Carry on");
    Until([&] { return customised == std::vector{Model("nibbet")}; });
}

TEST_F(GarageVisit, AFriendsPhotoCanBeClosed) {
    // A tiny blank texture will do, since the test is about opening and closing the picture and
    // not about what is on it.
    const Owned<Texture> picture(Object::New<Texture>(TextureShape{.width = 4, .height = 4}));
    const auto uri = Wait(client->GetPhotoShareUri(picture.get()));
    Wait(client->CompleteTutorialStep(GameDatabase::First<TutorialData>().MetagameLoopInstructions));
    Enter();
    Home();
    InboundLinkManager::TryHandleInboundLink(uri);
    Until([] { return Scenes::FindFirst<ViewPhotoShareScreen>() != nullptr; });
    App::Pump(60);
    // Taps each button at its place on the screen instead of raising its event, so the test also
    // notices when something, such as the header bar, covers the way out.
    for (auto* button : Scenes::FindFirst<ViewPhotoShareScreen>()->Owner().GetAllInChildren<QvrButton>())
        Tap(MiddleOf(button->Owner()));
    Until([] { return !Scenes::FindFirst<ViewPhotoShareScreen>(); });
}

TEST_F(GarageVisit, PlayersWithAContractNeedNoFirstLessons) {
    int taught = 0;
    // Leads to the black market, so the type of the request tells that the lessons ended the first
    // visit and not the home screen.
    GarageWays::All().FirstLessons = [&](auto, auto, auto) {
        ++taught;
        return Finished(QvrNavigationRequestRef(std::make_shared<BlackmarketNavReq>()));
    };
    Enter();
    EXPECT_TRUE(WhereItLeads<BlackmarketNavReq>());
    EXPECT_EQ(taught, 1);
    // A signed contract is the only thing changed before the second visit, which now has to reach
    // the home screen without another lesson.
    Sign("nibbet_hood_vent");
    Enter();
    Home();
    EXPECT_EQ(taught, 1);
    const auto& lessons = GameDatabase::First<TutorialData>();
    // The cruise step gets completed without the player doing it, at some point after the home
    // screen has come up.
    Until([&] { return !client->GameData().Tutorial().NeedsToCompleteStep(lessons.CruiseInstructions); });
}

TEST_F(GarageVisit, ASharedBuildIsTakenOver) {
    auto build = CarBuild::Stock(Model("rasuno"));
    build.BasePaint.Color = Colour::FromHex(0x123456);
    build.InstalledModDefinitions = {Get<ModDefinition>("rasuno_hood_vent")};
    const Owned<Texture> picture(Object::New<Texture>(TextureShape{.width = 4, .height = 4}));
    const auto uri = Wait(client->GetBuildShareUri(build, picture.get()));
    CarBuild taken;
    // Keeps a copy of the build to compare later and closes the session, so no question about
    // unfinished work follows from this visit.
    GarageWays::All().Customisation = [&](auto, const auto& state, auto) {
        taken = *state->CustomisationSessionFileHandle().Data.ModifiedBuild;
        state->CustomisationSessionFileHandle().Data.StopCustomising();
        return Finished();
    };
    LeaveWorkUnfinished();
    // Goes from the shared build to the question about the older work. It is used twice, because
    // after Cancel the shared build must still be on offer with the active car unchanged.
    const auto take = [&] {
        Choose("NEXT");
        Choose("Yes");  // the bonnet is not the player's
        Until([&] { return FindText("Unfinished work"); });
    };
    // The share id is whatever follows the last slash of the link.
    Enter(uri.substr(uri.rfind('/') + 1));
    Choose("COPY BUILD");
    take();
    Choose("Cancel");
    EXPECT_EQ(client->GameData().ActiveCar()->CarDefinition, Model("nibbet"));
    take();
    Choose("Replace it");
    Home();
    EXPECT_EQ(client->GameData().ActiveCar()->CarDefinition, Model("rasuno"));
    EXPECT_EQ(taken.BasePaint.Color, build.BasePaint.Color);
    // The paint is taken over, but a part the player does not own is left out of the build.
    EXPECT_EQ(std::ranges::count(taken.InstalledModDefinitions, build.InstalledModDefinitions[0]), 0);
}

// An id that leads to no build ends in a message, and after it the garage opens as usual.
TEST_F(GarageVisit, ASharedBuildThatIsGoneIsTold) {
    Enter("nowhere");
    Choose("OK");
    Home();
}

TEST_F(GarageVisit, TheLevelRoadShowsEveryLevel) {
    Enter();
    Press("Road");
    const int levels = int(OwnCar().LevelInfo().LevelProgressionPathDefinition->Levels().size());
    // The last level's label is enough to tell that the road was filled to its end.
    Until([&] { return FindText(fmt::format("Level {}", levels)) != nullptr; });
    GoBack();
    // Not waited for, so the road has to be gone by the time GoBack returns.
    EXPECT_FALSE(FindText(fmt::format("Level {}", levels)));
    Home();
}
