/*
 * Turns a car's drive into bytes and back. The decoded replay is kept beside the bytes, so
 * decoding happens at most once for each replay that was loaded.
 */
#include "app/testers/RecordedSequence.h"

#include "app/testers/SceneTesterSpawner.h"
#include "cars/replay/CarReplaySerialiser.h"

REGISTER_TYPE(RecordedSequenceRunner);
REGISTER_TYPE(SceneTesterSpawner);

std::shared_ptr<const CarReplay> SequenceCar::Replay() const {
    if (!HasReplay()) throw std::logic_error("No replay data");
    // The stored version tells how to read the bytes, so the two must change together. If decoding
    // throws, nothing is kept and the next call tries again.
    if (!_deserializedReplay) _deserializedReplay = CarReplaySerialiser::Deserialize(_replayData, _serializerVersion);
    return _deserializedReplay;
}

void SequenceCar::SetReplay(std::shared_ptr<const CarReplay> replay) {
    _replayData = CarReplaySerialiser::Serialize(*replay);
    _serializerVersion = CarReplaySerialiser::Version;
    _deserializedReplay = std::move(replay);
}
