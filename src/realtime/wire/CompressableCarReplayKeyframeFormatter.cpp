/*
 * Turns a replay keyframe into a compact run of bytes and back. One function, Travel, goes through
 * the members in message order and runs with either a Writer, which appends to a byte vector, or a
 * Reader, which takes from the front of a span; both offer the same calls, so the order is stated
 * once. Floats with a known range go through the compressors of Packed, other values whole.
 * Serialize brings angles into range before the trip, and Deserialize restores afterwards what was
 * left out or blurred. A change of order, range or precision changes the message for both ends.
 */
#include "realtime/wire/CompressableCarReplayKeyframeFormatter.h"

#include "foundation/VectorUtility.h"
#include "realtime/wire/VectorCompressor.h"

namespace {

using Bytes = CompactBinary::Bytes;
using Input = std::span<const std::uint8_t>;

// Range and precision set the bit count, log2(range / precision) rounded up, and so the length of
// the message. Position x spans 2000 at 0.01526, about 131062 steps, hence 17 bits; y spans 250,
// hence 14; with z that makes 48 bits or 6 bytes. Those with two arguments reach equally far on
// both sides of zero.
struct Compressors {
    Vector3Compressor Position{{1000, 125, 1000}, Vec3{0.01526f}};
    Vector3Compressor Rotation{Vec3{0}, Vec3{360}, Vec3{0.043950677f}};
    Vector3Compressor Normal{Vec3{1}, Vec3{0.002f}};
    Vector3Compressor Velocity{{80, 15, 80}, Vec3{0.0018315f}};
    Vector3Compressor AngularVelocity{{1, 5, 1}, Vec3{0.0005f}};
    Vector2Compressor FrontWheelSteer{Vec2{1}, Vec2{0.0005f}};
    Vector4Compressor ZeroToOne{Vec4{0}, Vec4{1}, Vec4{0.000245f}};
    Vector2Compressor SpeedKphAndDriftAngle{{-150, -180}, {400, 180}, {0.01f, 0.006f}};
};
// Built on the first call and shared from then on; the language guards that first construction
// against threads that arrive together.
const Compressors& Packed() {
    static const Compressors compressors;
    return compressors;
}

// What the tricks remember lies in the message as in memory, with zeros where no member is.
static_assert(sizeof(CarTricksSimulatorState) == 48);
// Goes down through nested records and hands visit the type and address of each member that is not
// itself a record. Padding between members is not visited.
void EachNumber(const TypeTable& type, void* value, const std::function<void(const TypeTable&, void*)>& visit) {
    if (type.kind != TypeKind::Record) return visit(type, value);
    for (const auto& field : type.fields) EachNumber(field.type(), field.in(value), visit);
}

// Both go through the same members: see Travel.
struct Writer {
    Bytes& bytes;

    template<class T>
    void Value(T& value) {
        CompactBinary::Write(TableOf<T>(), &value, bytes);
    }
    // The codes 0x82, 0x84 and 0x86 are -126, -124 and -122 as signed bytes, below the -120 where
    // plain values begin, so the first byte tells a code from a value. 5 takes one byte, -125
    // takes 0x86 and one more, 300 takes 0x84 and two more.
    void Number(std::int32_t value) {
        if (value >= -120 && value <= 127) return CompactBinary::Put(bytes, std::int8_t(value));
        const auto put = [&](std::uint8_t code, auto number) {
            bytes.push_back(code);
            CompactBinary::Put(bytes, number);
        };
        if (value >= -128 && value < -120) return put(0x86, std::int8_t(value));
        if (value == std::int16_t(value)) return put(0x84, std::int16_t(value));
        put(0x82, value);
    }
    void Plain(CarTricksSimulatorState& state) {
        const std::size_t start = bytes.size();
        // resize fills the new bytes with zero, and only members are copied over them, so no stray
        // memory from the padding gets into the message.
        bytes.resize(start + sizeof state);
        EachNumber(TableOf<CarTricksSimulatorState>(), &state, [&](const TypeTable& type, void* member) {
            const auto offset = static_cast<std::uint8_t*>(member) - reinterpret_cast<std::uint8_t*>(&state);
            std::memcpy(bytes.data() + start + offset, member, type.size);
        });
    }
    void Pressed(CarInput& input) { CompactBinary::Put(bytes, std::int32_t(CarInputPacker::Pack(input))); }
    // The first flag lands in bit 0: true, false, true, true gives 1 + 4 + 8 = 13. One byte is
    // written, so a call can take eight flags at most.
    template<class... Bools>
    void Flags(Bools&... flags) {
        int bit = 0, byte = 0;
        ((byte |= flags << bit++), ...);
        bytes.push_back(std::uint8_t(byte));
    }
    template<int N>
    void Vector(const VectorCompressor<N>& compressor, glm::vec<N, float>& vector) {
        compressor.WriteCompressed(vector, bytes);
    }
    template<int N, class... Floats>
    void Group(const VectorCompressor<N>& compressor, Floats&... parts) {
        compressor.WriteCompressed({parts...}, bytes);
    }
};

struct Reader {
    Input& bytes;

