// Opens chat channels. Whoever gets one owns it; it joins by itself, again after every break of the connection, and
// leaves when it goes.
#pragma once
#include "realtime/IChatChannel.h"
#include "realtime/PlayerMetadataClient.h"

class ChatClient final : public Object {
public:
    ChatClient(RealtimeTransportRef transport, PlayerMetadataClientRef playerMetadataClient)
        : _playerMetadataClient(std::move(playerMetadataClient)), _transport(std::move(transport)) {}

    RealtimeConnectionState ConnectionState() const { return _transport->ConnectionState(); }

    Owned<IChatChannel> JoinGlobal();  // of the player's language
    Owned<IChatChannel> JoinChannel(std::string channel, std::string name, ChatChannelScope scope);

private:
    const PlayerMetadataClientRef _playerMetadataClient;
    const RealtimeTransportRef _transport;
};
using ChatClientRef = std::shared_ptr<ChatClient>;
