// Talks to the game server over HTTP and JSON. Two clients carry the calls: one sends them in their order, the other
// those that may overtake.
#pragma once
#include "backend/GameServerTransport.h"
#include "backend/remote/RemoteRestApiResponseParser.h"
#include "gamedata/rest/RestApiClient.h"

// Besides sending, it keeps what was learnt from answers and what was set for later calls. Setters
// act on both REST clients, so their order among themselves does not matter, but they must come
// before the calls that need them.
class RemoteGameServerTransport final : public GameServerTransport {
public:
    // A call that hangs holds up all behind it: it fails after so many seconds.
    explicit RemoteGameServerTransport(const std::string& uri, double longestCall = 20);

    void SetPreferredEnvironment(EnvironmentType environmentType) override;
    void SetActiveSessionId(const std::string& sessionId) override;
    void ClearActiveSessionId() override;
    void SetVersionHeaders(const SemVer& buildVersion, const SemVer& packVersion) override;
    void SetPlayerAuthorization(const std::string& token) override;
    void ClearPlayerAuthorization() override;
    bool AnyRequestsInFlight() const override;

    // The handler runs while an answer is being parsed, before the caller of that request gets its
    // result. A std::exception from it is logged and goes no further.
    Subscription SetAutoApplyDtoHandler(std::function<void(const IAutoApplyDto&)> handler) override;

    bool IsMaintenanceScheduled() const override;
    bool IsMaintenanceActive() const override;
    // Also syncs the game's clock. A failed clock request is passed over, while a failed
    // maintenance request reaches the caller.
    Task<> SyncMaintenanceState(CancelToken ct) override;
    // May answer from the headers of the last answer, without a request.
    Task<GameServerDetailsResponse> GetGameServerDetails(CancelToken ct) override;

    Task<S3UploadResponse> UploadReplayFileData(std::string uri, std::vector<std::uint8_t> replayData,
                                                CancelToken ct) override;
    Task<S3DownloadResponse> DownloadReplayFileData(std::string downloadUri, CancelToken ct) override;
    Task<S3UploadResponse> UploadShareImage(std::string uri, Ref<Texture> image, CancelToken ct) override;

    // Refers to the member itself, which is empty after ClearPlayerAuthorization; copy it to keep
    // a token across a change.
    const std::string& AuthToken() const override { return _authToken; }
    const std::string& SessionId() const override { return _sessionId; }

protected:
    Task<> SendCall(ServerCall<RestApiResponse> call, const TypeTable& type, RestApiResponse& response,
                    CancelToken ct) override;

private:
    void ForEachClient(auto change);

    // Stands before the parser and the clients: members are destroyed from the last to the first,
    // so the event outlives the clients that can raise it.
    Event<const IAutoApplyDto&> _autoApplyDtoHandler;
    std::shared_ptr<RemoteRestApiResponseParser> _remoteRestApiResponseParser;
    // The first takes the calls of Queue::Serial, the second all others.
    Owned<RestApiClient> _restApiClient, _concurrentRestApiClient;
    Owned<S3Client> _s3Client = MakeOwned<S3Client>();
    std::string _authToken, _sessionId;
};
