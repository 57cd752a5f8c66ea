/*
 * Sizes the send buffers by what was acknowledged since the last call, and halves them when a
 * round trip takes far longer than the shortest.
 */
#include "engine/net/UploadPace.h"

#include <linux/tcp.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <utility>

UploadPace::~UploadPace() {
    for (const int socket : _sockets) close(socket);
}

void UploadPace::Follow(int socket) {
    // The duplicate outlives the caller's own descriptor, so the destructor has to close it.
    if (const int own = dup(socket); own >= 0) _sockets.push_back(own);
}

void UploadPace::Adjust() {
    constexpr int least = 4 << 10, most = 1 << 20;  // bytes
    constexpr unsigned longestQueue = 100'000;      // microseconds
    bool isQueueing = false;
    std::uint64_t arrived = 0;
    for (const int socket : _sockets) {
        tcp_info line{};
        socklen_t size = sizeof line;
        if (getsockopt(socket, IPPROTO_TCP, TCP_INFO, &line, &size) != 0) continue;
        isQueueing |= line.tcpi_rtt > line.tcpi_min_rtt + longestQueue;
        arrived += line.tcpi_bytes_acked;
    }
    const auto news = int(arrived - std::exchange(_arrived, arrived));
    // From 64 KiB, 16 KiB of news lead to 80 KiB, a queue to 32 KiB.
    _room = std::clamp(isQueueing ? _room / 2 : _room + news, least, most);
    for (const int socket : _sockets) setsockopt(socket, SOL_SOCKET, SO_SNDBUF, &_room, sizeof _room);
}
