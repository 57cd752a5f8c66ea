// Stands in for the way to a game server: for pictures, which get a sample player with some mail, and for tests, which
// answer the calls themselves.
#pragma once
#include "backend/GameServerClient.h"

// Whatever does not go through SendCall is answered on the spot: setters ignore their values,
// state queries report that nothing is going on, and file calls return default-built responses.
// SendCall is the one place to give real answers, and a derived class can override it.
class SampleServer : public GameServerTransport {
public:
    void SetPreferredEnvironment(EnvironmentType) override {}
    void SetActiveSessionId(const std::string&) override {}
    void ClearActiveSessionId() override {}
    void SetVersionHeaders(const SemVer&, const SemVer&) override {}
    void SetPlayerAuthorization(const std::string&) override {}
    void ClearPlayerAuthorization() override {}
    bool AnyRequestsInFlight() const override { return false; }
    // The handler is dropped and the subscription is empty, so whoever registers here is not
    // called back.
    Subscription SetAutoApplyDtoHandler(std::function<void(const IAutoApplyDto&)>) override { return {}; }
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
    // Returned by reference, so the string has to be a member that outlives the call.
    const std::string& AuthToken() const override { return _none; }
    const std::string& SessionId() const override { return _none; }

protected:
    // The task carries no value: an answer can only reach the caller through response, which must
    // stay alive until the task is done.
    Task<> SendCall(ServerCall<RestApiResponse> call, const TypeTable& type, RestApiResponse& response,
                    CancelToken ct) override;

private:
    std::string _none;
};
