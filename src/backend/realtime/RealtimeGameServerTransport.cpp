/*
 * Holds the behaviour for a connection that is disabled or not yet open.
 */
#include "backend/realtime/RealtimeGameServerTransport.h"

#include "engine/core/Waits.h"
#include "foundation/D.h"

Task<SocketIoArguments> DisabledGameServerTransport::Emit(std::string path, SocketIoPayload, bool) {
    throw std::logic_error("Not implemented: there is no realtime connection for " + path);
    // Not reached, but it makes this a coroutine, so the exception arrives when the task is
    // awaited and not at the call.
    co_return SocketIoArguments();
}

Task<bool> RealtimeConnectionStateUtility::IsOpenInTheEnd(std::function<RealtimeConnectionState()> stateFetcher) {
    if (stateFetcher() == RealtimeConnectionState::Disabled) {
        D::Warn("Attempting to send realtime message while realtime is disabled - ignoring");
        co_return false;
    }
    co_await WaitWhile([&] { return stateFetcher() == RealtimeConnectionState::Connecting; });
    // Read again, because connecting may also have ended in Broken or Closed.
    if (stateFetcher() == RealtimeConnectionState::Open) co_return true;
    D::Error("Attempting to send realtime message while realtime is not open - message was not sent");
    co_return false;
}
