// How much a download has to fetch, and how much of it is there.
#pragma once
#include "foundation/Percent.h"

// The size alone, apart from how much of it has been fetched.
struct DownloadDetails {
    std::int64_t DownloadSizeBytes = 0;

    std::string ToString() const { return fmt::format("DownloadSizeBytes: {}", DownloadSizeBytes); }
    FIELDS(DownloadDetails, DownloadSizeBytes)
};

struct DownloadProgress {
    ::Percent Percent;
    std::int64_t AcquiredBytes = 0, TotalBytes = 0;

    DownloadProgress() = default;
    DownloadProgress(::Percent percent, std::int64_t acquired, std::int64_t total)
        : Percent(percent), AcquiredBytes(acquired), TotalBytes(total) {}
    // Works out the share from the bytes. They pass through float for it, so above 2^24 bytes it
    // may be slightly off, while both counts stay exact.
    DownloadProgress(std::int64_t acquired, std::int64_t total)
        : DownloadProgress(::Percent::OfTotal(float(acquired), float(total)), acquired, total) {}

    FIELDS(DownloadProgress, Percent, AcquiredBytes, TotalBytes)
};
