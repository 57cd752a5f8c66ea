/*
 * Makes transports for one server address, with the player's preferred environment applied. A
 * single template serves both kinds of transport; the aliases at the end pair each factory
 * interface with its transport interface and remote class.
 */
#pragma once
#include "backend/GameServerTransportFactory.h"
#include "backend/remote/RemoteGameServerDetailsTransport.h"
#include "backend/remote/RemoteGameServerTransport.h"
#include "engine/net/PinnedKeys.h"

// A server at an address, which may carry the fingerprint of its key. The player may prefer one of its environments.
template<class Factory, class Transport, class Remote>
class RemoteTransportFactory final : public Factory {
public:
    // Transports are given what Trust returns, not the address as it came in.
    explicit RemoteTransportFactory(const std::string& uri) : _uri(PinnedKeys::Trust(uri)) {}
    std::shared_ptr<Transport> Create(const QvrBootstrapperPreferences& bootstrapperPreferences) const override {
        const std::shared_ptr<Transport> transport = MakeOwned<Remote>(_uri);
        // Set before the transport is handed out, so that its first call already carries it.
        // Without a preference the header is left out.
        if (bootstrapperPreferences.HasEnvironmentPreference)
            transport->SetPreferredEnvironment(bootstrapperPreferences.PreferredEnvironment);
        return transport;
    }

private:
    std::string _uri;
};
using RemoteGameServerTransportFactory =
    RemoteTransportFactory<GameServerTransportFactory, GameServerTransport, RemoteGameServerTransport>;
using RemoteGameServerDetailsTransportFactory =
    RemoteTransportFactory<GameServerDetailsTransportFactory, GameServerDetailsTransport,
                           RemoteGameServerDetailsTransport>;
