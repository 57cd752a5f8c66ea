#include "localserver/realtime/ChatRooms.h"

#include "model/ChatSettings.h"

using namespace RealtimeEvents;

namespace {
constexpr std::size_t MostRooms = 8, LongestName = 100;  // for one guest
constexpr std::size_t LongestMemory = 1000;              // messages
constexpr std::size_t MostReporters = 3;
constexpr std::size_t Few = 50;
constexpr std::chrono::minutes Ban{15}, LongestBreak{5};
constexpr std::string_view Common = "global-";  // and a language
bool IsCommon(std::string_view channel) { return channel.starts_with(Common); }
// At once; the other half comes back within the minute.
double HalfOfMinute() { return GameDatabase::First<ChatSettings>().MaxMessagesPerMinute / 2; }
}  // namespace

ChatRooms::ChatRooms(Service& service) : _service(service), _messages(HalfOfMinute(), HalfOfMinute() / 60) {}

bool ChatRooms::Attention::Take(const Guest& guest, DateTime now) {
    auto& player = players.Of(guest.account);
    if (!player.Has(now) || !machines.Of(guest.machine).Take(now)) return false;
    player.Charge(now);
    return true;
}

auto ChatRooms::CommonRooms() {
    return std::ranges::subrange(_rooms.lower_bound(Common), _rooms.end()) |
           std::views::take_while([](const auto& room) { return IsCommon(room.first); });
}
std::size_t ChatRooms::CountInCommon() {
    std::size_t count = 0;
    for (const auto& [channel, room] : CommonRooms()) count += room.guests.size();
    return count;
}
std::size_t ChatRooms::CountIn(const Rooms::value_type& room) {
    const auto inCommon = IsCommon(room.first) ? CountInCommon() : Few + 1;
    return inCommon <= Few ? inCommon : room.second.guests.size();
}

void ChatRooms::TellAll(const Room& room, const SocketIoFrames& frames) {
    for (const auto* guest : room.guests) guest->Send(frames);
}

void ChatRooms::TellOfCrowd(const Rooms::value_type& room, const Guest& guest, SystemMessageType type) {
    if (IsCommon(room.first)) return;  // there people come and go all the time
    if (_comings.Take(guest, _service.Now()))
        TellAll(room.second, Guest::FramesOf(SystemMessage, room.first, SystemMessageDto{guest.account, type}));
}

UserCountDto ChatRooms::Join(Guest& guest, const std::string& channel) {
    const auto isIn = [&](const auto& room) {
        return std::ranges::find(room.second.guests, &guest) != room.second.guests.end();
    };
    if (channel.size() > LongestName || std::ranges::count_if(_rooms, isIn) >= std::ptrdiff_t(MostRooms)) return {};
    auto& room = *_rooms.try_emplace(channel).first;
    if (!isIn(room)) {
        TellOfCrowd(room, guest, SystemMessageType::UserJoined);
        room.second.guests.push_back(&guest);
        if (IsCommon(channel) && CountInCommon() <= Few) _together[guest.account] = _service.Now();
    }
    return {std::int32_t(CountIn(room))};
}

void ChatRooms::Leave(Guest& guest, Rooms::iterator room) {
    if (std::erase(room->second.guests, &guest) == 0) return;
    if (room->second.guests.empty())
        _rooms.erase(room);
    else
        TellOfCrowd(*room, guest, SystemMessageType::UserLeft);
}
void ChatRooms::Leave(Guest& guest, const std::string& channel) {
    if (const auto room = _rooms.find(channel); room != _rooms.end()) Leave(guest, room);
}
void ChatRooms::LeaveAll(Guest& guest) {
    for (auto room = _rooms.begin(); room != _rooms.end();) Leave(guest, room++);
}

void ChatRooms::Say(Guest& guest, const Message& message) {
    const auto refuse = [&](SystemMessageType type, std::string context = {}) {
        guest.Tell(SystemMessage, message.Channel, SystemMessageDto{std::move(context), type});
    };
    const auto room = _rooms.find(message.Channel);
    if (room == _rooms.end() || std::ranges::find(room->second.guests, &guest) == room->second.guests.end())
        return refuse(SystemMessageType::SendError);
    const auto now = _service.Now();
    if (const auto ban = _bannedUntil.find(guest.account); ban != _bannedUntil.end()) {
        const auto rest = std::int64_t(std::ceil(TotalSeconds(ban->second - now)));
        if (rest > 0) return refuse(SystemMessageType::SendErrorBanned, std::to_string(rest));
        _bannedUntil.erase(ban);
    }
    const auto text = GameDatabase::First<ChatSettings>().CleanChatMessageInput(message.Message);
    const UserMessageDto said{guest.account, text};
    const auto id = message.Id.GetHashCode();
    const auto isThatOne = [&](const Said& one) { return one.id == id && one.account == guest.account; };
    // Others have read it; only its game does not know.
    if (!Uuid::IsNullOrEmpty(message.Id) && std::ranges::any_of(_said, isThatOne))
        return guest.Tell(UserMessage, message.Channel, said);
    if (!_messages.Take(guest, now)) return refuse(SystemMessageType::SendErrorRateLimited);
    if (StringUtility::IsBlank(text)) return;
    _said.push_back({guest.account, text, {}, id});
    if (_said.size() > LongestMemory) _said.pop_front();
    TellAll(room->second, Guest::FramesOf(UserMessage, message.Channel, said));
    if (IsCommon(message.Channel) && _together.contains(guest.account)) TellOtherLanguages(room->second, said);
}

void ChatRooms::TellOtherLanguages(const Room& room, const UserMessageDto& message) {
    for (const auto& [channel, other] : CommonRooms()) {
        if (&other == &room) continue;
        const auto frames = Guest::FramesOf(UserMessage, channel, message);
        for (const auto* guest : other.guests)
            if (_together.contains(guest->account)) guest->Send(frames);
    }
}

// Only what was said counts, each reporter once, and who plays here: addresses are had for little, too.
bool ChatRooms::Report(const Guest& guest, const RealtimeEvents::Report& report) {
    const auto said = std::ranges::find_if(
        _said, [&](const Said& one) { return one.account == report.AccountId && one.message == report.Message; });
    if (said == _said.end() || guest.account == report.AccountId) return false;
    if (_service.progress.Of(guest.account).Notes().HasFinishedRace) said->reporters.insert(guest.machine);
    const auto nameOf = [&](const Uuid& id) {
        const auto record = _service.accounts.Find(id);
        return record ? record->account.Username : id.Id();
    };
    _service.Say("{} reports {}: {}", nameOf(guest.account), nameOf(report.AccountId), report.Message);
    std::set<std::string> all;
    for (const auto& one : _said)
        if (one.account == report.AccountId) all.insert(one.reporters.begin(), one.reporters.end());
    if (all.size() < MostReporters) return false;
    std::erase_if(_said, [&](const Said& one) { return one.account == report.AccountId; });
    _bannedUntil[report.AccountId] = _service.Now() + Ban;
    return true;
}

void ChatRooms::Tick() {
    const auto now = _service.Now();
    const bool areFew = CountInCommon() <= Few;
    for (const auto& [channel, room] : CommonRooms())
        for (const auto* guest : room.guests)
            if (areFew || _together.contains(guest->account)) _together[guest->account] = now;
    std::erase_if(_together, [&](const auto& one) { return now - one.second > LongestBreak; });
    for (auto& room : _rooms) {
        const auto count = CountIn(room);
        if (std::exchange(room.second.toldCount, count) != count)
            TellAll(room.second, Guest::FramesOf(UserCountUpdated, room.first, UserCountDto{std::int32_t(count)}));
    }
}
