// Everything that games and their server tell each other over the realtime connection, described once for both sides:
// what a game says (calls, with the answer where there is one), and what it hears (notices). "{}" in a notice's path is
// the lobby or the channel that it is about.
//
//   co_await transport.Send(RealtimeEvents::JoinChannel, {"global-Korean"})
//   transport.Subscribe(RealtimeEvents::CruiseMemberLeft, cruiseId, [](const CruiseMemberLeftDto& member) { ... })
#pragma once
#include "backend/wire/ServerState.h"
#include "foundation/Language.h"
#include "gamedata/carbuild/CarBuild.h"
#include "model/PlayerMetadata.h"
#include "model/wire/MailDto.h"

// The two types exist for the compiler alone; the path is the only thing stored. An Answer of void
// marks a call that has no answer record, and code that sends calls can branch on it at compile
// time.
template<class TRequest, class TAnswer = void>
struct RealtimeCall {
    using Request = TRequest;
    using Answer = TAnswer;
    std::string_view path;
};

// Ties a path to the record that arrives on it, so a subscriber's handler gets its argument type
// from the notice.
template<class TPayload>
struct RealtimeNotice {
    using Payload = TPayload;
    std::string_view path;

    // Replaces the first "{}" and no other. CruiseMemberLeft with the place abc gives
    // "/online-cruise/abc/member-left", while a path without braces comes back unchanged and the
    // place is ignored. The place is put in as it stands, without escaping.
    std::string PathOf(std::string_view place) const {
        std::string text(path);
        if (const auto at = text.find("{}"); at != text.npos) text.replace(at, 2, place);
        return text;
    }
};

// The payload of a notice whose path already says everything. It still needs FIELDS, empty as the
// list is, to be handled like other payloads.
struct RealtimeNothing {
    FIELDS(RealtimeNothing)
};

// Chat

enum class SystemMessageType { UserJoined, UserLeft, SendErrorRateLimited, SendError, SendErrorBanned };
// The list repeats the enumerators, so a new one has to be added in both places.
ENUM_NAMES(SystemMessageType, UserJoined, UserLeft, SendErrorRateLimited, SendError, SendErrorBanned)
TRAVELS_BY_NAME(SystemMessageType)

struct UserCountDto {
    std::int32_t UserCount = 0;
    FIELDS(UserCountDto, UserCount)
};
struct UserMessageDto {
    Uuid AccountId;  // the sender's
    std::string Message;
    FIELDS(UserMessageDto, AccountId, Message)
};
// Look at Type before reading Context: it is text because it holds an id for some types and a
// number for others.
struct SystemMessageDto {
    std::string Context;  // an account's id, or the seconds that a ban still lasts
    SystemMessageType Type = SystemMessageType::UserJoined;
    FIELDS(SystemMessageDto, Context, Type)
};
struct AccountBanDto {
    Uuid AccountId;
    FIELDS(AccountBanDto, AccountId)
};

// The leading :: on a member's type names the global type, which is needed because the member
// bears the same name inside the record.
struct GetPlayerMetadataResponse {
    std::string Username;
    ::Flair Flair;
    FIELDS(GetPlayerMetadataResponse, Username, Flair)
};

// Lobbies. Members are known by their connection: a player who comes back has another one.

enum class LobbyJoinResultType { Unknown, Success, FailedLobbyFull };
ENUM_NAMES(LobbyJoinResultType, Unknown, Success, FailedLobbyFull)
TRAVELS_BY_NAME(LobbyJoinResultType)

struct LobbyMemberDto {
    // AccountId stays with the player while ConnectionId changes on a return, so entries of a
    // member list are told apart by ConnectionId. Cruises and car meets share this record, and a
    // change to it reaches both.
    Uuid AccountId, ConnectionId;
    ::CarBuild CarBuild;
    FIELDS(LobbyMemberDto, AccountId, ConnectionId, CarBuild)
};
using CruiseMemberDto = LobbyMemberDto;
using CarMeetMemberDto = LobbyMemberDto;

