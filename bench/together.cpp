// Driving together: what the cars of other players cost beside as many ghosts of the same drive, and whether a server
// keeps up with a thousand players who stream their cars to each other.
#include <filesystem>
#include <thread>

#include "SetUp.h"
#include "backend/realtime/SocketIoSerialiser.h"
#include "backend/wire/RealtimeEvents.h"
#include "bench/Drive.h"
#include "bench/Measure.h"
#include "bench/ServerConnection.h"
#include "cars/replay/CarReplay.h"
#include "engine/assets/Pack.h"
#include "engine/core/Waits.h"
#include "engine/net/SocketIoClient.h"
#include "engine/render/RenderPipeline.h"
#include "engine/window/Window.h"
#include "localserver/LocalServer.h"
#include "localserver/storage/ContentPacks.h"
#include "realtime/StreamedCarManager.h"
#include "realtime/streaming/RecordingStreamer.h"
#include "realtime/wire/CompressableStreamedRecordingChunk.h"

namespace {

// ---------------------------------------------------------------------------------------------------------------- cars

constexpr int Others = 16, Frames = 900;
constexpr const char *Place = "brinehook", *Course = "race_tidewall_dash";

struct Recording {
    std::shared_ptr<const CarReplay> ghost;
    std::vector<CompactBinary::Bytes> chunks;
};

Recording Record() {
    const Drive drive(Place, Course, 0);
    const auto ghost = std::make_shared<CarReplayGenerator>();
    const auto streamer = std::make_shared<RecordingStreamer>();
    Recording recording;
    streamer->ChunkGenerated.Add([&](const StreamedRecordingChunk& chunk) {
        recording.chunks.push_back(chunk.ConverToCompressableChunk().Serialise());
    });
    auto& car = *CarManager::All().front();
    const auto first = car.RecorderScope(ghost), second = car.RecorderScope(streamer);
    App::Pump(Frames);
    recording.ghost = ghost->GetGeneratedReplay();
    return recording;
}

CarBuild Build() { return CarBuild::Stock(GameDatabase::Lookup<CarDefinition>("rasuno")); }

// From the frame on in which both kinds drive.
double FrameOf(const std::function<void(int frame)>& goOn) {
    std::vector<double> frames;
    for (int frame = 0; frame < Frames - 60; ++frame) {
        const double seconds = Seconds([&] { goOn(frame), App::Pump(); });
        if (frame > Frames / 2) frames.push_back(seconds);
    }
    if (CarManager::All().size() <= Others) throw std::runtime_error("The others have not come");
    return Median(frames);
}

double FrameWithGhosts(const Recording& recording) {
    const Drive drive(Place, Course, 0);
    for (int i = 0; i < Others; ++i) CarFactory::Spawn(Build(), true, Vec3{0}, NoRotation).Forget();
    PumpUntil([] { return CarManager::All().size() > Others; });
    for (auto* car : std::vector(CarManager::All().begin() + 1, CarManager::All().end()))
        car->StartPlayback(recording.ghost);
    return FrameOf([](int) {});
}

double FrameWithPlayers(const Recording& recording) {
    const Drive drive(Place, Course, 0);
    std::vector<Owned<StreamedCarManager>> cars;
    for (int i = 0; i < Others; ++i)
        cars.push_back(MakeOwned<StreamedCarManager>(CarDriver::Create({}, "Saffi_9", {}, false), Build()));
    return FrameOf([&](int frame) {
        if (frame % CarReplayConsts::ChunkFrameLength) return;
        const auto& bytes = recording.chunks.at(std::size_t(frame / CarReplayConsts::ChunkFrameLength));
        for (const auto& car : cars)
            car->AddChunk(CompressableStreamedRecordingChunk::Deserialise(bytes).ConvertToRegularChunk());
    });
}

void MeasureCars(Measures& measures) {
    const auto recording = Record();
    double ghosts = 1e9, players = 1e9;
    for (int i = 0; i < 3; ++i) {
        ghosts = std::min(ghosts, FrameWithGhosts(recording));
        players = std::min(players, FrameWithPlayers(recording));
    }
    fmt::print("{:.2f} ms a frame with {} players, {:.2f} with as many ghosts\n", players * 1000, Others,
               ghosts * 1000);
    measures.Report("cars of other players", 1.1, players / ghosts);
}

// -------------------------------------------------------------------------------------------------------------- server

using Clock = std::chrono::steady_clock;

// Sends chunks of the usual size, and times those of the others.
class Driver {
public:
    Driver(const std::string& uri, int number, std::vector<double>& delays) : _delays(delays) {
        ServerConnection connection(uri, number);
        HttpHeaders headers;
        headers.Add("Authorization", "Bearer " + connection.Token());
        headers.Add("QVR-Active-Session-Id", JsonSerialisation::Deserialize<StartNewSessionResponse>(
                                                 connection.Ask(Operations::StartNewSession()))
                                                 .SessionId);
        _client.emplace(SocketIoClient::Options{.url = uri, .headers = headers},
                        SocketIoClient::Listener{[this] { Join(); }, [](auto) {},
                                                 [this](const SocketIoEvent& event) { Receive(event); }});
        _client->Connect();
    }
    bool HasJoined() const { return !Uuid::IsNullOrEmpty(_cruise.OnlineCruiseId); }
    void Drive() {
        SocketIoBytes chunk(500);
        const auto now = Clock::now();
        std::memcpy(chunk.data(), &now, sizeof now);
        _client->Emit(RealtimeEvents::BroadcastChunk.path, SocketIoSerialiser::Serialize(chunk, _cruise));
    }

private:
    void Join() {
        RealtimeEvents::RandomCruise request{.Category = "brinehook"};
        request.CarBuild = CarBuild::Stock(GameDatabase::Lookup<CarDefinition>("nibbet"));
        _client->Emit(RealtimeEvents::JoinRandomCruise.path, SocketIoSerialiser::Serialize(request),
                      [this](const std::optional<SocketIoArguments>& answer) {
                          _cruise.OnlineCruiseId =
                              SocketIoSerialiser::Deserialize<CruiseJoinDto>(*answer).OnlineCruiseId;
                      });
    }
    void Receive(const SocketIoEvent& event) {
        if (event.attachments.empty()) return;
        Clock::time_point sent;
        std::memcpy(&sent, event.attachments[0].data(), sizeof sent);
        _delays.push_back(std::chrono::duration<double>(Clock::now() - sent).count());
    }

