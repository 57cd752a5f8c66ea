// Ends a connection on which nothing that was sent has arrived for so long. Where a router drops what comes for a
// server, nobody ever answers; and whoever changes from cable to phone leaves connections behind that lead nowhere.
#pragma once
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include <chrono>

inline void EndWhereNothingArrives(int socket, std::chrono::milliseconds longest) {
    const auto time = unsigned(longest.count());
    setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &time, sizeof time);
}
