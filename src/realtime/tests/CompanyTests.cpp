// Other players' cars: on the street, where they are driven by what arrives of them, and parked at a meet.
#include "app/testers/TestDriveKit.h"
#include "cars/spawning/CarFactory.h"
#include "contracts/tests/ContractsFixture.h"
#include "engine/physics/CollisionMesh.h"
#include "foundation/CancelOnDisposeCts.h"
#include "realtime/CarMeetSessionManager.h"
#include "realtime/OnlineCruiseSessionManager.h"
#include "realtime/tests/FakeRealtime.h"

namespace {

// Cars that can fade, and parts of which nothing is seen.
class SeenCars final : public AssetSource {
public:
    // Answers by prefix, so cars and wheels are found whatever their name. Keys that end in "/car"
    // build on the general car, which brings what is needed for fading. The rest become empty
    // parts.
    std::optional<Found> Read(std::string_view key) const override {
        if (!key.starts_with("cars/") && !key.starts_with("wheels/")) return {};
        return Found{"template",
                     key.ends_with("/car") ? R"({ "base": "cars/Car", "name": "Car" })" : R"({ "name": "Part" })"};
    }
    std::vector<std::string> Keys() const override { return {}; }
};

// Gives the cars ground to drive on and a session in which the test plays the town. It answers
// requests, tells who comes and goes, and reads what the player's game sent.
class Company : public ContractsFixture {
protected:
    void SetUp() override {
        // Added before the base sets up and removed after it has cleared up, so the cars are found
        // for as long as the scene may ask for them.
        Assets::AddSource(_cars);
        ContractsFixture::SetUp();
        constexpr float half = 5000;
        // A flat square of 10000 by 10000 from two triangles that share a diagonal, wide enough
        // for the jump of 500 further down.
        _mesh = MakeOwned<CollisionMesh>(
            std::vector<Vec3>{{-half, 0, -half}, {-half, 0, half}, {half, 0, half}, {half, 0, -half}},
            std::vector<std::uint32_t>{0, 1, 2, 0, 2, 3});
        auto& ground = SceneObject::Create("ground");
        ground.SetLayer(Layer::Drivable);
        auto& collider = ground.AddComponent<MeshCollider>();
        // The collider gets a plain pointer, so the mesh belongs to the fixture and outlives the
        // ground. Refresh comes after it is set, to take it up.
        collider.Mesh = _mesh.get();
        collider.Refresh();
    }
    void TearDown() override {
        session.realtime->Break();
        ContractsFixture::TearDown();
        Assets::RemoveSource(_cars.get());
    }
    static CarBuild Build(const char* car) { return CarBuild::Stock(Get<CarDefinition>(car)); }
    // The account follows from the connection: "s" belongs to "account-s", the name that its
    // driver is later expected to have.
    static std::string Member(const std::string& connection, const CarBuild& build) {
        return R"({ "accountId": "account-)" + connection + R"(", "connectionId": ")" + connection +
               R"(", "carBuild": )" + JsonSerialisation::Serialise(build) + " }";
    }
    static std::string Gone(const std::string& connection) {
        return R"({ "accountId": "account-)" + connection + R"(", "connectionId": ")" + connection + "\" }";
    }
    // From a game with newer content.
    static std::string Tomorrows(std::string member) {
        // Works only for a member who drives the rasuno. Without that word nothing is found and
        // replace throws.
        member.replace(member.find("rasuno"), 6, "tomorrow");
        return member;
    }
    // Answers the question for names right after the news, as someone who has just joined may have
    // to be asked for.
    void Hear(const std::string& what, const std::string& json) {
        session.realtime->Hear(what, json);
        session.realtime->TellNames();
    }
    FakeSession session;

private:
    const std::shared_ptr<AssetSource> _cars = std::make_shared<SeenCars>();
    Owned<CollisionMesh> _mesh;
};

