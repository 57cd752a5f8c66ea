/*
 * Keeps how far the server's clock is ahead of the device's, and writes that span to the log.
 */
#include "foundation/QvrTime.h"

#include <cstdlib>

#include "foundation/D.h"

// [-][d.]hh:mm:ss[.fffffff]
static std::string WriteSpan(TimeSpan span) {
    // The sign is written separately, since remainders of a negative number would be negative,
    // too.
    const std::int64_t ticks = std::abs(span.count());
    const std::int64_t seconds = ticks / TimeSpan::period::den;
    const std::int64_t rest = ticks % TimeSpan::period::den;
    const std::int64_t days = seconds / 86400;
    // Minus 90,061 seconds gives "-1.01:01:01"; days and fraction appear only where they are not
    // 0.
    return fmt::format("{}{}{:02}:{:02}:{:02}{}", span.count() < 0 ? "-" : "", days ? fmt::format("{}.", days) : "",
                       seconds / 3600 % 24, seconds / 60 % 60, seconds % 60, rest ? fmt::format(".{:07}", rest) : "");
}

void QvrTime::SyncUtcNowWithTimeServer(DateTime timeServerUtcNow) {
    // Measured against the device's clock, not UtcNow(), which already contains the previous
    // offset.
    _offset = timeServerUtcNow - DeviceUtcNow();
    D::Log("Synced UTC Now with server. Local clock is off by..: {}", WriteSpan(_offset));
}
