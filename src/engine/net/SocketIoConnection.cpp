#include "engine/net/SocketIoConnection.h"

#include <charconv>

// The first character of a frame
namespace {
constexpr char Hello = '0', Goodbye = '1', Ping = '2', Pong = '3', Message = '4';
// and the second, for a message. Those with bytes stand behind their plain forms.
constexpr char EventType = '2', AcknowledgementType = '3', BinaryEvent = '5', BinaryAcknowledgement = '6';

struct Malformed : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::optional<std::int64_t> TakeNumber(std::string_view& text) {
    std::int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || number < 0) return {};
    text.remove_prefix(std::size_t(end - text.data()));
    return number;
}

WebSocket::Message Shared(std::string text) { return std::make_shared<const std::string>(std::move(text)); }
}  // namespace

SocketIoFrames::SocketIoFrames(std::string text) : _text(Shared(std::move(text))) {}

SocketIoFrames::SocketIoFrames(char type, const SocketIoPayload& payload, std::optional<std::int64_t> number,
                               std::string_view name) {
    std::string text{Message, type};
    if (const auto count = payload.attachments.size(); count > 0) {
        text[1] = type == EventType ? BinaryEvent : BinaryAcknowledgement;
        text += std::to_string(count) + '-';
    }
    if (number) text += std::to_string(*number);
    if (name.empty()) {
        text += payload.json;
    } else {
        text += '[' + WriteJsonValue(boost::json::string(name));
        if (payload.json != "[]") text += ',';
        text.append(payload.json, 1);
    }
    _text = Shared(std::move(text));
    for (const auto& bytes : payload.attachments) _attachments.push_back(Shared({bytes.begin(), bytes.end()}));
}

SocketIoFrames SocketIoFrames::Event(std::string_view name, const SocketIoPayload& payload,
                                     std::optional<std::int64_t> number) {
    return {EventType, payload, number, name};
}
SocketIoFrames SocketIoFrames::Acknowledgement(std::int64_t number, const SocketIoPayload& payload) {
    return {AcknowledgementType, payload, number, {}};
}
SocketIoFrames SocketIoFrames::Connect(std::string_view data) { return SocketIoFrames("40" + std::string(data)); }
SocketIoFrames SocketIoFrames::Disconnect() { return SocketIoFrames("41"); }

std::size_t SocketIoFrames::Size() const {
    auto size = _text->size();
    for (const auto& bytes : _attachments) size += bytes->size();
    return size;
}

std::shared_ptr<SocketIoConnection> SocketIoConnection::Over(const std::shared_ptr<WebSocket>& socket, Side side,
                                                             Listener listener) {
    const auto connection = std::make_shared<SocketIoConnection>(side, socket->Executor(), std::move(listener));
    connection->_socket = socket;
    socket->Start({[connection](std::string_view message, bool isBinary) {
                       try {
                           isBinary ? connection->Bytes(message) : connection->Text(message);
                       } catch (const std::exception&) {
                           connection->Abort("parse error");
                       }
                   },
                   [connection] { connection->End("transport close"); }});
    return connection;
}

SocketIoConnection::SocketIoConnection(Side side, const boost::asio::any_io_executor& executor, Listener listener)
    : _listener(std::make_shared<Listener>(std::move(listener))), _pause(executor), _silence(executor), _side(side) {}

void SocketIoConnection::Text(std::string_view text) {
    if (_incomplete || text.empty()) throw Malformed("Bytes belong here");
    const char type = text.front();
    text.remove_prefix(1);
    const bool isClient = _side == Side::Client;
    if (type == Message) {
        Packet(text);
    } else if (type == Ping && isClient) {
        Write(Shared(Pong + std::string(text)), false);
        AwaitHeartbeat();
    } else if (type == Pong && !isClient) {
        AwaitHeartbeat();
    } else if (type == Hello && isClient) {
        if (const auto listener = _listener) listener->opened(text);
    } else if (type == Goodbye) {
        Abort("transport close");
    } else {
        throw Malformed("There is no such frame");
    }
}

