// Replays as files: race ghosts that are uploaded, downloaded by others and kept as test drives. Whoever stores the
// bytes stores the version beside them.
//
// What comes from others is checked before it is given out: see CarReplay::Validate.
#pragma once
#include <span>

#include "cars/replay/CarReplay.h"
#include "gamedata/json/JsonSerialisation.h"

class CarReplaySerialiser {
public:
    static constexpr int Version = 1;
    static constexpr std::size_t LargestReplay = 8 << 20;  // unpacked; half an hour's drive
    using Bytes = JsonSerialisation::Bytes;

    static Bytes Serialize(const CarReplay& replay) { return V1::Serialize(replay); }
    static std::shared_ptr<CarReplay> Deserialize(std::span<const std::uint8_t> replayData, int serializerVersion);
    // On a worker thread. Nothing may change the replay meanwhile.
    static Task<Bytes> SerializeAsync(std::shared_ptr<const CarReplay> replay) {
        return V1::SerializeAsync(std::move(replay));
    }
    static Task<std::shared_ptr<CarReplay>> DeserializeAsync(Bytes replayData, int serializerVersion);

    // Gzip of the replay's JSON.
    class V1 {
    public:
        static Bytes Serialize(const CarReplay& replay) { return JsonSerialisation::SerialiseGzip(replay); }
        static std::shared_ptr<CarReplay> Deserialize(std::span<const std::uint8_t> replayData);
        static Task<Bytes> SerializeAsync(std::shared_ptr<const CarReplay> replay);
        static Task<std::shared_ptr<CarReplay>> DeserializeAsync(Bytes replayData);
    };
};
