#include "tools/spoilers.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <filesystem>

#include "engine/data/Json.h"
#include "gamedata/GameDatabase.h"
#include "localserver/tests/OnlineGame.h"
#include "localserver/tests/ServerPlayer.h"
#include "model/metagame/LiveryData.h"

namespace asio = boost::asio;
namespace http = boost::beast::http;
using tcp = asio::ip::tcp;
using SteadyClock = std::chrono::steady_clock;
using namespace std::chrono_literals;

namespace {

// A machine of its own, by its address: what it does must not count for the honest player.
class Spoiler {
public:
    explicit Spoiler(const std::string& uri) : _port(std::uint16_t(std::stoi(uri.substr(uri.rfind(':') + 1)))) {}

    // None where the server has had enough.
    std::optional<tcp::socket> Connect() {
        tcp::socket socket(_context);
        boost::system::error_code error;
        socket.open(tcp::v4(), error);
        socket.bind({asio::ip::make_address("127.0.0.2"), 0}, error);
        if (!error) socket.connect({asio::ip::make_address("127.0.0.1"), _port}, error);
        return error ? std::nullopt : std::optional(std::move(socket));
    }
    // Sends that, and reads nothing.
    void Hold(const std::string& bytes) {
        auto socket = Connect();
        boost::system::error_code ignored;
        if (!socket) return;
        socket->non_blocking(true);
        asio::write(*socket, asio::buffer(bytes), ignored);
        _held.push_back(std::move(*socket));
    }
    std::string Ask(http::verb verb, const std::string& path, std::string body = {}) {
        try {
            if (!_talk) _talk = Connect();
            if (!_talk) return {};
            http::request<http::string_body> request{verb, path, 11, std::move(body)};
            request.set(http::field::host, "127.0.0.1");
            if (!token.empty()) request.set(http::field::authorization, "Bearer " + token);
            request.prepare_payload();
            http::write(*_talk, request);
            http::response<http::string_body> answer;
            http::read(*_talk, _read, answer);
            if (!answer.keep_alive()) Leave();
            return answer.result() == http::status::ok ? answer.body() : std::string();
        } catch (const boost::system::system_error&) {
            Leave();
            return {};
        }
    }
    std::string TextIn(const std::string& answer, const char* name) const {
        return answer.empty() ? "" : std::string(ParseJson(answer).at(name).as_string());
    }
    void SignIn() {
        const auto name = fmt::format("Sp{}", ++_names);
        token = TextIn(Ask(http::verb::post, "/access/register/guest", R"({"username":")" + name + "\"}"), "token");
    }

    std::string token;

private:
    void Leave() {
        _talk.reset();
        _read.clear();
    }
    static inline int _names = 0;
    asio::io_context _context;
    const std::uint16_t _port;
    std::optional<tcp::socket> _talk;
    boost::beast::flat_buffer _read;
    std::vector<tcp::socket> _held;
};

struct Way {
    const char* name;
    std::function<void(Spoiler&)> again;  // as often as there is time
};

