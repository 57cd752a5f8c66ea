// What a purchase costs the game server: against a request that does nothing, and with a thousand players against ten.
#include <time.h>

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/read.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/write.hpp>
#include <filesystem>

#include "backend/wire/Operations.h"
#include "bench/Measure.h"
#include "localserver/LocalServer.h"
#include "localserver/storage/ContentPacks.h"

namespace asio = boost::asio;

namespace {

asio::io_context Context;

// A player with a connection of its own. It costs next to nothing itself.
class Connection {
public:
    explicit Connection(const std::string& uri, int number) : _socket(Context) {
        const auto port = std::uint16_t(std::stoi(uri.substr(uri.rfind(':') + 1)));
        _socket.connect({asio::ip::make_address("127.0.0.1"), port});
        _socket.set_option(asio::ip::tcp::no_delay(true));
        const auto name = fmt::format("Bench_{}", number);
        _token = JsonSerialisation::Deserialize<RegisterLoginResponse>(
                     Ask(Operations::RegisterAsGuest({name, Language::English})))
                     .Token;
        Ask(Operations::DebugGiveCurrency({GameDatabase::First<CurrencyTypes>().Credits->CreateBundle(1'000'000'000)}));
    }

    std::string RequestFor(const auto& call) const {
        const auto body = call.body.value_or("");
        return fmt::format("{} {} HTTP/1.1\r\nHost: x\r\nAuthorization: Bearer {}\r\nContent-Length: {}\r\n\r\n{}",
                           MethodOf(call.verb), call.path, _token, body.size(), body);
    }
    void Send(const std::string& request) { asio::write(_socket, asio::buffer(request)); }
    std::string Receive() {
        std::string answer;
        const auto head = asio::read_until(_socket, asio::dynamic_buffer(answer), "\r\n\r\n");
        if (!answer.starts_with("HTTP/1.1 200")) throw std::runtime_error(answer);
        const auto length = answer.find("Content-Length: ") + 16;
        const auto size = std::size_t(std::stoi(answer.substr(length)));
        if (answer.size() < head + size)
            asio::read(_socket, asio::dynamic_buffer(answer), asio::transfer_exactly(head + size - answer.size()));
        return answer.substr(head);
    }
    std::string Ask(const auto& call) {
        Send(RequestFor(call));
        return Receive();
    }

private:
    asio::ip::tcp::socket _socket;
    std::string _token;
};

// The processor's seconds that went to the server: everything but this thread.
double ServerTime() {
    const auto of = [](clockid_t clock) {
        timespec time{};
        clock_gettime(clock, &time);
        return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
    };
    return of(CLOCK_PROCESS_CPUTIME_ID) - of(CLOCK_THREAD_CPUTIME_ID);
}

}  // namespace

int main() {
    const auto data = (std::filesystem::temp_directory_path() / fmt::format("bench-server-{}", getpid())).string();
    Measures measures;
    {
        const std::string packs = "build/packs";
        const ContentPacks content(packs);
        const GameDatabase::OfThisThread definitions(content.Definitions());
        const LocalServer server({.dataFolder = data, .packFolder = packs, .allowsDeveloperCalls = true});
        const Ref purchase = GameDatabase::Lookup<SingleCurrencyRegularPurchase>("store_token_s");

        std::vector<std::unique_ptr<Connection>> players;
        for (int i = 0; i < 1000; ++i) players.push_back(std::make_unique<Connection>(server.Uri(), i));
        const auto buy = players[0]->RequestFor(Operations::PurchaseCurrency(purchase));
        const auto nothing = players[0]->RequestFor(Operations::GetRealtimeInfo());
        const auto repeat = [&](const std::string& request) {
            return [&] {
                for (int i = 0; i < 200; ++i) players[0]->Send(request), players[0]->Receive();
            };
        };
        measures.Compare("a purchase against an empty request", 4, repeat(buy), repeat(nothing));

        // All of them buy at once, again and again.
        std::vector<std::string> requests;
        for (const auto& player : players)
            requests.push_back(player->RequestFor(Operations::PurchaseCurrency(purchase)));
        const auto timeOfPurchase = [&](std::size_t count) {
            const double start = ServerTime();
            for (std::size_t i = 0; i < requests.size(); i += count) {
                for (std::size_t player = 0; player < count; ++player) players[player]->Send(requests[player]);
                for (std::size_t player = 0; player < count; ++player) players[player]->Receive();
            }
            return ServerTime() - start;
        };
        double amongTen = 1e9, amongThousand = 1e9;
        for (int round = 0; round < 15; ++round) {
            amongTen = std::min(amongTen, timeOfPurchase(10));
            amongThousand = std::min(amongThousand, timeOfPurchase(1000));
        }
        measures.Report("a purchase among 1000 players against one among 10", 1.5, amongThousand / amongTen);
    }
    std::filesystem::remove_all(data);
    return measures.Result();
}
