// The lines of a chat that no player wrote.
#pragma once
#include "backend/wire/RealtimeEvents.h"
#include "foundation/DateTime.h"
#include "realtime/IChatChannel.h"
#include "realtime/LobbyConnectionParams.h"

struct SystemMessage : BaseChatEntry {
    explicit SystemMessage(SystemMessageType type) : Type(type) {}
    const SystemMessageType Type;
};

// Somebody came or went.
struct UserContextSystemMessage final : SystemMessage {
    UserContextSystemMessage(PlayerMetadata user, SystemMessageType type)
        : SystemMessage(type), User(std::move(user)) {}
    const PlayerMetadata User;
};

// The player's own message did not get through.
struct SendErrorSystemMessage : SystemMessage {
    using SystemMessage::SystemMessage;
};
struct SendErrorBannedMessage final : SendErrorSystemMessage {
    SendErrorBannedMessage(TimeSpan remaining, SystemMessageType type)
        : SendErrorSystemMessage(type), RemainingBanTime(remaining) {}
    const TimeSpan RemainingBanTime;
};

// Of a kind that this version of the game does not know.
struct FallbackSystemMessage final : SystemMessage {
    using SystemMessage::SystemMessage;
};

struct LobbyJoinResultTypeMessage final : BaseChatEntry {
    LobbyJoinResultTypeMessage(LobbyConnectionParams params, LobbyJoinResultType result)
        : ConnectionParams(std::move(params)), ResultType(result) {}
    const LobbyConnectionParams ConnectionParams;
    const LobbyJoinResultType ResultType;
};