// Carries no build, since it serves for those who leave and for the sender of a chunk, where the
// two ids are enough to find the member.
struct LobbyConnectionDto {
    Uuid AccountId, ConnectionId;
    FIELDS(LobbyConnectionDto, AccountId, ConnectionId)
};
using CruiseMemberLeftDto = LobbyConnectionDto;
using CruiseMemberChunkReceivedDto = LobbyConnectionDto;  // the sender, as the server knows it
using CarMeetMemberLeftDto = LobbyConnectionDto;

struct CruiseJoinDto {
    // Starts as Unknown and not as Success, so a record that nobody filled is not taken for a
    // joined cruise.
    LobbyJoinResultType ResultType = LobbyJoinResultType::Unknown;
    Uuid OnlineCruiseId;
    std::vector<CruiseMemberDto> Members;  // the player who asks may be among them
    FIELDS(CruiseJoinDto, ResultType, OnlineCruiseId, Members)
};
// Reports a plain yes or no where the cruise has a result type, so a full meet cannot be told from
// another failure here.
struct CarMeetJoinDto {
    bool Success = false;
    Uuid CarMeetId;
    std::vector<CarMeetMemberDto> Members;
    FIELDS(CarMeetJoinDto, Success, CarMeetId, Members)
};

struct MaintenanceStateChangeDto {
    ::MaintenanceState MaintenanceState;
    FIELDS(MaintenanceStateChangeDto, MaintenanceState)
};
struct MailboxUpdatedDto {
    MailboxStatsDto MailboxStats;
    FIELDS(MailboxUpdatedDto, MailboxStats)
};

