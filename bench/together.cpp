// Driving together: whether a server keeps up with a thousand players who stream their cars to each other.
#include <filesystem>
#include <thread>

#include "backend/realtime/SocketIoSerialiser.h"
#include "backend/wire/RealtimeEvents.h"
#include "bench/Measure.h"
#include "bench/ServerConnection.h"
#include "engine/core/Waits.h"
#include "engine/net/SocketIoClient.h"
#include "localserver/LocalServer.h"
#include "localserver/storage/ContentPacks.h"

namespace {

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
        const LocalServer server({.dataFolder = data, .packFolder = packs});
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
        measures.Report("their way after 12 seconds against the beginning", 2,
                        middle(2 * third, delays.size()) / middle(0, third));
        fmt::print("  it takes {:.1f} ms\n", middle(0, delays.size()) * 1000);
    }
    std::filesystem::remove_all(data);
}

}  // namespace

int main() {
    Measures measures;
    MeasureRelays(measures);
    return measures.Result();
}