class Throttle final : public ICarInputGenerator {
public:
    int Priority() const override { return 0; }
    CarInput GenerateFrameInput(const CarSimulator&, const CarInput&) override {
        // Full throttle and a steady bit of left, so the way is a curve.
        return {.Acceleration = SmoothInput::FromBool(true), .Left = SmoothInput::FromNybble(3)};
    }
};

// The town sends the player's own car back, as if Saffi drove beside.
TEST_F(Company, CarsOnTheStreetDriveWhatTheirPlayersDo) {
    const auto build = Build("rasuno");
    const auto own = Wait(CarFactory::Spawn(build, true, {0, 0.2f, 0}, NoRotation));
    own->InputGeneratorManager().AddInputGenerator(std::make_shared<Throttle>());
    OnlineCruiseClient cruises(session.clients);
    auto others =
        MakeOwned<OnlineCruiseSessionManager>("Brinehook", ConnectToRandomLobby{"brinehook"}, build, own, cruises);
    session.realtime->Answer(
        "/online-cruise/join/random",
        R"({ "resultType": "Success", "onlineCruiseId": "c1", "members": [)" + Member("s", build) + "] }");
    session.realtime->TellNames();

    std::vector<Vec3> way;
    std::size_t heard = 0;
    // Runs the game frame by frame, notes where the own car is, and sends each new chunk back as
    // that of "s".
    const auto drive = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            App::Pump();
            std::this_thread::sleep_for(std::chrono::microseconds(300));  // workers take the chunks apart
            way.push_back(own->Rigidbody().Position());
            // The count lives outside, so a message is echoed once even over several calls. The
            // bytes are copied first, as hearing them may add to the list being read.
            for (; heard < session.realtime->sent.size(); ++heard)
                if (const auto bytes = session.realtime->sent[heard].bytes; !bytes.empty())
                    session.realtime->Hear("/online-cruise/c1/chunk", Gone("s"), bytes);
        }
    };
    // Looked up anew on each call, because the car may fade and another one come in its place.
    // Null while the own car is alone.
    const auto theirs = [&]() -> CarManager* {
        const auto& all = CarManager::All();
        const auto found = std::ranges::find_if(all, [&](const auto* car) { return car != own.Get(); });
        return found == all.end() ? nullptr : *found;
    };
    drive(60);
    EXPECT_FALSE(theirs()) << "until enough of it is there";
    drive(400);
    ASSERT_TRUE(theirs());
    EXPECT_EQ(theirs()->CarDriver()->Username, "account-s");
    EXPECT_FALSE(theirs()->CarDriver()->IsLocalPlayer);
    float nearest = 1000;
    std::size_t lag = 0;
    // Goes back over the last 120 places of the own car and takes the one nearest to the other
    // car. The steps back are its delay: a lag of 30 means that it is where the own car was 30
    // frames ago.
    for (std::size_t i = 0; i < 120; ++i) {
        const float distance = glm::distance(way[way.size() - 1 - i], theirs()->Rigidbody().Position());
        if (distance < nearest) nearest = distance, lag = i;
    }
    EXPECT_LT(nearest, 0.3f);
    // At least 24 frames behind shows that playback keeps data in hand, at most 80 that it does
    // not fall back.
    EXPECT_TRUE(lag >= 24 && lag <= 80) << lag;
    EXPECT_FALSE(others->PlayerManagers().front()->Car->IsReadingOutOfRange());

    own->ResetToLocation({500, 0.2f, 0}, NoRotation);
    bool wasAway = false;
    // Looks after each frame, so that even a short absence is noticed.
    for (int i = 0; i < 480; ++i) drive(1), wasAway |= !theirs();
    EXPECT_TRUE(wasAway) << "it fades where it was, and comes again where it is";
    ASSERT_TRUE(theirs());
    EXPECT_GT(theirs()->Rigidbody().Position().x, 300);

    Hear("/online-cruise/c1/member-left", Gone("s"));
    // The player is gone from the list at once, but the car still drives what had arrived. It is
    // there after 60 frames and gone after 300 more.
    EXPECT_TRUE(others->PlayerManagers().empty());
    drive(60);
    EXPECT_TRUE(theirs()) << "it finishes its way";
    drive(300);
    EXPECT_FALSE(theirs());

    // One who goes before the car could come, one whose car nobody knows here, one who stays to the end.
    Hear("/online-cruise/c1/member-joined", Member("early", build));
    // Chunks are echoed for "s" alone, so "early" leaves without having sent anything to drive by.
    drive(30);
    Hear("/online-cruise/c1/member-left", Gone("early"));
    Hear("/online-cruise/c1/member-joined", Tomorrows(Member("s", build)));
    // Chunks arrive for 400 frames, but the car they belong to is unknown, so none appears.
    drive(400);
    EXPECT_FALSE(theirs());
    // Returns nothing because ASSERT_TRUE needs that. If it fails it leaves only this lambda, and
    // the test goes on.
    const auto meetOnce = [&] {
        Hear("/online-cruise/c1/member-joined", Member("s", build));
        drive(500);
        ASSERT_TRUE(theirs());
    };
    meetOnce();
    Hear("/online-cruise/c1/member-left", Gone("s"));
    // The player has left and the car is still finishing its way when it is taken from outside.
    // Whatever drives it has to notice and let go.
    Destroy(&theirs()->Owner());  // as with its scene
    drive(200);
    EXPECT_TRUE(StreamedCarManager::All().empty()) << "nothing waits for it any more";
    meetOnce();
    // Leaving the cruise oneself removes the others within two frames. They don't finish their
    // way, as one who leaves does.
    others.reset();
    App::Pump(2);
    EXPECT_FALSE(theirs());
    EXPECT_THAT(session.realtime->Paths(), testing::Contains("/online-cruise/leave"));
}

