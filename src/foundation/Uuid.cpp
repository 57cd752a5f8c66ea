#include "foundation/Uuid.h"

#include <random>

Uuid Uuid::Random() {
    // Ids must not be guessed from one another, so the system's own source makes them.
    std::random_device source;
    std::uint32_t bits[4];
    for (auto& part : bits) part = source();
    bits[1] = (bits[1] & 0xFFFF0FFF) | 0x00004000;  // version 4: random
    bits[2] = (bits[2] & 0x3FFFFFFF) | 0x80000000;
    return fmt::format("{:08x}-{:04x}-{:04x}-{:04x}-{:04x}{:08x}", bits[0], bits[1] >> 16, bits[1] & 0xFFFF,
                       bits[2] >> 16, bits[2] & 0xFFFF, bits[3]);
}
