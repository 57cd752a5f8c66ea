// What company costs: the cars of sixteen other players, driven from what arrives of them, beside as many ghosts of the
// same drive.
#include "SetUp.h"
#include "bench/Drive.h"
#include "cars/replay/CarReplay.h"
#include "engine/assets/Pack.h"
#include "engine/render/RenderPipeline.h"
#include "engine/window/Window.h"
#include "realtime/StreamedCarManager.h"
#include "realtime/streaming/CompressableStreamedRecordingChunk.h"
#include "realtime/streaming/RecordingStreamer.h"

namespace {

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

void CompareCars(Measures& measures) {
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

}  // namespace

int main() {
    App::Start(&SetUpGame);
    const Window window("Together", {1280, 720}, true);
    RenderPipeline::SetResting(true);
    Assets::AddSource(Pack::Open("build/packs"));
    Measures measures;
    CompareCars(measures);
    App::Stop();
    return measures.Result();
}