    std::vector<double>& _delays;
    std::optional<SocketIoClient> _client;
    RealtimeEvents::Cruise _cruise;
};

// Where queues grow, chunks take longer and longer.
void MeasureRelays(Measures& measures) {
    const auto data = (std::filesystem::temp_directory_path() / fmt::format("bench-together-{}", getpid())).string();
    {
        const std::string packs = "build/packs";
        const ContentPacks content(packs);
        const GameDatabase::OfThisThread definitions(content.Definitions());
        const LocalServer server({.dataFolder = data, .packFolder = packs, .mostOfMachine = 2000});
        constexpr std::size_t players = 1000, lobby = 16, rounds = 30;
        constexpr std::chrono::microseconds aChunk{400'000};
        std::vector<double> delays;
        std::vector<std::unique_ptr<Driver>> drivers;
        while (drivers.size() < players) {
            drivers.push_back(std::make_unique<Driver>(server.Uri(), int(drivers.size()), delays));
            while (!drivers.back()->HasJoined()) RunPostedActions();
        }

        const auto start = Clock::now();
        for (std::size_t i = 0; i < rounds * players; ++i) {
            drivers[i % players]->Drive();
            RunPostedActions();
            std::this_thread::sleep_until(start + i * aChunk / players);
        }
        constexpr std::size_t expected =
            rounds * (players / lobby * lobby * (lobby - 1) + players % lobby * (players % lobby - 1));
        for (const auto end = Clock::now() + std::chrono::seconds(2); delays.size() < expected && Clock::now() < end;)
            RunPostedActions();
        const auto middle = [&](std::size_t from, std::size_t to) {
            std::vector part(delays.begin() + std::ptrdiff_t(from), delays.begin() + std::ptrdiff_t(to));
            std::ranges::nth_element(part, part.begin() + std::ptrdiff_t(part.size() / 2));
            return part[part.size() / 2];
        };
        const auto third = delays.size() / 3;
        measures.Report("chunks sent to 1000 players against those that came", 1.001,
                        double(expected) / double(delays.size()));
        measures.Report("way of a chunk after 12 seconds against the time until the next one", 0.25,
                        middle(2 * third, delays.size()) / std::chrono::duration<double>(aChunk).count());
        fmt::print("  it takes {:.1f} ms, {:.1f} in the beginning\n", middle(2 * third, delays.size()) * 1000,
                   middle(0, third) * 1000);
    }
    std::filesystem::remove_all(data);
}

}  // namespace

int main() {
    Measures measures;
    MeasureRelays(measures);
    App::Start(&SetUpGame);
    {
        const Window window("Together", {1280, 720}, true);
        RenderPipeline::SetResting(true);
        Assets::AddSource(Pack::Open("build/packs"));
        MeasureCars(measures);
    }
    App::Stop();
    return measures.Result();
}