namespace RealtimeEvents {

// What games say

struct Channel {
    std::string Channel;
    // The name is qualified because inside the struct a plain Channel means the member. A struct
    // whose member bears its own name must not declare a constructor, so these records have to
    // stay aggregates.
    FIELDS(::RealtimeEvents::Channel, Channel)
};
struct Message {
    std::string Channel, Message;
    Uuid Id;  // the same when it is sent again because no answer came
    FIELDS(::RealtimeEvents::Message, Channel, Message, Id)
};
struct Report {
    Uuid AccountId;
    std::string Message;
    FIELDS(Report, AccountId, Message)
};
struct Account {
    Uuid AccountId;
    FIELDS(Account, AccountId)
};

// The default in all three records that join a cruise, so raising it here raises it for each of
// them. The car meet records carry no version.
inline constexpr std::int32_t CruiseProtocolVersion = 2;
struct KnownCruise {
    Uuid OnlineCruiseId;
    ::CarBuild CarBuild;
    // Stands last so that {id, build} leaves it at its default, which is 2 at present. A member
    // added after it would force callers to spell the version out.
    std::int32_t ProtocolVersion = CruiseProtocolVersion;
    FIELDS(KnownCruise, OnlineCruiseId, CarBuild, ProtocolVersion)
};
struct RandomCruise {
    std::string Category;
    ::Language Language = ::Language::English;
    ::CarBuild CarBuild;
    std::int32_t ProtocolVersion = CruiseProtocolVersion;
    FIELDS(RandomCruise, Category, Language, CarBuild, ProtocolVersion)
};
struct CodedCruise {
    // Two texts side by side: the compiler does not notice if they are swapped, so give the
    // category first and the code second.
    std::string Category, Code;
    ::CarBuild CarBuild;
    std::int32_t ProtocolVersion = CruiseProtocolVersion;
    FIELDS(CodedCruise, Category, Code, CarBuild, ProtocolVersion)
};
// Serves for leaving and for sending a chunk, since both need no more than the cruise's id.
struct Cruise {
    Uuid OnlineCruiseId;
    FIELDS(Cruise, OnlineCruiseId)
};

struct CarMeet {
    Uuid CarMeetId;
    FIELDS(CarMeet, CarMeetId)
};
// Used both to rejoin a meet and to announce another build while in it, so the whole build is sent
// each time.
struct CarInMeet {
    Uuid CarMeetId;
    ::CarBuild CarBuild;
    FIELDS(CarInMeet, CarMeetId, CarBuild)
};
struct RandomCarMeet {
    std::string Category;
    ::Language Language = ::Language::English;
    ::CarBuild CarBuild;
    FIELDS(RandomCarMeet, Category, Language, CarBuild)
};

constexpr RealtimeCall<Account, GetPlayerMetadataResponse> GetPlayerMetadata{"/player-metadata/get"};

// The answer gives the number of users at the moment of joining; later numbers arrive as
// UserCountUpdated with the same record.
constexpr RealtimeCall<Channel, UserCountDto> JoinChannel{"/chat/join-channel"};
constexpr RealtimeCall<Channel> LeaveChannel{"/chat/leave-channel"};
// Has no answer record. What can go wrong with a message is listed in SystemMessageType, whose
// errors arrive as a SystemMessage notice.
constexpr RealtimeCall<Message> SendMessage{"/chat/send-message"};
constexpr RealtimeCall<Report> ReportMessage{"/chat/report-message"};

// Needs the id of a known cruise, unlike the two joins below. All three answer with CruiseJoinDto,
// so one handler can deal with them.
constexpr RealtimeCall<KnownCruise, CruiseJoinDto> RejoinCruise{"/online-cruise/join"};
constexpr RealtimeCall<RandomCruise, CruiseJoinDto> JoinRandomCruise{"/online-cruise/join/random"};
constexpr RealtimeCall<CodedCruise, CruiseJoinDto> JoinCruiseWithCode{"/online-cruise/join/code"};
constexpr RealtimeCall<Cruise> LeaveCruise{"/online-cruise/leave"};               // not acknowledged
constexpr RealtimeCall<Cruise> BroadcastChunk{"/online-cruise/broadcast-chunk"};  // with the chunk's bytes

constexpr RealtimeCall<CarInMeet, CarMeetJoinDto> RejoinCarMeet{"/car-meet/join"};
constexpr RealtimeCall<RandomCarMeet, CarMeetJoinDto> JoinRandomCarMeet{"/car-meet/join/random"};
constexpr RealtimeCall<CarMeet> LeaveCarMeet{"/car-meet/leave"};  // not acknowledged
// The matching notice, CarBuildUpdated, carries a whole member with its ConnectionId, so a
// listener can find whose build to replace.
constexpr RealtimeCall<CarInMeet> UpdateCarBuild{"/car-meet/update-car-build"};

// What games hear

constexpr RealtimeNotice<AccountBanDto> AccountBanned{"/chat/account-ban"};
// For the channel global-Korean, PathOf gives "/chat/message-stream/global-Korean/user". The three
// streams of a channel differ in the last segment, so each needs a subscription of its own.
constexpr RealtimeNotice<UserMessageDto> UserMessage{"/chat/message-stream/{}/user"};
constexpr RealtimeNotice<SystemMessageDto> SystemMessage{"/chat/message-stream/{}/system"};
constexpr RealtimeNotice<UserCountDto> UserCountUpdated{"/chat/message-stream/{}/user-count-update"};

// The payload is empty, so the path is the only sign of which cruise is meant.
constexpr RealtimeNotice<RealtimeNothing> CruiseReconnectRequired{"/online-cruise/{}/reconnect-required"};
constexpr RealtimeNotice<CruiseMemberDto> CruiseMemberJoined{"/online-cruise/{}/member-joined"};
constexpr RealtimeNotice<CruiseMemberLeftDto> CruiseMemberLeft{"/online-cruise/{}/member-left"};
constexpr RealtimeNotice<CruiseMemberChunkReceivedDto> CruiseChunk{"/online-cruise/{}/chunk"};  // behind its bytes

constexpr RealtimeNotice<CarMeetMemberDto> CarMeetMemberJoined{"/car-meet/{}/member-joined"};
constexpr RealtimeNotice<CarMeetMemberLeftDto> CarMeetMemberLeft{"/car-meet/{}/member-left"};
constexpr RealtimeNotice<CarMeetMemberDto> CarBuildUpdated{"/car-meet/{}/car-build-update"};

constexpr RealtimeNotice<MaintenanceStateChangeDto> MaintenanceStateChanged{
    "/realtime-data-updates/maintenance-state-change"};
constexpr RealtimeNotice<MailboxUpdatedDto> MailboxUpdated{"/realtime-data-updates/mailbox-updated"};

}  // namespace RealtimeEvents
