/*
 * Turns stored bytes into checked replays, and replays into bytes on a worker. The outer calls
 * compare the version and pass on to V1, whose Deserialize unpacks, validates and then returns.
 * The converters are added while the program's statics are initialised.
 */
#include "cars/replay/CarReplaySerialiser.h"

#include <stdexcept>

#include "cars/events/BodyEvents.h"
#include "cars/events/TrickEvents.h"
#include "gamedata/json/QorvaneTypesJsonContractResolver.h"

// EventTypes in CompactBinary.cpp lists the same types, so an event that is to travel in both
// forms belongs in both places.
REGISTER_TYPE(BodyCollideChangeEvent);
REGISTER_TYPE(BodyDriftChangeEvent);
REGISTER_TYPE(BodyGroundedEndEvent);
REGISTER_TYPE(BodyGroundedStartEvent);
REGISTER_TYPE(BodySleepChangeEvent);
REGISTER_TYPE(EngineStateChangeEvent);
REGISTER_TYPE(NitroSyncEvent);
REGISTER_TYPE(TrickOneShotEvent);
REGISTER_TYPE(TrickOngoingEndedEvent);
REGISTER_TYPE(TrickOngoingStartedEvent);
REGISTER_TYPE(WheelGroundedChangeEvent);

// Both travel as a single number.
static const bool AreConvertersKnown =
    QorvaneTypesJsonContractResolver::AddConverter<CarInput>(
        [](const CarInput& input, JsonOutput& output) { output.Integer(CarInputPacker::Pack(input)); },
        [](CarInput& input, const JsonValue& json, JsonInput& reader) {
            int packed = 0;
            reader.Read(packed, json);
            input = CarInputPacker::Unpack(packed);
        }) &&
    QorvaneTypesJsonContractResolver::AddConverter<FrameIndex>(
        [](const FrameIndex& frame, JsonOutput& output) { output.Integer(frame.Index); },
        [](FrameIndex& frame, const JsonValue& json, JsonInput& reader) { reader.Read(frame.Index, json); });

// A version other than the current one is refused before the bytes are looked at.
static void CheckVersion(int version) {
    if (version != CarReplaySerialiser::Version) throw std::invalid_argument("Unrecognised replay version");
}

std::shared_ptr<CarReplay> CarReplaySerialiser::Deserialize(std::span<const std::uint8_t> replayData,
                                                            int serializerVersion) {
    CheckVersion(serializerVersion);
    return V1::Deserialize(replayData);
}

Task<std::shared_ptr<CarReplay>> CarReplaySerialiser::DeserializeAsync(Bytes replayData, int serializerVersion) {
    CheckVersion(serializerVersion);
    co_return co_await V1::DeserializeAsync(std::move(replayData));
}

std::shared_ptr<CarReplay> CarReplaySerialiser::V1::Deserialize(std::span<const std::uint8_t> replayData) {
    // The limit of 8,388,608 unpacked bytes is passed along because a small gzip can hold a very
    // large text.
    auto replay = std::make_shared<CarReplay>(JsonSerialisation::DeserialiseGzip<CarReplay>(replayData, LargestReplay));
    replay->Validate();
    return replay;
}

Task<CarReplaySerialiser::Bytes> CarReplaySerialiser::V1::SerializeAsync(std::shared_ptr<const CarReplay> replay) {
    // The lambda owns a share of the replay, which keeps it alive until the worker is done.
    return OnWorker([replay = std::move(replay)] { return Serialize(*replay); });
}
Task<std::shared_ptr<CarReplay>> CarReplaySerialiser::V1::DeserializeAsync(Bytes replayData) {
    // The bytes move into the lambda, so the caller need not keep them. Deserialize is V1's own
    // here, which checks no version.
    return OnWorker([data = std::move(replayData)] { return Deserialize(data); });
}
