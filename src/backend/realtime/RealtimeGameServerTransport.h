// The one road to the game server's realtime side, for the whole of a session: events of RealtimeEvents.h go both ways,
// for as long as the connection is open. It comes back by itself when it breaks.
//
//   const auto count = co_await transport->Send(RealtimeEvents::JoinChannel, {"global-Korean"});
//   _messages = transport->Subscribe(RealtimeEvents::UserMessage, channel, [this](const UserMessageDto& message)
//   {...});
//
// Everything is called, and calls back, on the main thread. Several may subscribe to one event: each hears of it, in
// the order in which they came.
#pragma once
#include "backend/realtime/RealtimeConnectionState.h"
#include "backend/realtime/SocketIoSerialiser.h"
#include "backend/wire/RealtimeEvents.h"
#include "engine/core/Event.h"

class RealtimeGameServerTransport : public Object {
public:
    Event<> OnConnected, OnDisconnected;  // each time
    Event<> OnRefused;                    // the server no longer knows who this is; it goes on trying

    virtual RealtimeConnectionState ConnectionState() const = 0;
    virtual void Dispose() = 0;                                                              // for good
    virtual void IntroduceAs(const std::string& authToken, const std::string& sessionId) {}  // from the next time on

    // Ends with the server's answer. Fails where the connection breaks before it comes.
    template<class TRequest, class TAnswer>
    Task<TAnswer> Send(RealtimeCall<TRequest, TAnswer> call, std::type_identity_t<TRequest> request) {
        const auto answer = co_await Emit(std::string(call.path), Written(request), true);
        if constexpr (!std::is_void_v<TAnswer>) co_return SocketIoSerialiser::Deserialize<TAnswer>(answer);
    }
    // These end when the event is on its way.
    template<class TRequest, class TAnswer>
    Task<> SendNoAck(RealtimeCall<TRequest, TAnswer> call, std::type_identity_t<TRequest> request) {
        co_await Emit(std::string(call.path), Written(request), false);
    }
    template<class TRequest, class TAnswer>
    Task<> SendBytes(RealtimeCall<TRequest, TAnswer> call, SocketIoBytes data, std::type_identity_t<TRequest> request) {
        if constexpr (std::is_same_v<TRequest, RealtimeNothing>)
            co_await Emit(std::string(call.path), SocketIoSerialiser::Serialize(data), false);
        else
            co_await Emit(std::string(call.path), SocketIoSerialiser::Serialize(data, request), false);
    }

    // The handler takes the payload, or the event's bytes and the payload, or nothing. It may be a task, for whose end
    // nobody waits. What it returns goes back to the server as the answer.
    template<class TPayload, class THandler>
    [[nodiscard]] Subscription Subscribe(const RealtimeNotice<TPayload>& notice, std::string_view place,
                                         THandler handler) {
        return Listen(notice.PathOf(place), [handler = std::move(handler)](const SocketIoEvent& event) {
            if constexpr (std::is_invocable_v<const THandler&, SocketIoBytes, TPayload>)
                Answer(event, handler, event.attachments.at(0), SocketIoSerialiser::Deserialize<TPayload>(event, 1));
            else if constexpr (std::is_invocable_v<const THandler&, TPayload>)
                Answer(event, handler, SocketIoSerialiser::Deserialize<TPayload>(event));
            else
                Answer(event, handler);
        });
    }
    template<class TPayload, class THandler>
    [[nodiscard]] Subscription Subscribe(const RealtimeNotice<TPayload>& notice, THandler handler) {
        return Subscribe(notice, {}, std::move(handler));
    }

protected:
    // Without an acknowledgement it ends with no arguments.
    virtual Task<SocketIoArguments> Emit(std::string path, SocketIoPayload payload, bool isAcknowledged) = 0;
    // A handler that fails is logged and disturbs nobody.
    virtual Subscription Listen(std::string path, std::function<void(const SocketIoEvent&)> handler) = 0;

private:
    template<class TRequest>
    static SocketIoPayload Written(const TRequest& request) {
        if constexpr (std::is_same_v<TRequest, RealtimeNothing>)
            return {"[[]]", {}};
        else
            return SocketIoSerialiser::Serialize(request);
    }

    template<class T>
    struct Awaited {
        using Type = void;
    };
    template<class T>
    struct Awaited<Task<T>> {
        using Type = T;
    };
    template<class... Arguments>
    static void Answer(const SocketIoEvent& event, const auto& handler, const Arguments&... arguments) {
        using Result = std::invoke_result_t<decltype(handler), const Arguments&...>;
        if constexpr (std::is_void_v<Result>)
            handler(arguments...);
        else if constexpr (std::is_same_v<Result, Task<>>)
            handler(arguments...).Forget();
        else if constexpr (requires { typename Result::promise_type; })
            AnswerLater(handler(arguments...), event.acknowledge).Forget();
        else if (const auto answer = SocketIoSerialiser::Serialize(handler(arguments...)); event.acknowledge)
            event.acknowledge(answer);
    }
    template<class T>
    static Task<> AnswerLater(Task<T> answer, std::function<void(SocketIoPayload)> acknowledge) {
        const auto value = co_await answer;
        if (acknowledge) acknowledge(SocketIoSerialiser::Serialize(value));
    }
};
using RealtimeTransportRef = std::shared_ptr<RealtimeGameServerTransport>;

// For players who want to be by themselves, and servers that have no realtime side.
class DisabledGameServerTransport final : public RealtimeGameServerTransport {
public:
    RealtimeConnectionState ConnectionState() const override { return RealtimeConnectionState::Disabled; }
    void Dispose() override {}

protected:
    Task<SocketIoArguments> Emit(std::string path, SocketIoPayload payload, bool isAcknowledged) override;
    Subscription Listen(std::string path, std::function<void(const SocketIoEvent&)> handler) override { return {}; }
};

class RealtimeConnectionStateUtility {
public:
    template<std::same_as<RealtimeConnectionState>... More>
    static constexpr RealtimeConnectionState GetLowestState(RealtimeConnectionState first, More... more) {
        return std::min({first, more...});
    }

    // Waits while the state, the caller's own, is Connecting. A message that cannot be sent then is dropped with a line
    // in the log, and false: only the sending itself can fail.
    template<class TRequest, class TAnswer>
    static Task<bool> TrySendSafeAndSlow(RealtimeTransportRef transport,
                                         std::function<RealtimeConnectionState()> stateFetcher,
                                         RealtimeCall<TRequest, TAnswer> call, std::type_identity_t<TRequest> request) {
        if (!co_await IsOpenInTheEnd(std::move(stateFetcher))) co_return false;
        co_await transport->Send(RealtimeCall<TRequest>{call.path}, std::move(request));
        co_return true;
    }

private:
    static Task<bool> IsOpenInTheEnd(std::function<RealtimeConnectionState()> stateFetcher);
};
