// Driving together: what the cars of other players cost beside as many ghosts of the same drive, and whether a server
// keeps up with a thousand players who stream their cars to each other.
#include <time.h>

#include <atomic>
#include <filesystem>

#include "SetUp.h"
#include "backend/realtime/SocketIoSerialiser.h"
#include "backend/wire/RealtimeEvents.h"
#include "bench/Drive.h"
#include "bench/Measure.h"
#include "bench/ServerConnection.h"
#include "cars/replay/CarReplay.h"
#include "cars/visuals/livery/DecalManager.h"
#include "engine/assets/Pack.h"
#include "engine/core/Waits.h"
#include "engine/net/SocketIoClient.h"
#include "engine/render/RenderPipeline.h"
#include "engine/window/Window.h"
#include "gamedata/activities/HouseLivery.h"
#include "localserver/LocalServer.h"
#include "localserver/storage/ContentPacks.h"
#include "realtime/StreamedCarManager.h"
#include "realtime/streaming/RecordingStreamer.h"
#include "realtime/wire/CompressableStreamedRecordingChunk.h"

namespace {

// ---------------------------------------------------------------------------------------------------------------- cars

constexpr int Others = 16, Frames = 900;
constexpr const char *Place = "brinehook", *Course = "race_tidewall_dash";

// One drive in two forms: whole, for ghosts that share it, and as the serialised chunks in which a
// player's car arrives.
struct Recording {
    std::shared_ptr<const CarReplay> ghost;
    std::vector<CompactBinary::Bytes> chunks;
};

// Both recorders listen to the same car over the same 900 frames, so that ghosts and players later
// drive the same way.
Recording Record() {
    const Drive drive(Place, Course, 0);
    auto& car = *CarManager::All().front();
    const auto ghost = std::make_shared<CarReplayGenerator>();
    const auto streamer = std::make_shared<RecordingStreamer>(&car);
    Recording recording;
    // Chunks are kept as bytes, so that FrameWithPlayers has to read them as if they had come over
    // the network.
    streamer->ChunkGenerated.Add([&](const StreamedRecordingChunk& chunk) {
        recording.chunks.push_back(chunk.ConverToCompressableChunk().Serialise());
    });
    // Recording lasts as long as these two scopes, so they have to be held while the frames are
    // pumped.
    const auto first = car.RecorderScope(ghost), second = car.RecorderScope(streamer);
    App::Pump(Frames);
    recording.ghost = ghost->GetGeneratedReplay();
    return recording;
}

// Ghosts and players use the same car, which leaves the way they are driven as the difference
// between them.
CarBuild Build() { return CarBuild::Stock(GameDatabase::Lookup<CarDefinition>("rasuno")); }

// From the frame on in which both kinds drive.
double FrameOf(const std::function<void(int frame)>& goOn) {
    // Runs 840 frames, 60 fewer than were recorded, and counts those from 451 to 839, when the
    // others have had time to appear.
    std::vector<double> frames;
    for (int frame = 0; frame < Frames - 60; ++frame) {
        // What goOn does is part of the measured frame, so unpacking chunks is charged to the
        // players.
        const double seconds = Seconds([&] { goOn(frame), App::Pump(); });
        if (frame > Frames / 2) frames.push_back(seconds);
    }
    // The drive's own car and 16 others make 17. With fewer, the frames would look cheap for the
    // wrong reason.
    if (CarManager::All().size() <= Others) throw std::runtime_error("The others have not come");
    return Median(frames);
}

double FrameWithGhosts(const Recording& recording) {
    const Drive drive(Place, Course, 0);
    for (int i = 0; i < Others; ++i) CarFactory::Spawn(Build(), true, Vec3{0}, NoRotation).Forget();
    // Spawning is not awaited above, so playback has to wait until all the cars are in the list.
    PumpUntil([] { return CarManager::All().size() > Others; });
    // Skips the first car, the one of the drive, and walks over a copy of the list.
    for (auto* car : std::vector(CarManager::All().begin() + 1, CarManager::All().end()))
        car->StartPlayback(recording.ghost);
    return FrameOf([](int) {});
}

// Unlike the ghosts, these cars get their drive piece by piece while the frames are measured.
double FrameWithPlayers(const Recording& recording) {
    const Drive drive(Place, Course, 0);
    std::vector<Owned<StreamedCarManager>> cars;
    for (int i = 0; i < Others; ++i)
        cars.push_back(MakeOwned<StreamedCarManager>(CarDriver::Create({}, "Saffi_9", {}, false), Build()));
    return FrameOf([&](int frame) {
        // Passes on a chunk only on the frames where one begins. With a length of 30, frame 0
        // would take chunk 0, frame 30 chunk 1 and frame 60 chunk 2.
        if (frame % CarReplayConsts::ChunkFrameLength) return;
        // A missing chunk throws here instead of leaving the cars without data. The bytes are
        // unpacked anew for each car, as they would be for 16 separate players.
        const auto& bytes = recording.chunks.at(std::size_t(frame / CarReplayConsts::ChunkFrameLength));
        for (const auto& car : cars)
            car->AddChunk(CompressableStreamedRecordingChunk::Deserialise(bytes).ConvertToRegularChunk());
    });
}

void MeasureCars(Measures& measures) {
    const auto recording = Record();
    double ghosts = 1e9, players = 1e9;
    // Ghosts and players take turns on one recording, and the least of three runs counts for each.
    for (int i = 0; i < 3; ++i) {
        ghosts = std::min(ghosts, FrameWithGhosts(recording));
        players = std::min(players, FrameWithPlayers(recording));
    }
    fmt::print("{:.2f} ms a frame with {} players, {:.2f} with as many ghosts\n", players * 1000, Others,
               ghosts * 1000);
    measures.Report("cars of other players", 1.1, players / ghosts);
}

// Processor time until somebody's car stands there with its livery. Many small decals cost others little more than few.
double CostOfDecals(std::size_t count) {
    const auto livery = GameDatabase::GetAllElements<HouseLivery>().front();
    auto build = CarBuild::Stock(livery->CarDefinition);
    for (std::size_t i = 0; i < count; ++i) {
        // Every layer starts as a copy of the livery's first one and is then shrunk and moved on a
        // grid of ten per row: number 23 moves by 0.06 along the second axis and by 0.2 along the
        // third.
        auto& layer = build.DecalLayers.emplace_back(livery->DecalLayers.front());
        layer.Scale *= Vec3{0.2f, 0.2f, 1};  // through the body all the same
        layer.Position += Vec3{0, 0.02f * float(i % 10), 0.1f * float(i / 10)};
    }
    // This clock adds up the processor time of all threads, so work on other threads counts and
    // idle waiting does not.
    const auto begin = std::clock();
    const auto car = CarFactory::Spawn(build, true, Vec3{0, 1, 0}, NoRotation);
    PumpUntil([&] { return car.IsDone(); });
    const auto& manager = *car.Result()->Owner().GetInChildren<DecalManager>();
    // Both are asked, because a bake that is still due has not started and would pass for finished
    // if only IsBaking were checked.
    PumpUntil([&] { return !manager.NeedsToBake() && !manager.IsBaking(); });
    // Drawing that is still queued has to end before the clock is read.
    glFinish();
    const auto cost = double(std::clock() - begin) / CLOCKS_PER_SEC;
    // Comes after the reading, so that removing the car is not part of its cost.
    CarFactory::Despawn(car.Result());
    return cost;
}

void MeasureDecals(Measures& measures) {
    const Drive drive(Place, Course, 0);
    constexpr std::size_t few = 5, many = 150;  // a livery takes no more
    double least = 1e9, most = 1e9;
    for (int i = 0; i < 3; ++i) least = std::min(least, CostOfDecals(few)), most = std::min(most, CostOfDecals(many));
    fmt::print("{:.2f} s of processor time for a car with {} small decals, {:.2f} for one with {}\n", most, many, least,
               few);
    measures.Report("a car with many small decals against one with few", 3, most / least);
}

// -------------------------------------------------------------------------------------------------------------- server

// Sends chunks of the usual size, and counts those of the others.
class Driver {
public:
    // A short-lived connection signs the player in and starts a session, since the socket needs
    // both in its headers. The counter is shared by all drivers and not atomic, so events must
    // arrive on one thread.
    Driver(const std::string& uri, int number, std::size_t& received) : _received(received) {
        ServerConnection connection(uri, number);
        HttpHeaders headers;
        headers.Add("Authorization", "Bearer " + connection.Token());
        headers.Add("QVR-Active-Session-Id", JsonSerialisation::Deserialize<StartNewSessionResponse>(
                                                 connection.Ask(Operations::StartNewSession()))
                                                 .SessionId);
        // The client is optional because it can be built only once the headers are known. Its
        // listener holds this object's address, so a driver must not move. Only events with
        // attachments count as chunks.
        _client.emplace(
            SocketIoClient::Options{.url = uri, .headers = headers},
            SocketIoClient::Listener{[this] { Join(); }, [](auto) {},
                                     [this](const SocketIoEvent& event) { _received += !event.attachments.empty(); }});
        _client->Connect();
    }
    // The id stays empty until the answer to Join has come. Drive sends it along with each chunk
    // and so must wait for this.
    bool HasJoined() const { return !Uuid::IsNullOrEmpty(_cruise.OnlineCruiseId); }
    void Drive() {
        _client->Emit(RealtimeEvents::BroadcastChunk.path, SocketIoSerialiser::Serialize(SocketIoBytes(500), _cruise));
    }

private:
    // Everybody asks for the same category, so that the server can put them together in lobbies.
    void Join() {
        RealtimeEvents::RandomCruise request{.Category = "brinehook"};
        request.CarBuild = CarBuild::Stock(GameDatabase::Lookup<CarDefinition>("nibbet"));
        _client->Emit(RealtimeEvents::JoinRandomCruise.path, SocketIoSerialiser::Serialize(request),
                      [this](const std::optional<SocketIoArguments>& answer) {
                          _cruise.OnlineCruiseId =
                              SocketIoSerialiser::Deserialize<CruiseJoinDto>(*answer).OnlineCruiseId;
                      });
    }

