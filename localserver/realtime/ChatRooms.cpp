#include "localserver/realtime/ChatRooms.h"

#include "model/ChatSettings.h"

using namespace RealtimeEvents;

namespace {
constexpr std::size_t MostRooms = 8, LongestName = 100;  // for one guest
constexpr std::size_t LongestMemory = 1000;              // messages
constexpr std::size_t MostReporters = 3;
constexpr std::chrono::minutes Ban{15};
// In the channels of whole languages people come and go all the time.
bool IsForAll(std::string_view channel) { return channel.starts_with("global-"); }
}  // namespace

void ChatRooms::TellAll(const Room& room, const SocketIoFrames& frames) {
    for (const auto* guest : room.guests) guest->Send(frames);
}

void ChatRooms::TellOfCrowd(const Rooms::value_type& room, const Guest& guest, SystemMessageType type) {
    constexpr double atOnce = 10, perSecond = 0.1;
    if (IsForAll(room.first)) return;
    if (_comings.try_emplace(guest.account, atOnce, perSecond).first->second.Take(_service.Now()))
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
        room.second.hasNewCount = true;
    }
    return {std::int32_t(room.second.guests.size())};
}

void ChatRooms::Leave(Guest& guest, Rooms::iterator room) {
    if (std::erase(room->second.guests, &guest) == 0) return;
    room->second.hasNewCount = true;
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
    const auto room = _rooms.find(message.Channel);
    if (room == _rooms.end() || std::ranges::find(room->second.guests, &guest) == room->second.guests.end()) return;
    const auto refuse = [&](SystemMessageType type, std::string context = {}) {
        guest.Tell(SystemMessage, message.Channel, SystemMessageDto{std::move(context), type});
    };
    const auto now = _service.Now();
    if (const auto ban = _bannedUntil.find(guest.account); ban != _bannedUntil.end()) {
        const auto rest = std::int64_t(std::ceil(TotalSeconds(ban->second - now)));
        if (rest > 0) return refuse(SystemMessageType::SendErrorBanned, std::to_string(rest));
        _bannedUntil.erase(ban);
    }
    const auto& settings = GameDatabase::First<ChatSettings>();
    const double half = settings.MaxMessagesPerMinute / 2;  // at once; the other half comes back within the minute
    if (!_messages.try_emplace(guest.account, half, half / 60).first->second.Take(now))
        return refuse(SystemMessageType::SendErrorRateLimited);
    const auto text = settings.CleanChatMessageInput(message.Message);
    if (StringUtility::IsBlank(text)) return;
    _said.push_back({guest.account, text, {}});
    if (_said.size() > LongestMemory) _said.pop_front();
    TellAll(room->second, Guest::FramesOf(UserMessage, message.Channel, UserMessageDto{guest.account, text}));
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
    for (auto& [channel, room] : _rooms)
        if (std::exchange(room.hasNewCount, false))
            TellAll(room, Guest::FramesOf(UserCountUpdated, channel, UserCountDto{std::int32_t(room.guests.size())}));
}
