// The ways to the two servers, without anybody signed in.
#include "backend/ServerAddress.h"
#include "backend/remote/RemoteTransportFactories.h"
#include "backend/tests/ClientFixture.h"

namespace {
using namespace std::string_literals;

class TransportTests : public ClientFixture {};

TEST(ServerAddressTests, WhatWasCopiedIsWholeOrRefused) {
    const std::string key = "#sha256//" + std::string(43, 'k') + "=";
    for (const auto& [typed, uri, name] :
         {std::array{"https://192.168.1.20:7700" + key, "https://192.168.1.20:7700" + key, "192.168.1.20:7700"s},
          std::array{"192.168.1.20:7700" + key, "https://192.168.1.20:7700" + key, "192.168.1.20:7700"s},
          std::array{"\"192.168.1.20:7700" + key + "\"", "https://192.168.1.20:7700" + key, "192.168.1.20:7700"s},
          std::array{"https://[fe80::1]:7700" + key, "https://[fe80::1]:7700" + key, "[fe80::1]:7700"s},
          std::array{"http://localhost:1"s, "http://localhost:1"s, "localhost:1"s},
          std::array{"127.0.0.1:7700"s, "http://127.0.0.1:7700"s, "127.0.0.1:7700"s},
          std::array{"[::1]:7700"s, "http://[::1]:7700"s, "[::1]:7700"s},
          std::array{"localhost:7700" + key, "https://localhost:7700" + key, "localhost:7700"s},
          std::array{"localhost.example"s, "https://localhost.example"s, "localhost.example"s},
          std::array{"duskline.example:443"s, "https://duskline.example:443"s, "duskline.example:443"s},
          std::array{"https://duskline.example/live"s, "https://duskline.example/live"s, "duskline.example"s}}) {
        const ServerAddress address(typed);
        EXPECT_EQ(address.Uri(), uri);
        EXPECT_EQ(address.Name(), name);
    }
    EXPECT_FALSE(ServerAddress("duskline.example").IsPlayersMachine());
    EXPECT_TRUE(ServerAddress("192.168.1.20:7700" + key).IsPlayersMachine());
    for (const auto& typed : {"https://192.168.1.20:7700" + key.substr(0, 30), "https://192.168.1.20:7700#"s,
                              "https://"s, ""s, "ftp://quay"s, "https://quay:port"s, "https://quay:"s, "https:/quay"s,
                              "https://mio:secret@quay"s, "https://quay?"s, "my server"s})
        EXPECT_THROW(ServerAddress{typed}, std::invalid_argument) << typed;
}

TEST_F(TransportTests, ACallThatHangsLetsTheNextOnePass) {
    Answers("GET /account", {.delay = 60});
    const auto hasty = MakeOwned<RemoteGameServerTransport>(server.Url(), 0.3);
    const auto hanging = hasty->Send(Operations::GetAccount());
    const auto next = hasty->Send(Operations::GetCredentials());
    const auto overtaking = hasty->Send(Operations::ReportTrackablesProgress({}));
    Wait(overtaking);
    EXPECT_TRUE(!hanging.IsDone() && hasty->AnyRequestsInFlight());
    Wait(next);
    EXPECT_THROW(hanging.Result(), HttpError);
    EXPECT_FALSE(hasty->AnyRequestsInFlight());
}

TEST_F(TransportTests, WhatIsUnderWayEndsWithTheTransport) {
    Answers("GET /account", {.delay = 60});
    auto leaving = MakeOwned<RemoteGameServerTransport>(server.Url());
    const auto call = leaving->Send(Operations::GetAccount());
    WaitUntilTrue([&] { return !server.Requests().empty(); });
    leaving.reset();
    EXPECT_TRUE(call.WasCancelled());
}

TEST_F(TransportTests, TheDetailsServiceKnowsNoPlayers) {
    const auto details = RemoteGameServerDetailsTransportFactory(server.Url()).Create({true, EnvironmentType::Staging});
    Answers("GET /game-server-details/version-validate/build/1.2.0/pack/3.4.5", R"({"compatibility":1,"freshness":1})");
    EXPECT_EQ(Wait(details->ValidatePackVersion(SemVer("1.2"), SemVer("3.4.5"), {})).Freshness,
              VersionFreshness::UpToDate);
    EXPECT_EQ(LastHeaders().Get("QVR-Preferred-Environment"), "Staging");
    EXPECT_FALSE(LastHeaders().Has("Authorization"));
    Wait(details->GetFirebaseConfig(SemVer("1.2"), {}));
    EXPECT_EQ(Calls().back(), "GET /game-server-details/firebase-app-config/build-version/1.2.0/platform/Windows");

    const auto unasked = RemoteGameServerTransportFactory(server.Url()).Create({false, EnvironmentType::Staging});
    unasked->SetVersionHeaders(SemVer("1.2"), SemVer("3.4.5"));
    Wait(unasked->SyncMaintenanceState({}));
    EXPECT_FALSE(LastHeaders().Has("QVR-Preferred-Environment"));
    EXPECT_EQ(LastHeaders().Get("QVR-Pack-Version"), "3.4.5");
}

}  // namespace