std::vector<Way> AllWays(const std::string& largestFile) {
    const auto post = [](const std::string& path, const std::string& head, std::size_t size) {
        return fmt::format("POST {} HTTP/1.1\r\nHost: 127.0.0.1\r\n{}Content-Length: {}\r\n\r\n", path, head, size);
    };
    const auto placeForPicture = [](Spoiler& spoiler) {
        const auto uri = spoiler.TextIn(spoiler.Ask(http::verb::post, "/photo-share/begin"), "imageUploadUri");
        return uri.empty() ? uri : uri.substr(uri.find('/', 8));
    };
    return {
        {"asks for downloads and takes none",
         [=](Spoiler& spoiler) { spoiler.Hold("GET " + largestFile + " HTTP/1.1\r\nHost: 127.0.0.1\r\n\r\n"); }},
        {"begins requests that never end",
         [=](Spoiler& spoiler) {
             spoiler.Hold(post("/access/register/guest", "", 1'000'000));
             spoiler.Hold(post("/account/change-username", "Authorization: Bearer " + spoiler.token + "\r\n", 900'000) +
                          std::string(500'000, ' '));
         }},
        {"brings pictures that nobody will see",
         [=](Spoiler& spoiler) {
             const auto place = placeForPicture(spoiler);
             if (!place.empty()) spoiler.Ask(http::verb::put, place, std::string(7 << 20, 'x'));
         }},
        {"signs in as somebody new", [](Spoiler& spoiler) { spoiler.SignIn(); }},
        {"asks for codes",
         [number = 0](Spoiler& spoiler) mutable {
             spoiler.Ask(http::verb::post, "/access/register/email/initiate",
                         fmt::format(R"({{"email":"{}@spoiler.example"}})", ++number));
         }},
        {"wants a car that is not there",
         [](Spoiler& spoiler) { spoiler.Ask(http::verb::post, "/game-logic/car/none/set-active"); }},
    };
}

std::uintmax_t SizeOf(const std::string& folder) {
    std::uintmax_t size = 0;
    std::error_code gone;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
        if (file.is_regular_file(gone)) size += file.file_size(gone);
    return size;
}

// Cars that nobody could draw, in the cruise that others join.
void DriveAmongThem(const std::string& uri) {
    const auto join = [&](const char* name, const CarBuild& build) {
        ServerGame visitor(uri);
        visitor.transport->SetPlayerAuthorization(
            visitor.Ask(Operations::RegisterAsGuest({name, Language::English})).Token);
        OnlineGame game(std::move(visitor));
        const auto asked = SteadyClock::now();
        const auto cruise = game.Ask(RealtimeEvents::JoinRandomCruise, {"brinehook", Language::English, build});
        if (SteadyClock::now() - asked > 1s) throw std::runtime_error("A cruise is joined too slowly");
        return std::pair(std::move(game), cruise);
    };
    const auto stock = CarBuild::Stock(GameDatabase::Lookup<CarDefinition>("nibbet"));
    auto painted = stock;
    painted.DecalLayers.assign(600, {"", GameDatabase::First<LiveryData>().DefaultDecalDefinition});
    for (auto& layer : painted.DecalLayers) layer.Scale = Vec3(1);
    const auto first = join("Painter", painted), second = join("Painter2", painted), honest = join("Driver", stock);
    if (honest.second.Members.size() != 2) throw std::runtime_error("Players with huge liveries keep others out");
    for (const auto& member : honest.second.Members)
        if (!member.CarBuild.DecalLayers.empty()) throw std::runtime_error("Others must show a huge livery");
    fmt::print("Two cars with 600 decals each: others join them at once, and see them without\n");
}

}  // namespace

void Spoilers::PlayAmongThem(const std::string& uri, const std::string& packs, const std::string& data) {
    DriveAmongThem(uri);
    ServerGame visitor(uri);
    visitor.transport->SetPlayerAuthorization(
        visitor.Ask(Operations::RegisterAsGuest({"Honest", Language::English})).Token);
    ServerPlayer honest(std::move(visitor));
    const auto address =
        honest.Ask(Operations::GetGameServerDetailsForBuild(SemVer("1.0.0"))).PlatformDownloads.at(0).UriOptions.at(0);
    std::filesystem::path largest;
    for (const auto& file : std::filesystem::directory_iterator(packs))
        if (file.path().extension() == ".bundle" && (largest.empty() || file.file_size() > file_size(largest)))
            largest = file.path();

    const auto gift = GameDatabase::First<CurrencyTypes>().ContractTokens->CreateBundle(1);
    for (const auto& way : AllWays(address.substr(address.find('/', 8)) + "/" + largest.filename().string())) {
        const auto sizeBefore = SizeOf(data);
        std::atomic<int> times = 0;
        std::jthread spoiling([&](const std::stop_token& end) {
            Spoiler spoiler(uri);
            spoiler.SignIn();
            for (; !end.stop_requested(); ++times) way.again(spoiler);
        });
        SteadyClock::duration longest{};
        const auto end = SteadyClock::now() + 4s;
        while (SteadyClock::now() < end) {
            const auto asked = SteadyClock::now();
            const int before = honest.Has("cur_token");
            honest.Ask(Operations::DebugGiveCurrency({gift}));
            if (honest.Has("cur_token") != before + 1) throw std::runtime_error("The honest player's books are wrong");
            longest = std::max(longest, SteadyClock::now() - asked);
        }
        spoiling.request_stop();
        spoiling.join();
        const auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(longest).count();
        const auto grown = (SizeOf(data) - std::min(sizeBefore, SizeOf(data))) >> 20;
        fmt::print("Somebody {}, {} times: others wait for {} ms at most, {} MB are used\n", way.name, times.load(),
                   milliseconds, grown);
        if (longest > 1s) throw std::runtime_error("One player keeps the others waiting");
        if (grown > 100) throw std::runtime_error("One player fills the disk");
    }
}
