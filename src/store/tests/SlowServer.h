// A game server that answers when the test says so.
#pragma once
#include <deque>

#include "backend/remote/RemoteRestApiResponseParser.h"
#include "shell/exhibits/SampleServer.h"

// Records each call and holds its reply back until the test gives one. SendCall puts a completion
// into _waiting and suspends on it; Answer and Refuse complete the oldest one first, while a body
// left by AnswerNext is used up by the next call, which then never joins the queue. Replies of
// either status pass through the real parser, which hands auto-applied data to the subscribed
// handlers.
class SlowServer final : public SampleServer {
public:
    std::vector<std::string> Calls;  // "POST /game-logic/..."

    // To the oldest call that waits.
    void Answer(std::string json = "{}") { Reply({HttpStatusCode(200), {}, std::move(json)}); }
    void Refuse(std::string json) { Reply({HttpStatusCode(400), {{"QVR-Error", "1"}}, std::move(json)}); }
    // To the next call, at once.
    void AnswerNext(std::string json) { _next = std::move(json); }

    bool AnyRequestsInFlight() const override { return !_waiting.empty(); }
    Subscription SetAutoApplyDtoHandler(std::function<void(const IAutoApplyDto&)> handler) override {
        return _autoApply.Subscribe(std::move(handler));
    }

protected:
    Task<> SendCall(ServerCall<RestApiResponse> call, const TypeTable& type, RestApiResponse& response,
                    CancelToken ct) override {
        Calls.push_back(std::string(MethodOf(call.verb)) + " " + call.path);
        // Copies of a completion share one state, so completing the copy in _waiting resumes the
        // await below.
        const Completion<HttpResponse> answer;
        if (_next)
            answer.TrySet(HttpResponse{HttpStatusCode(200), {}, *std::exchange(_next, {})});
        else
            _waiting.push_back(answer);
        co_await _parser.Parse(co_await Attach(answer.Get(), ct), type, response);
    }

private:
    void Reply(HttpResponse response) {
        // Needs a waiting call, as front() of an empty deque is undefined. The entry is popped
        // before TrySet, which can run the caller on at once and so let it queue another call.
        const auto waiting = _waiting.front();
        _waiting.pop_front();
        waiting.TrySet(std::move(response));
    }
    Event<const IAutoApplyDto&> _autoApply;
    RemoteRestApiResponseParser _parser{[this](const IAutoApplyDto& dto) { _autoApply(dto); }};
    std::deque<Completion<HttpResponse>> _waiting;
    std::optional<std::string> _next;
};