    template<class T>
    void Value(T& value) {
        CompactBinary::Read(TableOf<T>(), &value, bytes);
    }
    // The counterpart of Writer::Number. First bytes below -120 that are none of the three codes
    // are rejected.
    void Number(std::int32_t& value) {
        const auto code = CompactBinary::Take<std::int8_t>(bytes);
        if (code >= -120)
            value = code;
        else if (std::uint8_t(code) == 0x86)
            value = CompactBinary::Take<std::int8_t>(bytes);
        else if (std::uint8_t(code) == 0x84)
            value = CompactBinary::Take<std::int16_t>(bytes);
        else if (std::uint8_t(code) == 0x82)
            value = CompactBinary::Take<std::int32_t>(bytes);
        else
            throw CompactBinaryError("There is no such number");
    }
    void Plain(CarTricksSimulatorState& state) {
        const auto taken = CompactBinary::Take(bytes, sizeof state);
        EachNumber(TableOf<CarTricksSimulatorState>(), &state, [&](const TypeTable& type, void* member) {
            const auto* from =
                taken.data() + (static_cast<std::uint8_t*>(member) - reinterpret_cast<std::uint8_t*>(&state));
            // A bool may hold only 0 or 1, while a byte from the message can be anything, so it is
            // converted instead of copied.
            if (type.kind == TypeKind::Bool)
                *static_cast<bool*>(member) = *from != 0;
            else
                std::memcpy(member, from, type.size);
        });
    }
    void Pressed(CarInput& input) { input = CarInputPacker::Unpack(CompactBinary::Take<std::int32_t>(bytes)); }
    template<class... Bools>
    void Flags(Bools&... flags) {
        int byte = CompactBinary::Take<std::uint8_t>(bytes);
        ((flags = byte & 1, byte >>= 1), ...);
    }
    template<int N>
    void Vector(const VectorCompressor<N>& compressor, glm::vec<N, float>& vector) {
        vector = compressor.ReadCompressed(bytes);
    }
    template<int N, class... Floats>
    void Group(const VectorCompressor<N>& compressor, Floats&... parts) {
        const auto vector = compressor.ReadCompressed(bytes);
        int i = 0;
        ((parts = vector[i++]), ...);
    }
};

// Every member in the order of the message. What is missing follows from the others, or does not matter.
void Travel(auto stream, CarReplayKeyframe& keyframe) {
    // The bindings here and below go by the order in which the structs declare their members, so a
    // member added or moved there must be followed here.
    auto& [frame, state] = keyframe;
    stream.Value(frame);
    stream.Value(state.TrickStates);
    stream.Plain(state.TricksSimulatorState);

    auto& place = state.RigidbodyState;
    stream.Value(place.Sleeping);
    stream.Vector(Packed().Position, place.Position);
    stream.Vector(Packed().Rotation, place.Rotation);
    stream.Vector(Packed().Velocity, place.Velocity);
    stream.Vector(Packed().AngularVelocity, place.AngularVelocity);

    auto& [synced, dynamic] = state.CarSimulatorState.Body;
    stream.Number(synced.CollisionLayers);
    stream.Group(Packed().SpeedKphAndDriftAngle, dynamic.Speed, dynamic.DriftAngle);
    for (float* time : {&dynamic.TimeGrounded, &dynamic.TimeAirborne, &dynamic.TimeSinceDriftStateChange,
                        &dynamic.TimeSinceCollision, &dynamic.HandbrakeDownTime})
        stream.Value(*time);
    // Group needs floats that it can refer to, so the two percents pass through locals. A Reader
    // overwrites them, and they are stored once both groups are through; with a Writer the same
    // values go back into the copy that Serialize made.
    float charge = dynamic.NitroChargeAmount.Value0To1(), active = dynamic.NitroActiveAmount.Value0To1();
    stream.Group(Packed().ZeroToOne, dynamic.DriftFactor, dynamic.LandingFactor, dynamic.TipInFactor, charge);
    stream.Group(Packed().ZeroToOne, active, dynamic.BottomScrapeFactor, synced.DriftFactorOnDriftChange,
                 synced.LastLandingForwardness);
    dynamic.NitroChargeAmount = Percent::FromZeroToOne(charge);
    dynamic.NitroActiveAmount = Percent::FromZeroToOne(active);
    stream.Pressed(dynamic.Input);
    stream.Flags(synced.EngineRunning, synced.Sleeping, synced.Drifting, synced.Grounded, dynamic.Nitro,
                 dynamic.HasReleasedDriftInputSinceDrift);

    auto& [simulated, frontLeft, frontRight, rearLeft, rearRight] = state.CarSimulatorState;
    // Has to precede the contact data: from these flags a Reader learns which wheels have any.
    stream.Flags(frontLeft.Synced.Grounded, frontRight.Synced.Grounded, rearLeft.Synced.Grounded,
                 rearRight.Synced.Grounded);
    stream.Group(Packed().FrontWheelSteer, frontLeft.Dynamic.SteeringFactor, frontRight.Dynamic.SteeringFactor);
    for (auto [left, right] : {std::pair(&frontLeft, &frontRight), std::pair(&rearLeft, &rearRight)})
        stream.Group(Packed().ZeroToOne, left->Dynamic.Compression, left->Dynamic.Slip, right->Dynamic.Compression,
                     right->Dynamic.Slip);
    for (auto* wheel : {&frontLeft, &frontRight, &rearLeft, &rearRight}) {
        // A wheel in the air saves 10 bytes, 6 for the point and 4 for the normal. A Reader leaves
        // both members as they were.
        if (!wheel->Synced.Grounded) continue;
        stream.Vector(Packed().Position, wheel->Dynamic.GroundContactPosition);
        stream.Vector(Packed().Normal, wheel->Dynamic.GroundContactNormal);
    }
}

}  // namespace

