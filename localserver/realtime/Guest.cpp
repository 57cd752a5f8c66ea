#include "localserver/realtime/Guest.h"

void Guest::Send(const SocketIoFrames& frames, bool isMomentary) const {
    constexpr std::size_t late = 256 << 10, hopeless = 4 << 20;
    const auto connection = link.lock();
    if (!connection) return;
    const auto waiting = connection->Waiting();
    if (waiting > hopeless)
        connection->Drop();
    else if (waiting <= late || !isMomentary)
        connection->Send(frames);
}
