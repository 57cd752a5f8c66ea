// The game server's clock: the device's own may be wrong. Whatever is compared with a time that the server gave is
// compared with this one.
#pragma once
#include "foundation/DateTime.h"

class QvrTime {
public:
    static void SyncUtcNowWithTimeServer(DateTime timeServerUtcNow);

    static DateTime UtcNow() { return ApplyClockCorrection(DeviceUtcNow()); }
    static DateTime ApplyClockCorrection(DateTime time) { return time + _offset; }

private:
    static inline TimeSpan _offset{0};
};