void CompressableCarReplayKeyframeFormatter::Serialize(const CarReplayKeyframe& keyframe, Bytes& bytes) {
    CarReplayKeyframe travelling = keyframe;
    Vec3& rotation = travelling.CarState.RigidbodyState.Rotation;
    // The Rotation compressor covers 0 to 360 and would move a negative angle to 0, so -90 travels
    // as 270. Just one turn is added, so angles are expected to lie above -360.
    for (int axis = 0; axis < 3; ++axis)
        if (rotation[axis] < 0) rotation[axis] += 360;
    Travel(Writer{bytes}, travelling);
}

CarReplayKeyframe CompressableCarReplayKeyframeFormatter::Deserialize(Input& bytes) {
    CarReplayKeyframe keyframe;
    // The Reader refers to the caller's span, so afterwards bytes begins right behind this
    // keyframe, where the next one can be read.
    Travel(Reader{bytes}, keyframe);
    auto& car = keyframe.CarState.CarSimulatorState;
    // Steering is not in the message but follows from the input, which has been read by now.
    car.Body.Dynamic.Steering = car.Body.Dynamic.Input.Steering();
    for (auto* wheel : {&car.FrontLeftWheel, &car.FrontRightWheel, &car.RearLeftWheel, &car.RearRightWheel}) {
        Vec3& normal = wheel->Dynamic.GroundContactNormal;
        // Ten bits for each component leave the length slightly off 1, so the normal is scaled
        // back. One with almost no length becomes zero, as dividing by it would give nonsense.
        const float length = glm::length(normal);
        normal = length > 0.00001f ? normal / length : Vec3{0};
    }
    return keyframe;
}