void SocketIoConnection::Packet(std::string_view text) {
    if (text.empty()) throw Malformed("An empty packet");
    const char type = text.front();
    text.remove_prefix(1);
    SocketIoPacket packet;
    packet.size = text.size();
    const bool hasBytes = type == BinaryEvent || type == BinaryAcknowledgement;
    if (type < '0' || type > BinaryAcknowledgement) throw Malformed("There is no such packet");
    packet.type = SocketIoPacket::Type(type - (hasBytes ? BinaryEvent - EventType : 0) - '0');
    if (hasBytes) {
        const auto count = TakeNumber(text);
        if (!count || std::size_t(*count) > MostAttachments || text.size() > LongestTextBeside ||
            !text.starts_with('-'))
            throw Malformed("Too many bytes");
        text.remove_prefix(1);
        _missing = std::size_t(*count);
    }
    if (text.starts_with('/')) {  // only the main one is spoken here, and it needs no name
        if (!text.starts_with("/,")) throw Malformed("There is no such namespace");
        text.remove_prefix(2);
    }
    packet.number = TakeNumber(text);
    const auto data = text.empty() ? JsonValue() : ParseJson(text);
    const bool isEvent = packet.type == SocketIoPacket::Type::Event;
    if (isEvent || packet.type == SocketIoPacket::Type::Acknowledgement) {
        const auto& list = data.as_array();
        if (isEvent) packet.name = list.at(0).as_string();
        packet.values.assign(list.begin() + isEvent, list.end());
    } else {
        packet.values = {data};
    }
    if (hasBytes && _missing > 0)
        _incomplete = std::move(packet);
    else
        HandOver(std::move(packet));
}

void SocketIoConnection::Bytes(std::string_view bytes) {
    if (!_incomplete) throw Malformed("Nobody waits for bytes");
    _incomplete->attachments.emplace_back(bytes.begin(), bytes.end());
    _incomplete->size += bytes.size();
    if (--_missing > 0) return;
    HandOver(*std::exchange(_incomplete, {}));
}

void SocketIoConnection::HandOver(SocketIoPacket packet) {
    if (const auto listener = _listener) listener->received(std::move(packet));
}

void SocketIoConnection::Beat(Heartbeat heartbeat) {
    _heartbeat = heartbeat;
    AwaitHeartbeat();
    if (_side == Side::Server) SendPings();
}

void SocketIoConnection::AwaitHeartbeat() {
    _silence.expires_after(_heartbeat.interval + _heartbeat.longestSilence);
    _silence.async_wait([weak = weak_from_this()](boost::system::error_code cancelled) {
        const auto self = weak.lock();
        if (!cancelled && self) self->Abort("ping timeout");
    });
}

void SocketIoConnection::SendPings() {
    _pause.expires_after(_heartbeat.interval);
    _pause.async_wait([weak = weak_from_this()](boost::system::error_code cancelled) {
        const auto self = weak.lock();
        if (cancelled || !self || !self->_listener) return;
        self->Write(Shared({Ping}), false);
        self->SendPings();
    });
}

void SocketIoConnection::Write(const WebSocket::Message& message, bool isBinary) const {
    if (const auto socket = _socket.lock()) socket->Send(message, isBinary);
}
void SocketIoConnection::SendHandshake(std::string_view json) { Write(Shared(Hello + std::string(json)), false); }
void SocketIoConnection::Send(const SocketIoFrames& frames) {
    Write(frames._text, false);
    for (const auto& bytes : frames._attachments) Write(bytes, true);
}
std::size_t SocketIoConnection::Waiting() const {
    const auto socket = _socket.lock();
    return socket ? socket->Waiting() : 0;
}

void SocketIoConnection::Close(std::string_view reason) {
    End(reason);
    if (const auto socket = _socket.lock()) socket->Close();
}
void SocketIoConnection::Abort(std::string_view reason) {
    End(reason);
    Drop();
}
void SocketIoConnection::Drop() const {
    if (const auto socket = _socket.lock()) socket->Abort();
}

void SocketIoConnection::End(std::string_view reason) {
    _silence.cancel();
    _pause.cancel();
    if (const auto listener = std::exchange(_listener, nullptr)) listener->ended(reason);
}
