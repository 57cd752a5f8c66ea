// A short piece of a drive on its way to the other players of a cruise. Its frames count on from chunk to chunk.
#pragma once
#include "cars/replay/ReplayRecords.h"

struct CompressableStreamedRecordingChunk;

struct StreamedRecordingChunk : ReplayRecords {
    FrameIndex StartFrameIndex, EndFrameIndex;  // the last is the next one's first

    bool Holds(FrameIndex frame) const { return StartFrameIndex <= frame && frame < EndFrameIndex; }
    // On the wire:
    //   bytes = chunk.ConverToCompressableChunk().Serialise()
    //   chunk = CompressableStreamedRecordingChunk::Deserialise(bytes).ConvertToRegularChunk()
    CompressableStreamedRecordingChunk ConverToCompressableChunk() const;
};
