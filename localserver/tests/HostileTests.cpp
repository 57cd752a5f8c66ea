// What no game would send, and a disk that takes no more: a refusal, no change, and the next request works.
#include <signal.h>
#include <sys/resource.h>

#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/read.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/write.hpp>

#include "backend/ServerAddress.h"
#include "engine/net/PinnedKeys.h"
#include "localserver/http/Machine.h"
#include "localserver/http/OwnAddress.h"
#include "localserver/tests/OnlineGame.h"
#include "localserver/tests/ServerFixture.h"
#include "localserver/tests/ServerPlayer.h"
#include "model/Refusal.h"
#include "model/metagame/LiveryData.h"

using testing::ContainsRegex, testing::HasSubstr, testing::Not, testing::StartsWith;
namespace asio = boost::asio;

namespace {

class Hostile : public ServerFixture {
protected:
    Hostile() { Start(); }
    // A connection that sends just that.
    asio::ip::tcp::socket Send(const std::string& bytes) {
        const auto port = std::uint16_t(std::stoi(server->Uri().substr(server->Uri().rfind(':') + 1)));
        asio::ip::tcp::socket socket(_context);
        socket.connect({asio::ip::make_address("127.0.0.1"), port});
        boost::system::error_code ignored;  // the server may have had enough
        asio::write(socket, asio::buffer(bytes), ignored);
        return socket;
    }
    std::string AnswerTo(const std::string& bytes) {
        auto socket = Send(bytes);
        std::string answer;
        boost::system::error_code end;
        asio::read(socket, asio::dynamic_buffer(answer), end);
        return answer;
    }
    const Ref<CarDefinition> nibbet = Find<CarDefinition>("nibbet");

private:
    asio::io_context _context;
};

TEST_F(Hostile, RequestsAreRefusedAndForgotten) {
    ServerPlayer mio(Register("Mio"));
    mio.Ask(Operations::PurchaseCar(nibbet, {}));
    const auto before = JsonSerialisation::Serialise(mio.Ask(Operations::GetGameData()).GameData);

    const auto post = [&](const std::string& path, const std::string& body, const std::string& more = "") {
        return fmt::format(
            "POST {} HTTP/1.1\r\nHost: localhost\r\nConnection: close\r\nAuthorization: Bearer {}\r\n{}"
            "Content-Length: {}\r\n\r\n{}",
            path, mio.transport->AuthToken(), more, body.size(), body);
    };
    const std::string build = "/game-logic/car/nibbet/update-build", deep(50'000, '[');
    const std::pair<std::string, const char*> requests[] = {
        {"what?\r\n\r\n", " 400 "},
        {"GET / HTTP/1.1\r\nConnection: close\r\n\r\n", " 404 "},
        {"GET /packs/../server.sqlite HTTP/1.1\r\nConnection: close\r\n\r\n", " 404 "},
        {"GET /files/../server.sqlite/0/9/x HTTP/1.1\r\nConnection: close\r\n\r\n", " 403 "},
        {"GET /" + std::string(100'000, 'a') + " HTTP/1.1\r\n\r\n", " 400 "},
        {"POST /access/register/guest HTTP/1.1\r\nContent-Length: 99999999999\r\n\r\n", " 413 "},
        {post("/access/register/guest", "{"), " 400 "},
        {post("/access/register/guest", "{}", "Origin: http://page.example\r\n"), " 403 "},
        {"GET /account HTTP/1.1\r\nHost: page.example:80\r\nConnection: close\r\n\r\n", " 403 "},
        {post("/access/register/guest", "[]"), " 400 "},
        {post("/access/register/guest", "{\"username\": 7}"), " 400 "},
        {post("/game-logic/car/%00/set-active", ""), " 404 "},
        {post("/game-logic/car/cur_cash/set-active", ""), " 404 "},
        {post("/game-logic/car/rasuno/set-active", ""), " 404 "},
        {post("/game-logic/car/nibbet/contracts/none/collect", ""), " 400 "},
        {post("/game-logic/purchase/car/nibbet", "{\"stockColorOptionIndex\": -1}"), " 400 "},
        {post("/challenge/chal_cannery_zone/attempt", "{\"carDefinitionId\": \"nibbet\", \"score\": 1e999}"), " 400 "},
        {post("/game-logic/trackables/progress",
              "{\"entries\": [{\"trackableDefinitionId\": \"trk_jump_performed\", \"progress\": 99999999999999}]}"),
         " 400 "},
        {post(build, "{\"carBuild\": null}"), " 400 "},
        {post(build, deep), " 400 "},
        {post("/photo-share/complete", "{\"imageUploadId\": \"" + std::string(5000, 'a') + "\"}"), " 400 "},
        {post("/debug-game-logic/car/give-all-cars", ""), " 404 "},
    };
    for (const auto& [request, status] : requests)
        EXPECT_THAT(AnswerTo(request).substr(0, 20), HasSubstr(status)) << request.substr(0, 120);

    // Who sends half a request holds up nobody.
    const auto silent = Send("POST /access/register/guest HTTP/1.1\r\nContent-Length: 100\r\n\r\n{");
    EXPECT_EQ(JsonSerialisation::Serialise(mio.Ask(Operations::GetGameData()).GameData), before);
    for (const auto& line : Lines()) EXPECT_THAT(line, Not(ContainsRegex("[[:cntrl:]]")));
}

// Each takes as much room as it may, until there is none left; nor is there for what goes with a picture.
TEST_F(Hostile, FilesOfNothingFindNoRoomInTheEnd) {
    auto mio = Register("Mio");
    const auto bring = [&](const std::string& address, const std::string& rest) {
        const auto path = address.substr(address.find("/files/"));
        return AnswerTo("PUT " + path + " HTTP/1.1\r\nHost: localhost\r\nConnection: close\r\n" + rest);
    };
    auto build = CarBuild::Stock(nibbet);
    const DecalLayer layer{std::string(500, 'x'), GameDatabase::First<LiveryData>().DefaultDecalDefinition};
    build.DecalLayers.assign(100, layer);
    const auto share = [&] {
        const auto begun = mio.Ask(Operations::BeginBuildShare());
        bring(begun.ImageUploadUri, "Content-Length: 3\r\n\r\n\xFF\xD8\xFF");
        return mio.FailureOf(Operations::CompleteBuildShare({begun.ImageUploadId, build})).empty();
    };
    EXPECT_TRUE(share());
    std::string answer;
    for (int i = 0; i < 12; ++i) answer = bring(mio.Ask(Operations::BeginPhotoShare()).ImageUploadUri, "\r\n");
    EXPECT_THAT(answer.substr(0, 20), HasSubstr(" 413 "));
    int shared = 0;
    while (shared < 200 && share()) ++shared;
    EXPECT_LT(shared, 150);  // in what is left of 8 MB
    EXPECT_EQ(mio.Ask(Operations::GetAccount()).Account.Username, "Mio");
}

// Many play behind one address, and games keep their connections for later.
TEST_F(Hostile, WhatRestsMakesRoomForWhoComes) {
    options.mostOfMachine = 5;
    Start();
    auto mio = Register("Mio");
    std::vector<asio::ip::tcp::socket> connections;
    for (int i = 0; i < 20; ++i) {
        connections.push_back(Send("GET /game-server-details/utc-now HTTP/1.1\r\nHost: localhost\r\n\r\n"));
        std::string answer(12, ' ');
        boost::system::error_code end;
        asio::read(connections.back(), asio::buffer(answer), end);
        EXPECT_EQ(answer, "HTTP/1.1 200") << i;
    }
    EXPECT_EQ(mio.Ask(Operations::GetAccount()).Account.Username, "Mio");
    // Whoever is in the middle of something stays.
    for (int i = 0; i < 5; ++i)
        connections.push_back(Send("POST /access/register/guest HTTP/1.1\r\nContent-Length: 100\r\n\r\n{"));
    EXPECT_EQ(AnswerTo("GET / HTTP/1.1\r\nConnection: close\r\n\r\n"), "");
}

TEST_F(Hostile, WhoSaysNothingMakesRoomForWhoComes) {
    std::vector<std::string> logins;
    for (const char* name : {"Mio", "Mute1", "Mute2", "Mute3"}) logins.push_back(Register(name).transport->AuthToken());
    options.mostOfMachine = 3;
    options.address = "::";
    Start();
    const auto uri =
        "http://127.0.0.1:" + std::to_string(std::stoi(server->Uri().substr(server->Uri().rfind(':') + 1)));
    std::vector<asio::ip::tcp::socket> connections;
    const std::string beginOfGreeting("\x16\x03\x01", 3);
    for (int i = 0; i < 20; ++i) connections.push_back(Send(i % 2 ? beginOfGreeting : ""));
    EXPECT_EQ(Game(uri).Ask(Operations::GetServerUtcNow()).UtcNow, now.load());

    const auto play = [&](const std::string& login) {
        Game game(uri);
        game.transport->SetPlayerAuthorization(login);
        return game;
    };
    for (int i = 1; i <= 3; ++i) {
        auto mute = play(logins[i]);
        connections.push_back(Send(fmt::format(
            "GET /socket.io/?EIO=4&transport=websocket HTTP/1.1\r\nHost: 127.0.0.1\r\nUpgrade: websocket\r\n"
            "Connection: Upgrade\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: bXV0ZW11dGVtdXRlbXV0ZQ==\r\n"
            "Authorization: Bearer {}\r\nQVR-Active-Session-Id: {}\r\n\r\n",
            mute.transport->AuthToken(), mute.Ask(Operations::StartNewSession()).SessionId)));
        std::string answer;
        asio::read_until(connections.back(), asio::dynamic_buffer(answer), "\r\n\r\n");
        EXPECT_THAT(answer, StartsWith("HTTP/1.1 101"));
    }
    const OnlineGame mio(play(logins[0]));
    EXPECT_EQ(mio.realtime->ConnectionState(), RealtimeConnectionState::Open);
}

TEST_F(Hostile, AMachineIsWhatSomebodyHasOnlyOneOf) {
    const std::pair<const char*, const char*> machines[] = {{"192.168.1.7", "192.168.1.7"},
                                                            {"::ffff:192.168.1.7", "192.168.1.7"},
                                                            {"2001:db8:1:2:3:4:5:6", "2001:db8:1::"},
                                                            {"2001:db8:1:ff02::9", "2001:db8:1::"},
                                                            {"2001:db8:2::9", "2001:db8:2::"}};
    for (const auto& [address, machine] : machines) EXPECT_EQ(Machine::At(asio::ip::make_address(address)), machine);
}

TEST_F(Hostile, WhoeverRunsItMayFailToListen) {
    options.say = [](const std::string&) { throw std::runtime_error("Nobody listens"); };
    Start();
    EXPECT_NE(Visit().FailureOf(Operations::GetAccount()), "");
    EXPECT_EQ(Visit().Ask(Operations::GetServerUtcNow()).UtcNow, now.load());
}

TEST_F(Hostile, AFullDiskRefusesAndLosesNothing) {
    ServerPlayer mio(Register("Mio"));
    mio.Ask(Operations::PurchaseCar(nibbet, {}));
    const auto cash = Find<CurrencyDefinition>("cur_cash");

    std::signal(SIGXFSZ, SIG_IGN);
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    const auto full = std::filesystem::file_size(options.dataFolder + "/server.sqlite-wal");
    const rlimit none{full, limit.rlim_max};
    setrlimit(RLIMIT_FSIZE, &none);
    int refused = 0;
    for (int i = 0; i < 3; ++i)
        refused += mio.FailureOf(Operations::StartCurrencyContract(nibbet, cash)) == Refusal::StorageFull;
    const std::string tess = R"({"username": "Tess", "language": "English"})";
    const auto toOthers = AnswerTo(
        fmt::format("POST /access/register/guest HTTP/1.0\r\nContent-Length: {}\r\n\r\n{}", tess.size(), tess));
    setrlimit(RLIMIT_FSIZE, &limit);
    std::signal(SIGXFSZ, SIG_DFL);
    EXPECT_EQ(refused, 3);
    EXPECT_THAT(toOthers, HasSubstr(Refusal::ServerStorageFull));  // they can make no room

    mio.Ask(Operations::StartCurrencyContract(nibbet, cash));
    EXPECT_EQ(mio.Contracts().size(), 1u);
    EXPECT_EQ(mio.Has("cur_token"), 30 - 6);
    // The server is sorry.
    const auto stats = mio.Ask(Operations::StartNewSession()).MailboxStats;
    EXPECT_EQ(stats.TotalCount, 2);
}

TEST_F(Hostile, FriendsGetTheAddressThatLeadsToThem) {
    const auto of = [](const char* address) { return OwnAddress{asio::ip::make_address(address)}; };
    auto card = of("192.168.1.20"), router = of("203.0.113.9"), containers = of("172.17.0.1"), tunnel = of("10.8.0.2"),
         bridge = of("192.168.1.21"), daily = of("2001:db8::77"), lasting = of("2001:db8::20");
    containers.isOfBridge = bridge.isOfBridge = true;
    tunnel.isOfTunnel = daily.isTemporary = true;
    router.leadsOut = bridge.leadsOut = daily.leadsOut = lasting.leadsOut = true;
    auto tunnelForAll = tunnel;
    tunnelForAll.leadsOut = true;
    const std::pair<std::vector<OwnAddress>, const char*> machines[] = {
        {{}, "127.0.0.1"},
        {{containers, card}, "192.168.1.20"},  // in a network that leads nowhere else
        {{card, router}, "203.0.113.9"},
        {{containers, bridge}, "192.168.1.21"},
        {{tunnelForAll, containers, card}, "192.168.1.20"},
        {{tunnelForAll}, "10.8.0.2"},
        {{daily, lasting}, "2001:db8::20"},
        {{daily, lasting, containers}, "2001:db8::20"}};
    for (const auto& [addresses, best] : machines) EXPECT_EQ(OwnAddress::BestOf(addresses).to_string(), best);
}

TEST_F(Hostile, WhoListensOnThisMachineAloneIsFoundByWhatItPrints) {
    for (const auto& [address, uri] :
         {std::pair{"127.0.0.1", "http://127.0.0.1:"}, {"127.0.0.2", "http://127.0.0.2:"}, {"::1", "http://[::1]:"}}) {
        if (address == std::string_view("::1") && !std::filesystem::exists("/proc/net/if_inet6")) continue;
        options.address = address;
        Start();
        EXPECT_THAT(server->Uri(), StartsWith(uri));
        EXPECT_EQ(Game(ServerAddress(server->Uri()).Uri()).Ask(Operations::GetServerUtcNow()).UtcNow, now.load());
    }
}

TEST_F(Hostile, InTheNetworkOnlyTheOwnerOfTheKeyIsHeard) {
    options.address = "0.0.0.0";
    Start();
    const auto address = server->Uri();
    ASSERT_THAT(address, StartsWith("https://"));
    Game friendly(PinnedKeys::Trust(address));
    EXPECT_EQ(friendly.Ask(Operations::GetServerUtcNow()).UtcNow, now.load());
    Start();  // with the same key
    EXPECT_EQ(server->Uri().substr(server->Uri().find('#')), address.substr(address.find('#')));

    auto forged = server->Uri();
    std::swap(forged[forged.size() - 10], forged[forged.size() - 20]);
    if (forged != server->Uri()) {
        Game deceived(PinnedKeys::Trust(forged));
        EXPECT_THROW(deceived.Ask(Operations::GetServerUtcNow()), ForeignKeyError);
    }
    Start();  // at another port, with which no key goes yet
    const auto bare = server->Uri().substr(0, server->Uri().find('#'));
    Game withoutKey(bare);
    EXPECT_THROW(withoutKey.Ask(Operations::GetServerUtcNow()), ForeignKeyError);
    // Whoever plays where it runs needs none.
    Game beside(ServerAddress("127.0.0.1" + bare.substr(bare.rfind(':'))).Uri());
    EXPECT_EQ(beside.Ask(Operations::GetServerUtcNow()).UtcNow, now.load());
}

}  // namespace
