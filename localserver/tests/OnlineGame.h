// A game with a realtime connection to the server, for a player who has signed in.
#pragma once
#include "backend/realtime/SocketIoRealtimeGameServerTransport.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/json/JsonSerialisation.h"
#include "localserver/tests/ServerGame.h"
#include "model/metagame/LiveryData.h"

class OnlineGame : public ServerGame {
public:
    // As much to say about it as others are still shown.
    static CarBuild WordyCar() {
        auto build = CarBuild::Stock(GameDatabase::Lookup<CarDefinition>("nibbet"));
        constexpr std::size_t layers = 100, size = 95'000;
        build.DecalLayers.assign(layers, {"", GameDatabase::First<LiveryData>().DefaultDecalDefinition});
        for (auto& layer : build.DecalLayers) layer.Scale = Vec3(0.01f);
        const std::string more((size - JsonSerialisation::Serialise(build).size()) / layers, 'x');
        for (auto& layer : build.DecalLayers) layer.LayerId = more;
        return build;
    }

    explicit OnlineGame(ServerGame game) : ServerGame(std::move(game)) {
        const auto session = Ask(Operations::StartNewSession());
        account = session.Account.Id;
        _session = session.SessionId;
        realtime = Connect();
    }
    OnlineGame(OnlineGame&&) = default;
    ~OnlineGame() {
        if (realtime) realtime->Dispose();
    }

    RealtimeTransportRef Connect() {
        const RealtimeTransportRef connection = MakeOwned<SocketIoRealtimeGameServerTransport>(
            Ask(Operations::GetRealtimeInfo()).SocketIoUrl, transport->AuthToken(), _session);
        WaitFor([&] { return connection->ConnectionState() == RealtimeConnectionState::Open; });
        return connection;
    }
    // A connection that breaks, and comes back by itself.
    void LoseConnection() {
        const auto lost = realtime->OnDisconnected.Next();
        const auto rival = Connect();  // the same player in another place
        Finish(lost);
        rival->Dispose();
        WaitFor([&] { return realtime->ConnectionState() == RealtimeConnectionState::Open; });
    }

    HttpHeaders Introduction() const {
        HttpHeaders headers;
        headers.Add("Authorization", "Bearer " + transport->AuthToken());
        headers.Add("QVR-Active-Session-Id", _session);
        return headers;
    }

    using ServerGame::Ask;
    template<class TRequest, class TAnswer>
    TAnswer Ask(const RealtimeCall<TRequest, TAnswer>& call, std::type_identity_t<TRequest> request) {
        return Wait(realtime->Send(call, std::move(request)));
    }
    // All that comes of it from now on.
    template<class TPayload>
    std::shared_ptr<std::vector<TPayload>> Follow(const RealtimeNotice<TPayload>& notice,
                                                  const std::string& place = {}) {
        const auto heard = std::make_shared<std::vector<TPayload>>();
        _subscriptions.push_back(
            realtime->Subscribe(notice, place, [heard](const TPayload& payload) { heard->push_back(payload); }));
        return heard;
    }
    static void WaitFor(const std::function<bool()>& isMet) {
        for (int frames = 0; !isMet(); ++frames) {
            if (frames == 50'000) throw std::runtime_error("What the test waits for does not come");
            App::Pump();
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
    }

    Uuid account;
    RealtimeTransportRef realtime;

private:
    std::string _session;
    std::vector<Subscription> _subscriptions;
};
