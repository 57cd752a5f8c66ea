// The way to the game server. Every call of Operations.h goes through Send:
//
//   const auto update = co_await transport.Send(Operations::CollectMission(mission), ct);
//
// A refusal of the server fails the call with QvrRestApiException, any other failed answer with RestApiException, a
// connection that breaks with HttpError. The player's progress is up to date before the caller goes on.
#pragma once
#include "backend/wire/Operations.h"
#include "engine/core/Event.h"
#include "gamedata/storage/S3Client.h"

class GameServerTransport : public Object {
public:
    // What later calls tell the server.
    virtual void SetPreferredEnvironment(EnvironmentType environmentType) = 0;
    virtual void SetActiveSessionId(const std::string& sessionId) = 0;
    virtual void ClearActiveSessionId() = 0;
    virtual void SetVersionHeaders(const SemVer& buildVersion, const SemVer& packVersion) = 0;
    virtual void SetPlayerAuthorization(const std::string& token) = 0;
    virtual void ClearPlayerAuthorization() = 0;

    virtual bool AnyRequestsInFlight() const = 0;

    // Hears of every answer that changes something, before the caller does, until the subscription ends.
    [[nodiscard]] virtual Subscription SetAutoApplyDtoHandler(std::function<void(const IAutoApplyDto&)> handler) = 0;

    // By what the server last said, and its clock.
    virtual bool IsMaintenanceScheduled() const = 0;
    virtual bool IsMaintenanceActive() const = 0;
    virtual Task<> SyncMaintenanceState(CancelToken ct) = 0;  // and compares the clocks
    virtual Task<GameServerDetailsResponse> GetGameServerDetails(CancelToken ct) = 0;

    template<class TResponse>
    Task<TResponse> Send(ServerCall<TResponse> call, CancelToken ct = {}) {
        TResponse response;
        co_await SendCall({call.verb, std::move(call.path), std::move(call.body), call.queue, call.keep, call.operation,
                           std::move(call.id)},
                          TableOf<TResponse>(), response, std::move(ct));
        co_return response;
    }

    // The object store, by addresses that the server gave. Uploads succeed or fail the task.
    virtual Task<S3UploadResponse> UploadReplayFileData(std::string uri, std::vector<std::uint8_t> replayData,
                                                        CancelToken ct) = 0;
    virtual Task<S3DownloadResponse> DownloadReplayFileData(std::string downloadUri, CancelToken ct) = 0;
    virtual Task<S3UploadResponse> UploadShareImage(std::string uri, Ref<Texture> image, CancelToken ct) = 0;

    // With whom a realtime connection introduces itself.
    virtual const std::string& AuthToken() const = 0;
    virtual const std::string& SessionId() const = 0;

protected:
    // The type describes the response, which stays until the task ends.
    virtual Task<> SendCall(ServerCall<RestApiResponse> call, const TypeTable& type, RestApiResponse& response,
                            CancelToken ct) = 0;
};
