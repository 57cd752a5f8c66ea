// A chat without a server, for pictures and tests: what is said in it is what the caller lets be said.
#pragma once
#include "engine/showcase/Showcase.h"
#include "realtime/ChatEntries.h"
#include "realtime/SessionClients.h"

class SampleChannel final : public IChatChannel {
public:
    SampleChannel(std::string name, ChatChannelScope scope, int users)
        : _name(std::move(name)), _scope(scope), _users(users) {}

    RealtimeConnectionState State = RealtimeConnectionState::Open;
    std::vector<std::string> Sent, Reported;
    std::optional<Completion<bool>> Answer;  // to what is sent; none: it is there at once

    template<class Entry, class... Arguments>
    std::shared_ptr<Entry> Add(Arguments&&... arguments) {
        const auto entry = std::make_shared<Entry>(std::forward<Arguments>(arguments)...);
        OnChatEntryGenerated(_scope, entry);
        return entry;
    }
    std::shared_ptr<ChatMessage> Say(const std::string& name, const std::string& message, bool isLocal = false) {
        return Add<ChatMessage>(PlayerMetadata{isLocal, Uuid(name), name, {}}, message);
    }

    ChatChannelScope Scope() const override { return _scope; }
    std::string ChatChannelDisplayName() const override { return _name; }
    RealtimeConnectionState ConnectionState() const override { return State; }
    int GetChatUserCount() const override { return _users; }
    Task<bool> SendChatMessage(std::string message) override {
        Sent.push_back(message);
        return Answer ? Answer->Get() : Finished(true);
    }
    Task<> ReportMessage(std::shared_ptr<ChatMessage> message) override {
        Reported.push_back(message->Message);
        message->SetDisplayState(ChatMessageDisplayState::Reported);
        return Finished();
    }

private:
    const std::string _name;
    const ChatChannelScope _scope;
    const int _users;
};

// Connected to a server that never says anything.
class SilentTransport final : public RealtimeGameServerTransport {
public:
    RealtimeConnectionState ConnectionState() const override { return RealtimeConnectionState::Open; }
    void Dispose() override {}

protected:
    Task<SocketIoArguments> Emit(std::string, SocketIoPayload, bool) override {
        return Completion<SocketIoArguments>().Get();
    }
    Subscription Listen(std::string, std::function<void(const SocketIoEvent&)>) override { return {}; }
};

// As Showcase::Add, with a chat that has no channels yet.
bool AddChatExhibit(std::string name, Showcase::Exhibit show);
