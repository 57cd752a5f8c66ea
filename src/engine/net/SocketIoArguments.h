// What a Socket.IO event or its acknowledgement carries: values as JSON, and bytes that travel beside them.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/data/Json.h"

using SocketIoBytes = std::vector<std::uint8_t>;

// On its way out. The text is one JSON array; where bytes belong it holds {"_placeholder":true,"num":0}.
struct SocketIoPayload {
    std::string json = "[]";
    std::vector<SocketIoBytes> attachments;
};

struct SocketIoArguments {
    std::vector<JsonValue> values;  // placeholders stay as they are
    std::vector<SocketIoBytes> attachments;
};

struct SocketIoEvent : SocketIoArguments {
    std::string name;
    std::function<void(SocketIoPayload)> acknowledge;  // none where nobody waits for an answer
};
