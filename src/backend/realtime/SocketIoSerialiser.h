// The arguments of realtime events as text and attachments, and back, by the JSON convention of the game.
#pragma once
#include "engine/net/SocketIoArguments.h"
#include "gamedata/json/JsonSerialisation.h"

class SocketIoSerialiser {
public:
    template<class... Arguments>
    static SocketIoPayload Serialize(const Arguments&... arguments) {
        SocketIoPayload payload{"[", {}};
        (Add(payload, arguments), ...);
        payload.json += ']';
        return payload;
    }

    // Throws where the argument is missing or of another shape.
    template<class T>
    static T Deserialize(const SocketIoArguments& arguments, std::size_t index = 0) {
        T value{};
        Deserialize(TableOf<T>(), &value, arguments, index);
        return value;
    }

private:
    template<class T>
    static void Add(SocketIoPayload& payload, const T& argument) {
        if (payload.json.size() > 1) payload.json += ',';
        if constexpr (std::is_same_v<T, SocketIoBytes>)
            AddBytes(payload, argument);
        else
            payload.json += JsonSerialisation::Serialise(argument);
    }
    static void AddBytes(SocketIoPayload& payload, const SocketIoBytes& bytes);
    static void Deserialize(const TypeTable& type, void* value, const SocketIoArguments& arguments, std::size_t index);
};
