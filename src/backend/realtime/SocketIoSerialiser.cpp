/*
 * Keeps the parts of the serialiser that need no template: bytes go beside the JSON with a
 * numbered placeholder in it, and an argument is read back by its type table.
 */
#include "backend/realtime/SocketIoSerialiser.h"

#include "foundation/D.h"
#include "gamedata/json/JsonConfigurator.h"

void SocketIoSerialiser::AddBytes(SocketIoPayload& payload, const SocketIoBytes& bytes) {
    // The number is the place that the bytes take in the list, so it must be read before they are
    // pushed: 0 for the first.
    payload.json += fmt::format(R"({{"_placeholder":true,"num":{}}})", payload.attachments.size());
    payload.attachments.push_back(bytes);
}

void SocketIoSerialiser::Deserialize(const TypeTable& type, void* value, const SocketIoArguments& arguments,
                                     std::size_t index) {
    if (index >= arguments.values.size()) throw std::out_of_range("An argument is missing");
    JsonInput(JsonConfigurator::Settings()).Read(type, value, arguments.values[index]);
}
