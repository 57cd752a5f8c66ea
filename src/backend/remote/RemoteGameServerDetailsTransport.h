/*
 * Declares the transport for questions about the server itself, which uses a single REST client
 * and hands no answers on to be applied.
 */
#pragma once
#include "backend/GameServerDetailsTransport.h"
#include "gamedata/rest/RestApiClient.h"

class RemoteGameServerDetailsTransport final : public GameServerDetailsTransport {
public:
    explicit RemoteGameServerDetailsTransport(const std::string& apiUri);

    void SetPreferredEnvironment(EnvironmentType environmentType) override;
    Task<GameServerDetailsForBuildResponse> GetGameServerDetailsForBuild(SemVer buildVersion, CancelToken ct) override;
    Task<FirebaseConfigResponse> GetFirebaseConfig(SemVer buildVersion, CancelToken ct) override;
    Task<ValidateResponse> ValidateBuildVersion(SemVer buildVersion, CancelToken ct) override;
    Task<ValidateResponse> ValidatePackVersion(SemVer buildVersion, SemVer packVersion, CancelToken ct) override;
    Task<GetServerUtcNowResponse> GetServerUtcNow(CancelToken ct) override;

private:
    /* Its body stands in the source file, so it can be used just there. */
    template<class TResponse>
    Task<TResponse> Send(ServerCall<TResponse> call, CancelToken ct);
    /* Holds the preferred environment as a header, shared by all calls of this transport. */
    Owned<RestApiClient> _client;
};
