// A realtime connection that stays within the test, which plays the server.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <deque>

#include "engine/frame/App.h"
#include "realtime/CarMeetLobby.h"
#include "realtime/OnlineCruiseLobby.h"

// Plays the server for the clients under test: what they emit is queued in order, and the test
// decides when a question is answered, when news arrives and when the line breaks. Settling an
// answer can run a client's continuation inside the call, which may emit again while the queue is
// being walked. Loops that go on after that therefore count by index, and the deque keeps
// references to earlier entries valid. A session puts the name and chat clients on top of one such
// connection.
class FakeRealtime final : public RealtimeGameServerTransport {
public:
    struct Sent {
        std::string path, json;
        SocketIoBytes bytes;
        // Empty when the sender asked for no acknowledgement; such an entry can be neither
        // answered nor failed.
        std::optional<Completion<SocketIoArguments>> answer;
    };

    RealtimeConnectionState ConnectionState() const override { return state; }
    void Dispose() override {
        state = RealtimeConnectionState::Closed;
        FailAll();
    }

    // Moves a mark instead of removing entries, so a question stays answerable after its path was
    // looked at.
    std::vector<std::string> Paths() {  // since the last question; names are given by themselves
        std::vector<std::string> paths;
        for (; _seen < sent.size(); ++_seen)
            if (sent[_seen].path != "/player-metadata/get") paths.push_back(sent[_seen].path);
        return paths;
    }
    // To the oldest question of that path that has none yet.
    void Answer(const std::string& path, const std::string& json) {
        for (auto& one : sent)
            if (one.path == path && one.answer && !one.answer->IsDone()) {
                one.answer->TrySet(SocketIoArguments{{ParseJson(json)}, {}});
                return;
            }
        throw std::runtime_error("Nobody asks for " + path);
    }
    // What players call themselves: the same as their account.
    void TellNames() {
        // Frames before let waiting questions go out; those after carry the names to whoever
        // waits.
        App::Pump(2);
        for (std::size_t i = 0; i < sent.size(); ++i)
            if (sent[i].path == "/player-metadata/get" && !sent[i].answer->IsDone()) {
                const auto account = std::string(ParseJson(sent[i].json).at(0).at("accountId").as_string());
                sent[i].answer->TrySet(SocketIoArguments{{ParseJson("{\"username\":\"" + account + "\"}")}, {}});
            }
        App::Pump(2);
    }
    void Hear(const std::string& path, const std::string& json, SocketIoBytes bytes = {}) {
        SocketIoEvent event{{{ParseJson(json)}, {}}, path, {}};
        if (!bytes.empty()) {
            // A null takes the place of the attachment as first argument, so the JSON becomes the
            // second.
            event.values.insert(event.values.begin(), JsonValue());
            event.attachments = {std::move(bytes)};
        }
        _handlers[path](event);
    }
    void Break() {
        // Set before anything fails, so a client that reacts to the failure already sees the
        // broken state.
        state = RealtimeConnectionState::Broken;
        FailAll();
        OnDisconnected();
    }
    void Open() {
        state = RealtimeConnectionState::Open;
        OnConnected();
    }

    RealtimeConnectionState state = RealtimeConnectionState::Open;
    std::deque<Sent> sent;

protected:
    Task<SocketIoArguments> Emit(std::string path, SocketIoPayload payload, bool isAcknowledged) override {
        auto& one = sent.emplace_back(Sent{std::move(path), std::move(payload.json), {}, {}});
        if (!payload.attachments.empty()) one.bytes = payload.attachments[0];
        if (!isAcknowledged) return Finished(SocketIoArguments());
        return one.answer.emplace().Get();
    }
    Subscription Listen(std::string path, std::function<void(const SocketIoEvent&)> handler) override {
        return _handlers[path].Subscribe(std::move(handler));
    }

private:
    void FailAll() {
        for (std::size_t i = 0; i < sent.size(); ++i)
            if (sent[i].answer) sent[i].answer->TryFail(std::make_exception_ptr(std::runtime_error("It broke")));
    }

    std::unordered_map<std::string, Event<const SocketIoEvent&>> _handlers;
    std::size_t _seen = 0;
};

// The clients of a session over it.
struct FakeSession {
    FakeSession() {
        clients.transport = realtime;
        clients.playerMetadata = MakeOwned<PlayerMetadataClient>("me", realtime);
        clients.chat = MakeOwned<ChatClient>(realtime, clients.playerMetadata);
    }
    // Questions still open fail here, while the clients that asked them are alive.
    ~FakeSession() { realtime->Dispose(); }

    std::shared_ptr<FakeRealtime> realtime = MakeOwned<FakeRealtime>();
    LobbyClients clients;
};
