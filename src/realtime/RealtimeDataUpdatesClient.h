// Hears when the server changes something that the player should see. Nothing follows from it yet, and no session has
// one: games ask for these things when they need them.
#pragma once
#include "backend/realtime/RealtimeGameServerTransport.h"

class RealtimeDataUpdatesClient final : public Object {
public:
    explicit RealtimeDataUpdatesClient(RealtimeTransportRef transport) : _transport(std::move(transport)) {
        _subscriptions.push_back(_transport->OnConnected.Subscribe([] {}));
        _subscriptions.push_back(
            _transport->Subscribe(RealtimeEvents::MaintenanceStateChanged, [](const MaintenanceStateChangeDto&) {}));
        _subscriptions.push_back(
            _transport->Subscribe(RealtimeEvents::MailboxUpdated, [](const MailboxUpdatedDto&) {}));
    }
    RealtimeConnectionState ConnectionState() const {
        return RealtimeConnectionStateUtility::GetLowestState(_transport->ConnectionState(),
                                                              RealtimeConnectionState::Disabled);
    }

private:
    const RealtimeTransportRef _transport;
    std::vector<Subscription> _subscriptions;
};