// Both come to the same place, as Saffi does here. One of the two makes room, and each knows which.
TEST_F(Company, PlayersWhoArriveTogetherStandApart) {
    const auto build = Build("rasuno");
    // The rounds differ only in the own account. Against "account-s", the one with z gives way and
    // the one with a stays. Both games can tell that from the ids without asking each other.
    for (const auto& [account, makesRoom] : {std::pair("account-z", true), {"account-a", false}}) {
        const auto driver = CarDriver::Create(account, "Juno", Flair::None, true);
        const auto own = Wait(CarFactory::SpawnWithDriver(driver, build, true, {0, 0.2f, 0}, NoRotation));
        OnlineCruiseClient cruises(session.clients);
        const auto others =
            MakeOwned<OnlineCruiseSessionManager>("Brinehook", ConnectToRandomLobby{"brinehook"}, build, own, cruises);
        session.realtime->Answer(
            "/online-cruise/join/random",
            R"({ "resultType": "Success", "onlineCruiseId": "c1", "members": [)" + Member("s", build) + "] }");
        session.realtime->TellNames();
        const auto& sent = session.realtime->sent;
        // Messages of the first round are still in the list, so only what comes after this counts.
        const auto first = sent.size();
        Until([&] { return sent.size() > first && !sent.back().bytes.empty(); });
        const auto bytes = sent.back().bytes;
        float moved = 0;
        // One chunk is not enough for playback to begin, so the same one is heard three times.
        // Only the distance after the last time is checked.
        for (int times = 0; times < 3; ++times) {
            session.realtime->Hear("/online-cruise/c1/chunk", Gone("s"), bytes);
            App::Pump(60);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            moved = glm::distance(own->Rigidbody().Position(), Vec3{0});
        }
        // Who makes room ends about 3.5 from the start, who stays within 0.5 of it. That margin
        // also covers the drop from a height of 0.2.
        EXPECT_NEAR(moved, makesRoom ? 3.5f : 0, 0.5f) << account;
        // The next round starts at the same place, which must be empty by then.
        CarFactory::Despawn(own);
    }
}

TEST_F(Company, ADriveCanBeTriedWithACopyThatTravels) {
    const auto build = Build("rasuno");
    const auto own = Wait(CarFactory::Spawn(build, true, {0, 0.2f, 0}, NoRotation));
    const auto test = CancelOnDisposeCts::Create();
    // Runs on unattended until the token ends with this test. The second car that is waited for is
    // the copy.
    TestDriveKit::Features::All().StreamCopy(own, build, test.Token()).Forget();
    Until([] { return CarManager::All().size() == 2; });
}

