#include "localserver/realtime/RealtimeServer.h"

#include "backend/remote/QvrHttpHeaders.h"
#include "foundation/EnumUtility.h"
#include "gamedata/cars/CarDealerDefinition.h"
#include "localserver/calls/BuildsForOthers.h"
#include "localserver/calls/Callers.h"
#include "localserver/calls/FiniteNumbers.h"
#include "model/NameRules.h"

using namespace RealtimeEvents;
using Type = SocketIoPacket::Type;

namespace {
constexpr std::size_t PlacesInCruise = 16;
constexpr std::size_t PlacesInCarMeet = 5;  // the player's own, and one for each CarMeetSpawn of a room
constexpr std::size_t LargestChunk = 64 << 10;
constexpr std::chrono::seconds BetweenBuilds{1};

// What an account may say, and what its coming costs where all cars are as large as they may be: it gets those of the
// others, and they get its own. Who drives among them needs 50 a second.
constexpr double TrafficAtOnce = 3000, TrafficPerSecond = 100;
constexpr double TrafficToCome = 2 * (PlacesInCruise - 1) * Guest::Cost(BuildsForOthers::Largest);
// With less, whoever was cut off would be cut off again, without end.
constexpr double TrafficToComeBack = 1.25 * TrafficToCome;
static_assert(TrafficToComeBack < TrafficAtOnce, "nobody would get in");

// However small a car is, games have to build it.
double CostOfCar(std::size_t size) { return double(std::max<std::size_t>(size, 10'000)); }
// Bytes of cars that a machine shows, for each of those who may play there: 3 MB, and 100 KB a second, where a hundred
// may. Accounts cost nothing, and neither does coming back. Two thirds are left for those who come: nobody waits for
// news, but who cannot come drives alone.
constexpr double CarsAtOnce = 30e3, CarsPerSecond = 1e3, CarsForNewcomers = CarsAtOnce * 2 / 3;
}  // namespace

RealtimeServer::RealtimeServer(Service& service)
    : _service(service),
      _traffic(TrafficAtOnce, TrafficPerSecond),
      _cars(CarsAtOnce * service.options.mostOfMachine, CarsPerSecond * service.options.mostOfMachine),
      _cruises(CruiseMemberJoined, CruiseMemberLeft, PlacesInCruise),
      _carMeets(CarMeetMemberJoined, CarMeetMemberLeft, PlacesInCarMeet) {
    On(GetPlayerMetadata, [this](Guest&, const RealtimeEvents::Account& who) {
        const auto record = _service.accounts.Find(who.AccountId);
        return record ? GetPlayerMetadataResponse{record->account.Username, record->account.Flair}
                      : GetPlayerMetadataResponse{"Unknown"};
    });
    // Whoever still plays tries to come back, is refused, and asks why.
    _service.onSessionEnded = [this](const Uuid& account) {
        if (const auto guest = _guests.find(account); guest != _guests.end())
            if (const auto link = guest->second->link.lock()) link->Abort("transport close");
    };
    AddChat();
    AddCruises();
    AddCarMeets();
}

// --------------------------------------------------------------------------------------------------------- connections

std::variant<HttpServer::WebSocketTaker, HttpAnswer> RealtimeServer::Admit(const HttpCall& call) {
    if (!call.path.starts_with(SocketIoConnection::Path) || call.path.find("EIO=4") == call.path.npos)
        return HttpAnswer::Failure(HttpStatusCode::NotFound, "There is no such connection.");
    const auto record = _service.accounts.FindByToken(Visitor{_service, call, _service.Now()}.Token());
    const auto session = call.headers.Get(QvrHttpHeaders::ActiveSessionIdHeader);
    if (!record || session.empty() || session != record->sessionId)
        return HttpAnswer::Failure(HttpStatusCode::Unauthorized, "Nobody plays with this login.");

    const auto isFromThere = [&](const auto& known) { return known.second->machine == call.machine; };
    if (std::ranges::count_if(_guests, isFromThere) >= _service.options.mostOfMachine) {
        const auto silent =
            std::ranges::find_if(_guests, [&](const auto& known) { return isFromThere(known) && !known.second->isIn; });
        const auto link = silent == _guests.end() ? nullptr : silent->second->link.lock();
        if (!link) return HttpAnswer::Failure(HttpStatusCode::TooManyRequests, "Too many players on one machine.");
        link->Abort("transport close");  // who says nothing makes room for who comes
    }
    if (!_traffic.Of(record->account.Id).Has(_service.Now(), TrafficToComeBack))
        return HttpAnswer::Failure(HttpStatusCode::TooManyRequests, "Too much was said.");

    return [this, player = record->account, machine = call.machine](const std::shared_ptr<WebSocket>& socket) {
        const auto guest = std::make_shared<Guest>(player.Id, machine);
        guest->language = player.Language;
        const auto link = SocketIoConnection::Over(
            socket, SocketIoConnection::Side::Server,
            {.received = [this, guest](const SocketIoPacket& packet) { Received(*guest, packet); },
             .ended = [this, guest](std::string_view) { Ended(*guest); }});
        guest->link = link;
        // A player plays in one place: a connection before this one has broken, though nobody has noticed yet.
        if (auto* before = std::exchange(_guests[player.Id], guest.get()))
            if (const auto broken = before->link.lock()) broken->Abort("transport close");
        _service.Say("{} comes; players: {}", player.Username, _guests.size());
        const SocketIoConnection::Heartbeat heartbeat;
        link->SendHandshake(
            fmt::format(R"({{"sid":"{}","upgrades":[],"pingInterval":{},"pingTimeout":{},"maxPayload":{}}})",
                        guest->connection.Id(), heartbeat.interval.count(), heartbeat.longestSilence.count(),
                        HttpServer::LongestMessage));
        link->Beat(heartbeat);
    };
}

void RealtimeServer::Received(Guest& guest, const SocketIoPacket& packet) {
    const auto link = guest.link.lock();
    // Who says goodbye needs no answer, and whoever never closes the line would keep its place.
    if (packet.type == Type::Disconnect) return link->Abort("client namespace disconnect");
    if (packet.type == Type::Connect && !std::exchange(guest.isIn, true))
        return guest.Send(SocketIoFrames::Connect(fmt::format(R"({{"sid":"{}"}})", guest.connection.Id())));
    auto& traffic = _traffic.Of(guest.account);
    if (packet.type != Type::Event || !guest.isIn || !traffic.Take(_service.Now(), Guest::Cost(packet.size)))
        return link->Abort("transport close");

    SocketIoPayload answer;
    if (const auto handler = _handlers.find(packet.name); handler != _handlers.end())
        answer = handler->second(guest, packet);
    traffic.Charge(_service.Now(), std::exchange(guest.heard, 0));
    if (!packet.number) return;
    traffic.Charge(_service.Now(), Guest::Cost(answer.json.size()));
    guest.Send(SocketIoFrames::Acknowledgement(*packet.number, answer));
}

void RealtimeServer::Ended(Guest& guest) {
    LeaveCruise(guest);
    _carMeets.Leave(guest);
    _chat.LeaveAll(guest);
    _traffic.Of(guest.account).Charge(_service.Now(), std::exchange(guest.heard, 0));
    const auto known = _guests.find(guest.account);
    if (known == _guests.end() || known->second != &guest) return;  // the same player is back already
    _guests.erase(known);
    const auto record = _service.accounts.Find(guest.account);
    _service.Say("{} goes; players: {}", record ? record->account.Username : "Somebody", _guests.size());
}

// Whatever cannot be done is answered with what has come of it: nothing.
template<class TRequest, class TAnswer, class THandler>
void RealtimeServer::On(const RealtimeCall<TRequest, TAnswer>& call, THandler handler) {
    _handlers[call.path] = [this, call, handler](Guest& guest, const SocketIoArguments& arguments) -> SocketIoPayload {
        std::conditional_t<std::is_void_v<TAnswer>, RealtimeNothing, TAnswer> answer;
        try {
            const auto request = SocketIoSerialiser::Deserialize<TRequest>(arguments, arguments.attachments.size());
            if (!FiniteNumbers::In(request)) throw std::invalid_argument("a number is none");
            if constexpr (std::is_invocable_v<THandler, Guest&, const TRequest&, const SocketIoBytes&>)
                handler(guest, request, arguments.attachments.at(0));
            else if constexpr (std::is_void_v<TAnswer>)
                handler(guest, request);
            else
                answer = handler(guest, request);
        } catch (const std::exception& error) {
            _service.Say("{}: {}", call.path, error.what());
        }
        if constexpr (std::is_void_v<TAnswer>) return {};
        return SocketIoSerialiser::Serialize(answer);
    };
}

void RealtimeServer::Tick() {
    _chat.Tick();
    for (const auto* cruise : _cruises.TakeLonely(_service.Now()))
        cruise->members.front().guest->Tell(CruiseReconnectRequired, cruise->id.Id(), RealtimeNothing{});
    // Who has waited for longest comes first: where many change their cars at one machine, all are seen now and then.
    std::vector<std::pair<const Lobbies::Lobby*, Lobbies::Member*>> waiting;
    for (const auto& [account, guest] : _guests)
        if (auto* meet = _carMeets.Of(*guest))
            for (auto& member : meet->members)
                if (member.guest == guest && member.hasNews) waiting.emplace_back(meet, &member);
    std::ranges::sort(waiting, {}, [](const auto& one) { return one.second->lastUpdate; });
    for (const auto& [meet, member] : waiting) ShowBuild(*meet, *member, CarsForNewcomers);
}

// ----------------------------------------------------------------------------------------------------- what players do

void RealtimeServer::AddChat() {
    On(JoinChannel, [this](Guest& guest, const Channel& channel) {
        if (_cruises.IsClosedTo(guest, channel.Channel)) return UserCountDto{};
        return _chat.Join(guest, channel.Channel);
    });
    On(LeaveChannel, [this](Guest& guest, const Channel& channel) { _chat.Leave(guest, channel.Channel); });
    On(SendMessage, [this](Guest& guest, const Message& message) { _chat.Say(guest, message); });
    On(ReportMessage, [this](Guest& guest, const Report& report) {
        if (!_chat.Report(guest, report)) return;
        const auto frames = Guest::FramesOf(AccountBanned, {}, AccountBanDto{report.AccountId});
        for (const auto& [account, other] : _guests) other->Send(frames);
    });
}

void RealtimeServer::AddCruises() {
    const auto join = [this](const auto& call, auto find) {
        On(call, [this, find](Guest& guest, const auto& request) {
            CruiseJoinDto answer;
            if (request.ProtocolVersion != CruiseProtocolVersion) return answer;
            const auto* before = _cruises.Of(guest);
            const auto left = before ? before->id.Id() : std::string();
            const auto* lobby = find(guest, request);
            if (!lobby || lobby->id != left) _chat.Leave(guest, left);  // nobody listens to a cruise from outside
            if (!lobby) {
                constexpr bool isCoded = std::is_same_v<decltype(request), const CodedCruise&>;
                if (isCoded) answer.ResultType = LobbyJoinResultType::FailedLobbyFull;
                return answer;
            }
            answer.ResultType = LobbyJoinResultType::Success;
            answer.OnlineCruiseId = lobby->id;
            answer.Members = Lobbies::OthersIn(*lobby, guest);
            return answer;
        });
    };
    const auto place = [](const std::string& category) {
        if (!GameDatabase::Lookup<DistrictDefinition>(category))
            throw std::invalid_argument("there is no such district");
        return category;
    };
    join(RejoinCruise, [this](Guest& guest, const KnownCruise& request) {
        return _cruises.Rejoin(guest, request.OnlineCruiseId, ForOthers(guest, request.CarBuild));
    });
    join(JoinRandomCruise, [this, place](Guest& guest, const RandomCruise& request) {
        guest.language = request.Language;
        return _cruises.JoinAny(guest, place(request.Category), ForOthers(guest, request.CarBuild));
    });
    join(JoinCruiseWithCode, [this, place](Guest& guest, const CodedCruise& request) {
        if (!GameDatabase::First<LobbyCodeValidationRules>().IsValid(request.Code))
            throw std::invalid_argument("there is no such code");
        if (!_codes.Of(guest.machine).Take(_service.Now())) throw std::invalid_argument("too many codes");
        auto kind = place(request.Category) + ' ';
        for (const char letter : request.Code) kind += char(std::toupper(letter));
        return _cruises.JoinWithCode(guest, kind, ForOthers(guest, request.CarBuild));
    });
    On(RealtimeEvents::LeaveCruise, [this](Guest& guest, const Cruise& cruise) {
        if (const auto* lobby = _cruises.Of(guest); lobby && lobby->id == cruise.OnlineCruiseId) LeaveCruise(guest);
    });
    On(BroadcastChunk, [this](Guest& guest, const Cruise& cruise, const SocketIoBytes& chunk) {
        const auto* lobby = _cruises.Of(guest);
        if (!lobby || lobby->id != cruise.OnlineCruiseId || chunk.size() > LargestChunk) return;
        Lobbies::TellOthers(*lobby, guest, Guest::FramesOf(CruiseChunk, lobby->id.Id(), guest.Dto(), chunk), true);
    });
}

void RealtimeServer::LeaveCruise(Guest& guest) {
    if (const auto* cruise = _cruises.Of(guest)) _chat.Leave(guest, cruise->id);
    _cruises.Leave(guest);
}

// Where a machine has shown too many, the game has to come again: it joins whenever it does, and only then.
CarBuild RealtimeServer::ForOthers(const Guest& guest, const CarBuild& build) {
    auto shown = BuildsForOthers::Of(build);
    if (_cars.Of(guest.machine).Take(_service.Now(), CostOfCar(JsonSerialisation::Serialise(shown).size())))
        return shown;
    if (const auto link = guest.link.lock()) link->Drop();
    throw std::invalid_argument("too many cars");
}

void RealtimeServer::AddCarMeets() {
    const auto answer = [](const Lobbies::Lobby* lobby, const Guest& guest) {
        return lobby ? CarMeetJoinDto{true, lobby->id, Lobbies::OthersIn(*lobby, guest)} : CarMeetJoinDto{};
    };
    On(RejoinCarMeet, [=, this](Guest& guest, const CarInMeet& request) {
        return answer(_carMeets.Rejoin(guest, request.CarMeetId, ForOthers(guest, request.CarBuild)), guest);
    });
    On(JoinRandomCarMeet, [=, this](Guest& guest, const RandomCarMeet& request) {
        if (request.Category != "blackmarket" && !GameDatabase::Lookup<CarDealerDefinition>(request.Category))
            throw std::invalid_argument("there is no such meeting place");
        guest.language = request.Language;
        return answer(_carMeets.JoinAny(guest, request.Category, ForOthers(guest, request.CarBuild)), guest);
    });
    On(LeaveCarMeet, [this](Guest& guest, const CarMeet& meet) {
        if (const auto* lobby = _carMeets.Of(guest); lobby && lobby->id == meet.CarMeetId) _carMeets.Leave(guest);
    });
    On(UpdateCarBuild, [this](Guest& guest, const CarInMeet& request) {
        auto* lobby = _carMeets.Of(guest);
        if (!lobby || lobby->id != request.CarMeetId) return;
        auto& member = *std::ranges::find(lobby->members, &guest, &Lobbies::Member::guest);
        member.build = BuildsForOthers::Of(request.CarBuild);
        ShowBuild(*lobby, member, CarsForNewcomers + CarsPerSecond);  // a second's worth is for those who wait
    });
}

// Those who try one thing after the other are seen with the newest, once in a while.
void RealtimeServer::ShowBuild(const Lobbies::Lobby& meet, Lobbies::Member& member, double leftForOthers) {
    const auto now = _service.Now();
    auto& guest = *member.guest;
    auto& cars = _cars.Of(guest.machine);
    const bool isSoon = now >= member.lastUpdate && now - member.lastUpdate < BetweenBuilds;  // the clock may go back
    member.hasNews = isSoon || !cars.Has(now, leftForOthers * _service.options.mostOfMachine);
    if (member.hasNews) return;
    member.lastUpdate = now;
    const auto frames = Guest::FramesOf(CarBuildUpdated, meet.id.Id(), {guest.account, guest.connection, member.build});
    cars.Charge(now, CostOfCar(frames.Size()));
    Lobbies::TellOthers(meet, guest, frames);
}
