/*
 * Asks a game server about itself: its details for a build, the Firebase configuration, whether
 * versions are valid, and its clock. The methods build their call with Operations and pass it to
 * Send, which fetches it by GET through the one client. The preferred environment is a header of
 * that client, so it has to be set before the calls that it should shape.
 */
#include "backend/remote/RemoteGameServerDetailsTransport.h"

#include "backend/remote/QvrHttpHeaders.h"
#include "backend/remote/RemoteRestApiResponseParser.h"

RemoteGameServerDetailsTransport::RemoteGameServerDetailsTransport(const std::string& apiUri)
    : _client(MakeOwned<RestApiClient>(apiUri, std::make_shared<RemoteRestApiResponseParser>(), true)) {
    _client->SetTimeout(20);  // whoever starts the game waits for it
}

void RemoteGameServerDetailsTransport::SetPreferredEnvironment(EnvironmentType environmentType) {
    _client->SetHeader(QvrHttpHeaders::PreferredEnvironmentHeader, std::string(EnumUtility::NameOf(environmentType)));
}

template<class TResponse>
Task<TResponse> RemoteGameServerDetailsTransport::Send(ServerCall<TResponse> call, CancelToken ct) {
    // Takes over nothing but the path. The verb, body, queue and id of the call are dropped, so an
    // operation that needs one of them must not be sent this way.
    return _client->GetAsync<TResponse>(std::move(call.path), nullptr, std::move(ct));
}

Task<GameServerDetailsForBuildResponse> RemoteGameServerDetailsTransport::GetGameServerDetailsForBuild(
    SemVer buildVersion, CancelToken ct) {
    return Send(Operations::GetGameServerDetailsForBuild(buildVersion), std::move(ct));
}

Task<FirebaseConfigResponse> RemoteGameServerDetailsTransport::GetFirebaseConfig(SemVer buildVersion, CancelToken ct) {
    Platform platform;
    // Without a build platform there is nothing to ask for: the caller gets an empty response at
    // once, and no request is made. The variable platform has no value in that case and must not
    // be read.
    if (!PlatformUtility::TryGetBuildPlatform(platform)) return Finished(FirebaseConfigResponse{});
    return Send(Operations::GetFirebaseConfig(buildVersion, platform), std::move(ct));
}

Task<ValidateResponse> RemoteGameServerDetailsTransport::ValidateBuildVersion(SemVer buildVersion, CancelToken ct) {
    return Send(Operations::ValidateBuildVersion(buildVersion), std::move(ct));
}
Task<ValidateResponse> RemoteGameServerDetailsTransport::ValidatePackVersion(SemVer buildVersion, SemVer packVersion,
                                                                             CancelToken ct) {
    return Send(Operations::ValidatePackVersion(buildVersion, packVersion), std::move(ct));
}
Task<GetServerUtcNowResponse> RemoteGameServerDetailsTransport::GetServerUtcNow(CancelToken ct) {
    return Send(Operations::GetServerUtcNow(), std::move(ct));
}