    std::size_t& _received;
    std::optional<SocketIoClient> _client;
    RealtimeEvents::Cruise _cruise;
};

// Tells the time of whichever thread calls it; for the server's share it has to run on the
// server's thread.
double ProcessorTimeOfThisThread() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

// All send a chunk, and the next one when all have got those of the others: whatever else the machine does meanwhile,
// the server's own time tells how many players it can hold.
void MeasureRelays(Measures& measures) {
    const auto data = (std::filesystem::temp_directory_path() / fmt::format("bench-together-{}", getpid())).string();
    {
        const std::string packs = "build/packs";
        const ContentPacks content(packs);
        const GameDatabase::OfThisThread definitions(content.Definitions());
        // Written on the server's thread and read on this one, hence atomic. It is declared before
        // the server, whose clock refers to it until the server is gone.
        std::atomic<double> serverTime = 0;
        const auto clock = [&] {  // the server asks for each message
            serverTime = ProcessorTimeOfThisThread();
            return DeviceUtcNow();
        };
        const LocalServer server({.dataFolder = data, .packFolder = packs, .mostOfMachine = 2000, .clock = clock});
        constexpr std::size_t players = 1000, lobby = 16, rounds = 30;
        // The seconds of play that one chunk stands for. The rounds do not wait that long; the
        // figure only serves to work out the share.
        constexpr double betweenChunks = 0.4;
        std::size_t received = 0;
        std::vector<std::unique_ptr<Driver>> drivers;
        // The next player connects only when the last one has joined, so the joins do not overlap.
        while (drivers.size() < players) {
            drivers.push_back(std::make_unique<Driver>(server.Uri(), int(drivers.size()), received));
            while (!drivers.back()->HasJoined()) RunPostedActions();
        }

        // Each chunk reaches everybody else in its lobby. 1,000 players fill 62 lobbies of 16,
        // which makes 992 * 15 = 14,880, and the 8 left over add 8 * 7 = 56: 14,936 chunks a
        // round.
        constexpr std::size_t ofRound = players / lobby * lobby * (lobby - 1) + players % lobby * (players % lobby - 1);
        // Read after everybody has joined, so that signing in and joining are left out.
        const double before = serverTime;
        for (std::size_t round = 1; round <= rounds; ++round) {
            for (const auto& driver : drivers) driver->Drive();
            const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
            while (received < round * ofRound && std::chrono::steady_clock::now() < end) RunPostedActions();
            // The counter runs on over all rounds, so round 2 waits for 29,872. Going on with
            // fewer would make the server look faster than it is.
            if (received < round * ofRound) throw std::runtime_error("Chunks were lost");
        }
        // 30 rounds stand for 12 s of play. If the server worked 6 s for them, the share is 0.5,
        // and the line below reckons with 2,000 players.
        const double share = (serverTime - before) / (rounds * betweenChunks);
        measures.Report("the server's time for 1000 players who drive together against what it has", 0.9, share);
        fmt::print("  it can hold {:.0f}\n", players / share);
    }
    std::filesystem::remove_all(data);
}

}  // namespace

// The server is measured before the game starts, so that no frames of the game run beside it. The
// block closes the window before App::Stop.
int main() {
    Measures measures;
    MeasureRelays(measures);
    App::Start(&SetUpGame);
    {
        const Window window("Together", {1280, 720}, true);
        RenderPipeline::SetResting(true);
        Assets::AddSource(Pack::Open("build/packs"));
        MeasureDecals(measures);
        MeasureCars(measures);
    }
    App::Stop();
    return measures.Result();
}
