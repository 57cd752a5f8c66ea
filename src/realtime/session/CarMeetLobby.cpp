#include "realtime/CarMeetLobby.h"

#include "app/QvrLocalizationController.h"
#include "foundation/D.h"
#include "gamedata/json/JsonSerialisation.h"
#include "model/CarBuildDelta.h"
#include "model/Livery.h"

CarMeetLobby::CarMeetLobby(LobbyClients clients, std::string displayName, std::string category, CarBuild carBuild)
    : Lobby(std::move(clients), std::move(displayName), std::move(carBuild)), _category(std::move(category)) {
    StartJoining();
}

static bool AnyChanges(const CarBuild& before, const CarBuild& after) {
    return before.CarDefinition != after.CarDefinition || CarBuildDelta::Calculate(before, after).AnyChanges();
}

Task<> CarMeetLobby::Join() {
    const auto& transport = _clients.transport;
    const auto before = _id;
    const auto shown = _carBuild;
    _isThere = false;
    CarMeetJoinDto answer;
    if (HasCarMeetId()) answer = co_await transport->Send(RealtimeEvents::RejoinCarMeet, {_id, _carBuild});
    if (!answer.Success)
        answer = co_await transport->Send(RealtimeEvents::JoinRandomCarMeet,
                                          {_category, QvrLocalizationController::ActiveLanguage(), _carBuild});
    if (!answer.Success || Uuid::IsNullOrEmpty(answer.CarMeetId)) throw std::runtime_error("The server found no place");
    _isThere = true;
    const bool isOther = answer.CarMeetId != before;
    co_await Enter(answer.CarMeetId, std::move(answer.Members), Listen(answer.CarMeetId));
    if (isOther && AnyChanges(shown, _carBuild)) ShowCarBuild().Forget();  // it changed on the way there
}

std::vector<Subscription> CarMeetLobby::Listen(const Uuid& id) {
    std::vector<Subscription> subscriptions;
    const auto listen = [&](const auto& notice, auto handler) {
        subscriptions.push_back(_clients.transport->Subscribe(notice, id.Id(), std::move(handler)));
    };
    const auto joined = [this](const CarMeetMemberDto& member) { return MemberJoined(member); };
    listen(RealtimeEvents::CarMeetMemberJoined, joined);
    listen(RealtimeEvents::CarMeetMemberLeft, [this](const CarMeetMemberLeftDto& member) { MemberLeft(member); });
    listen(RealtimeEvents::CarBuildUpdated, joined);
    return subscriptions;
}

bool CarMeetLobby::StaysTheSame(CarMeetPlayer& player, const CarBuild& build) {
    if (!AnyChanges(player.CarBuild, build)) return true;
    D::Log("Player {} changed car build", player.Player.Username);
    player.CarBuild = build;
    player.OnBuildChange();
    return true;
}

Task<> CarMeetLobby::SayGoodbye(Uuid id) {
    co_await _clients.transport->SendNoAck(RealtimeEvents::LeaveCarMeet, {std::move(id)});
}

Task<> CarMeetLobby::UpdateCarBuild(CarBuild carBuild) {
    carBuild = Livery::ForOthers(std::move(carBuild));
    D::Log("Changing build...");
    if (!AnyChanges(_carBuild, carBuild)) {
        D::Log("No changes detected in car build, not sending update");
        co_return;
    }
    _carBuild = carBuild;
    if (!HasCarMeetId()) {
        D::Warn("Cannot update car build as we are not in a car meet");
        co_return;
    }
    co_await ShowCarBuild();
}

Task<> CarMeetLobby::ShowCarBuild() {
    co_await RealtimeConnectionStateUtility::TrySendSafeAndSlow(
        _clients.transport, [this] { return ConnectionState(); }, RealtimeEvents::UpdateCarBuild, {_id, _carBuild});
}

bool CarMeetLobby::CanChat(std::string_view what) const {
    if (!HasCarMeetId()) D::Log("Cannot {} as we are not in a car meet", what);
    return HasCarMeetId();
}