TEST_F(Company, CarsAtAMeetTakeThePlacesThatAreFree) {
    for (const float x : {10.0f, 20.0f}) {
        auto& place = SceneObject::Create("place");
        place.SetPosition({x, 0, 0});
        place.AddComponent<CarMeetSpawn>();
    }
    const auto build = Build("nibbet");
    CarMeetClient meets(session.clients);
    const auto join = [&] {
        auto meet = MakeOwned<CarMeetSessionManager>("Undertow", "blackmarket", build, meets);
        session.realtime->Answer("/car-meet/join/random", R"({ "success": true, "carMeetId": "m1", "members": [)" +
                                                              Member("a", build) + "," + Member("b", build) + "] }");
        session.realtime->TellNames();
        return meet;
    };
    auto meet = join();
    // Draws the meet as two letters: the place at 10 first, the one at 20 second, each with the
    // first letter of its car. "rn" is a rasuno on the first and a nibbet on the second, a dash is
    // a free place.
    const auto places = [&] {
        App::Pump(200);
        std::string places = "--";
        for (const auto* car : CarManager::All())
            places[car->Rigidbody().Position().x > 15] = car->CarBuild()->CarDefinition->GetId()[0];
        return places;
    };
    Until([] { return CarManager::All().size() == 2; });
    EXPECT_EQ(places(), "nn");
    Hear("/car-meet/m1/car-build-update", Member("a", Build("rasuno")));
    // Only the car changes: "a" keeps the first place and "b" is left alone.
    Until([&] { return places() == "rn"; });
    // Both places are taken, so "c" gets none. Nor does "c" move up when "a" leaves, as the "-n"
    // shows: the place stays free for "d", who comes later.
    Hear("/car-meet/m1/member-joined", Member("c", build));  // no room
    Hear("/car-meet/m1/member-left", Gone("a"));
    EXPECT_EQ(places(), "-n");
    Hear("/car-meet/m1/member-joined", Member("d", build));
    Until([&] { return places() == "nn"; });
    // Whoever tries one car after the other is seen to change, also where building one takes longer than each stays.
    ExpensiveWorkCoordinator::Clock = [] {
        // Each reading moves this clock on by 10 ms, so work that is measured by it seems slow and
        // is spread over more frames.
        static std::chrono::steady_clock::time_point now;
        return now += std::chrono::milliseconds(10);
    };
    const auto shows = [&](const char* car) {
        return std::ranges::any_of(CarManager::All(), [&](const auto* one) {
            return one->CarBuild()->CarDefinition->GetId() == car && one->Rigidbody().Position().x > 15;
        });
    };
    bool isNext = true;
    Until([&] {
        // Each round changes the car of "b" again, starting with the rasuno, whether or not the
        // last one is built. If each change threw away the work on the one before, none would ever
        // show.
        Hear("/car-meet/m1/car-build-update", Member("b", Build(std::exchange(isNext, !isNext) ? "rasuno" : "nibbet")));
        return shows("rasuno");
    });
    // The clock is shared by the whole process and has to run normally again for what follows.
    ExpensiveWorkCoordinator::Clock = &std::chrono::steady_clock::now;
    // The player's own change has to reach the others, so the last request sent must be the
    // update.
    meet->UpdateCarBuild(Build("rasuno"));
    App::Pump(3);
    EXPECT_EQ(session.realtime->Paths().back(), "/car-meet/update-car-build");
    meet.reset();
    App::Pump(2);
    EXPECT_TRUE(CarManager::All().empty());

    meet = join();  // the game ends while one car is on its way and the next one waits
    Hear("/car-meet/m1/car-build-update", Member("b", Build("rasuno")));
    // The meet is still alive here and goes only when the test returns, so it must cope with the
    // scene going first.
    App::Reset();
}

}  // namespace
