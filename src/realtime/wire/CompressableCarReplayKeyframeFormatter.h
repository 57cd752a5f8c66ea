// Keyframes as they travel: 137 to 181 bytes and the running tricks, instead of all that a car state holds.
#pragma once
#include "cars/replay/CompactBinary.h"
#include "cars/replay/ICarReplay.h"

namespace CompressableCarReplayKeyframeFormatter {
void Serialize(const CarReplayKeyframe& keyframe, CompactBinary::Bytes& bytes);
CarReplayKeyframe Deserialize(std::span<const std::uint8_t>& bytes);
}  // namespace CompressableCarReplayKeyframeFormatter
