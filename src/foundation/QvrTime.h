// The game server's clock: the device's own may be wrong. Whatever is compared with a time that the server gave is
// compared with this one.
#pragma once
#include "foundation/DateTime.h"

class QvrTime {
public:
    static void SyncUtcNowWithTimeServer(DateTime timeServerUtcNow);

    static DateTime UtcNow() { return _standing ? *_standing : ApplyClockCorrection(DeviceUtcNow()); }
    static DateTime ApplyClockCorrection(DateTime time) { return time + _offset; }

    // For this thread it is that time for as long as this lives: the server itself answers each request as of one
    // moment, by its own clock.
    class Standing {
    public:
        explicit Standing(DateTime now) : _now(now) { _standing = &_now; }
        Standing(const Standing&) = delete;
        ~Standing() { _standing = nullptr; }

    private:
        const DateTime _now;
    };

private:
    static inline TimeSpan _offset{0};
    static inline thread_local const DateTime* _standing = nullptr;
};
