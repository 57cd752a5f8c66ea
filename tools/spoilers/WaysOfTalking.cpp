#include "backend/realtime/SocketIoSerialiser.h"
#include "gamedata/GameDatabase.h"
#include "tools/spoilers/Spoiler.h"
#include "tools/spoilers/Ways.h"

using namespace RealtimeEvents;
using Place = Spoilers::Place;

namespace {

// Lost where the server has had enough for a moment.
template<class TRequest, class TAnswer>
void Say(const OnlineGame& game, const RealtimeCall<TRequest, TAnswer>& call, std::type_identity_t<TRequest> request) {
    if (game.realtime->ConnectionState() == RealtimeConnectionState::Open)
        game.realtime->SendNoAck(call, std::move(request)).Forget();
}

std::function<void()> ComeAndGo(const Place& place) {
    const auto game = std::make_shared<OnlineGame>(Register<OnlineGame>(place.detour, "Restless"));
    return [game] {
        for (int i = 0; i < 20; ++i) {
            Say(*game, JoinChannel, {HonestChannel});
            Say(*game, LeaveChannel, {HonestChannel});
        }
    };
}

std::function<void()> TryCodes(const Place& place) {
    const auto game = std::make_shared<OnlineGame>(Register<OnlineGame>(place.detour, "Curious"));
    const auto build = CarBuild::Stock(GameDatabase::Lookup<CarDefinition>("nibbet"));
    return [game, build, tried = 0] mutable {
        for (int i = 0; i < 20; ++i, ++tried) Say(*game, JoinCruiseWithCode, {"brinehook", LobbyCode(tried), build});
    };
}

// Three accounts of one machine, and three more from as many machines. All were made a moment ago.
std::function<void()> Denounce(const Place& place) {
    struct Gang {
        std::vector<OnlineGame> games;
        std::vector<std::shared_ptr<std::vector<UserMessageDto>>> heard;  // by each of them
        std::vector<std::pair<std::shared_ptr<Spoiler>, Spoiler::Player>> farAway;
    };
    const auto gang = std::make_shared<Gang>();
    for (int i = 0; i < 3; ++i) {
        const auto spoiler = std::make_shared<Spoiler>(place.uri);
        gang->farAway.emplace_back(spoiler, spoiler->Introduce());
    }
    for (const char* name : {"Gang1", "Gang2", "Gang3"}) {
        auto& game = gang->games.emplace_back(Register<OnlineGame>(place.detour, name));
        game.Ask(JoinChannel, {HonestChannel});
        gang->heard.push_back(game.Follow(UserMessage, HonestChannel));
    }
    // Between the frames, and in their time alone: each of these connects, and the honest player waits for that.
    return [gang] {
        for (std::size_t i = 0; i < gang->games.size(); ++i)
            for (const auto& message : std::exchange(*gang->heard[i], {})) {
                const Report report{message.AccountId, message.Message};
                Say(gang->games[i], ReportMessage, report);
                const auto event = fmt::format("42[\"{}\",{}", ReportMessage.path,
                                               SocketIoSerialiser::Serialize(report).json.substr(1));
                for (const auto& [spoiler, who] : gang->farAway) spoiler->HoldTalk(who, {"40", event});
            }
    };
}

}  // namespace

std::vector<Way> WaysOfTalking() {
    return {{"comes and goes in the chat", ComeAndGo},
            {"tries the codes of private cruises", TryCodes},
            {"reports others three times, from one machine and from three", Denounce}};
}
