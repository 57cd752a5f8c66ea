// Recordings count physics steps, from 0 at their start.
#pragma once
#include "foundation/ValueType.h"

// Gives frame numbers a type of their own, which plain integers don't turn into unasked, and which
// compares and hashes by its number. The constants beside it measure recordings and streams in
// such frames.
struct FrameIndex {
    std::int32_t Index = 0;

    static const FrameIndex Zero;
    constexpr FrameIndex() = default;
    constexpr explicit FrameIndex(std::int32_t index) : Index(index) {}
    constexpr FrameIndex Next() const { return FrameIndex(Index + 1); }
    std::size_t GetHashCode() const { return std::size_t(Index); }

    friend constexpr auto operator<=>(const FrameIndex&, const FrameIndex&) = default;
    FIELDS(FrameIndex, Index)
};
// Defined out here because the struct is incomplete inside its own body.
inline constexpr FrameIndex FrameIndex::Zero;

// At 60 frames a second, 180 frames are 3 seconds and a chunk of 24 lasts 0.4.
struct CarReplayConsts {
    static constexpr int FramesPerSecond = 60;
    static constexpr int KeyframeInterval = 180;  // frames
    // Streamed cars come in chunks.
    static constexpr int ChunkFrameLength = 24;
    static constexpr int ReadHeadIdealChunkIndex = 1;
    static constexpr int ChunkBufferSize = 3;
};
