// How much of an upload is on its way at once. What a thin line cannot carry yet waits in the player's router, for
// seconds, and the way they drive waits behind it: friends would see the car go. So no queue grows there.
#pragma once
#include <cstddef>
#include <cstdint>
#include <vector>

class UploadPace {
public:
    UploadPace() = default;
    UploadPace(const UploadPace&) = delete;
    ~UploadPace();

    static constexpr std::size_t Piece = 2 << 10;  // bytes to hand over at a time

    void Follow(int socket);  // one that may carry the upload
    void Adjust();            // before each piece: the sockets take no more than the line carries without a queue

private:
    std::vector<int> _sockets;   // of its own, to the same connections
    std::uint64_t _arrived = 0;  // bytes of it
    int _room = 0;
};
