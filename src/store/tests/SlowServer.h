// A game server that answers when the test says so.
#pragma once
#include <deque>

#include "backend/GameServerTransport.h"
#include "backend/remote/RemoteRestApiResponseParser.h"

class SlowServer final : public GameServerTransport {
public:
    std::vector<std::string> Calls;  // "POST /game-logic/..."

    // To the oldest call that waits.
    void Answer(std::string json = "{}") { Reply({HttpStatusCode(200), {}, std::move(json)}); }
    void Refuse(std::string json) { Reply({HttpStatusCode(400), {{"QVR-Error", "1"}}, std::move(json)}); }
    // To the next call, at once.
    void AnswerNext(std::string json) { _next = std::move(json); }

    void SetPreferredEnvironment(EnvironmentType) override {}
    void SetActiveSessionId(const std::string&) override {}
    void ClearActiveSessionId() override {}
    void SetVersionHeaders(const SemVer&, const SemVer&) override {}
    void SetPlayerAuthorization(const std::string&) override {}
    void ClearPlayerAuthorization() override {}
    bool AnyRequestsInFlight() const override { return !_waiting.empty(); }
    Subscription SetAutoApplyDtoHandler(std::function<void(const IAutoApplyDto&)> handler) override {
        return _autoApply.Subscribe(std::move(handler));
    }
    bool IsMaintenanceScheduled() const override { return false; }
    bool IsMaintenanceActive() const override { return false; }
    Task<> SyncMaintenanceState(CancelToken) override { return Finished(); }
    Task<GameServerDetailsResponse> GetGameServerDetails(CancelToken) override {
        co_return GameServerDetailsResponse();
    }
    Task<S3UploadResponse> UploadReplayFileData(std::string, std::vector<std::uint8_t>, CancelToken) override {
        co_return S3UploadResponse();
    }
    Task<S3DownloadResponse> DownloadReplayFileData(std::string, CancelToken) override {
        co_return S3DownloadResponse();
    }
    Task<S3UploadResponse> UploadShareImage(std::string, Ref<Texture>, CancelToken) override {
        co_return S3UploadResponse();
    }
    const std::string& AuthToken() const override { return _none; }
    const std::string& SessionId() const override { return _none; }

protected:
    Task<> SendCall(ServerCall<RestApiResponse> call, const TypeTable& type, RestApiResponse& response,
                    CancelToken ct) override {
        Calls.push_back(std::string(MethodOf(call.verb)) + " " + call.path);
        const Completion<HttpResponse> answer;
        if (_next)
            answer.TrySet(HttpResponse{HttpStatusCode(200), {}, *std::exchange(_next, {})});
        else
            _waiting.push_back(answer);
        co_await _parser.Parse(co_await Attach(answer.Get(), ct), type, response);
    }

private:
    void Reply(HttpResponse response) {
        const auto waiting = _waiting.front();
        _waiting.pop_front();
        waiting.TrySet(std::move(response));
    }
    Event<const IAutoApplyDto&> _autoApply;
    RemoteRestApiResponseParser _parser{[this](const IAutoApplyDto& dto) { _autoApply(dto); }};
    std::deque<Completion<HttpResponse>> _waiting;
    std::optional<std::string> _next;
    std::string _none;
};
