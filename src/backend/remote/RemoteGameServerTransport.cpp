/*
 * Carries the game's calls to the server over two REST clients, and replays and images over an S3
 * client. SendCall chooses the REST client by the queue of the call, so session, versions, token
 * and environment are set on both. The clients share one parser, which raises the auto-apply event
 * and remembers the maintenance state and server details that the queries here read.
 */
#include "backend/remote/RemoteGameServerTransport.h"

#include "backend/remote/QvrHttpHeaders.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/D.h"
#include "foundation/QvrTime.h"

using Headers = QvrHttpHeaders;

// Members are built in the order of the header, so the parser exists before the clients that share
// it. Its callback holds this, and must not run once the transport is gone.
RemoteGameServerTransport::RemoteGameServerTransport(const std::string& uri, double longestCall)
    : _remoteRestApiResponseParser(std::make_shared<RemoteRestApiResponseParser>(
          [this](const IAutoApplyDto& dto) { _autoApplyDtoHandler(dto); })),
      _restApiClient(MakeOwned<RestApiClient>(uri, _remoteRestApiResponseParser, false)),
      _concurrentRestApiClient(MakeOwned<RestApiClient>(uri, _remoteRestApiResponseParser, true)) {
    ForEachClient([=](RestApiClient& client) {
        client.SetTimeout(longestCall);
        client.RepeatBrokenCalls();
    });
}

// The queue of a call alone decides who sends it, so a setting made on one client would be missing
// from part of the calls. The auto parameter makes this a template, usable just in this source
// file.
void RemoteGameServerTransport::ForEachClient(auto change) {
    change(*_restApiClient);
    change(*_concurrentRestApiClient);
}

void RemoteGameServerTransport::SetPreferredEnvironment(EnvironmentType environmentType) {
    ForEachClient([&](RestApiClient& client) {
        client.SetHeader(Headers::PreferredEnvironmentHeader, std::string(EnumUtility::NameOf(environmentType)));
    });
}

void RemoteGameServerTransport::SetActiveSessionId(const std::string& sessionId) {
    // Kept beside the header for SessionId(). Both change together, here and in
    // ClearActiveSessionId.
    _sessionId = sessionId;
    ForEachClient([&](RestApiClient& client) { client.SetHeader(Headers::ActiveSessionIdHeader, sessionId); });
}
void RemoteGameServerTransport::ClearActiveSessionId() {
    _sessionId.clear();
    ForEachClient([](RestApiClient& client) { client.ClearHeader(Headers::ActiveSessionIdHeader); });
}

void RemoteGameServerTransport::SetVersionHeaders(const SemVer& buildVersion, const SemVer& packVersion) {
    ForEachClient([&](RestApiClient& client) {
        client.SetHeader(Headers::BuildVersionHeader, buildVersion.ToString());
        client.SetHeader(Headers::PackVersionHeader, packVersion.ToString());
    });
}

void RemoteGameServerTransport::SetPlayerAuthorization(const std::string& token) {
    _authToken = token;
    ForEachClient([&](RestApiClient& client) { client.SetAuthorization("Bearer", token); });
}
void RemoteGameServerTransport::ClearPlayerAuthorization() {
    _authToken.clear();
    ForEachClient([](RestApiClient& client) { client.ClearAuthorization(); });
}

// Counts the two REST clients; uploads and downloads over S3 do not show here.
bool RemoteGameServerTransport::AnyRequestsInFlight() const {
    return _restApiClient->HasRequestsInFlight() || _concurrentRestApiClient->HasRequestsInFlight();
}

Subscription RemoteGameServerTransport::SetAutoApplyDtoHandler(std::function<void(const IAutoApplyDto&)> handler) {
    return _autoApplyDtoHandler.Subscribe([handler = std::move(handler)](const IAutoApplyDto& dto) {
        // The parser raises the event before the call returns to its caller. An exception let
        // through here would make a call fail whose answer had been read.
        try {
            handler(dto);
        } catch (const std::exception&) {  // the server has done what it was asked for, whoever stumbles over the news
            D::Exception();
        }
    });
}

bool RemoteGameServerTransport::IsMaintenanceScheduled() const {
    return _remoteRestApiResponseParser->HeaderEncodedMaintenanceState.IsMaintenanceScheduled();
}
bool RemoteGameServerTransport::IsMaintenanceActive() const {
    return _remoteRestApiResponseParser->HeaderEncodedMaintenanceState.IsMaintenanceActive();
}

// The answer's headers say it. It is told as a time of the server, whose clock goes with it: the device's drifts, and
// may be set while the game runs.
Task<> RemoteGameServerTransport::SyncMaintenanceState(CancelToken ct) {
    const auto asked = DeviceUtcNow();
    const auto clock = Send(Operations::GetServerUtcNow(), ct);
    // A failed clock request does not end the method. The result is read after HasFailed has ruled
    // that out, and the maintenance request follows in either case.
    co_await clock.Ended();
    // Half of the round trip is taken as the way back. Asked at 10:00:00.0 and answered at
    // 10:00:00.4, the way is 0.2 s; a server time of 12:00:00.0 is then set as 12:00:00.2.
    const auto way = (DeviceUtcNow() - asked) / 2;
    // A negative way means that the device's clock was set back in between. A round trip of two
    // seconds or more is also refused, and the clock is then not synced.
    const bool isPrompt = way >= TimeSpan::zero() && way < std::chrono::seconds(1);  // else it says little
    if (!clock.HasFailed() && isPrompt && clock.Result().UtcNow != NoDate)
        QvrTime::SyncUtcNowWithTimeServer(clock.Result().UtcNow + way);
    clock.MarkObserved();
    // The result is not needed: the parser takes the state from the headers. The token may be
    // moved here, as the clock request got a copy.
    co_await Send(Operations::SyncMaintenanceState(), std::move(ct));
}

Task<GameServerDetailsResponse> RemoteGameServerTransport::GetGameServerDetails(CancelToken ct) {
    const auto& known = _remoteRestApiResponseParser->HeaderEncodedGameServerDetails;
    // The parser renews these details with each answer that it reads. If the last one had all four
    // headers, the question is answered without a request.
    if (known.HasGameServerDetails) {
        GameServerDetailsResponse response;
        response.GameServerDetails = known.GameServerDetails;
        co_return response;
    }
    co_return co_await Send(Operations::GetGameServerDetails(), std::move(ct));
}

// Holds type and response by reference over the wait, so the caller must keep both alive until the
// task has ended.
Task<> RemoteGameServerTransport::SendCall(ServerCall<RestApiResponse> call, const TypeTable& type,
                                           RestApiResponse& response, CancelToken ct) {
    // Joins the caller's token with DestroyToken(), so either can end the call. It is a local of
    // the coroutine and so lasts until the answer is in.
    const auto end = CancelOnDisposeCts::Create(ct, DestroyToken());
    auto& client = call.queue == Queue::Serial ? *_restApiClient : *_concurrentRestApiClient;
    HttpHeaders headers;
    // A call without an id goes out without the header, not with an empty one.
    if (!call.id.empty()) headers.Add(Headers::CallIdHeader, call.id);
    co_await client.SendAsync(std::string(MethodOf(call.verb)), std::move(call.path), std::move(call.body), type,
                              response, end.Token(), std::move(headers));
}

Task<S3UploadResponse> RemoteGameServerTransport::UploadReplayFileData(std::string uri,
                                                                       std::vector<std::uint8_t> replayData,
                                                                       CancelToken ct) {
    // The S3 calls get neither the headers nor the timeout of the REST clients, and the caller's
    // token alone, without DestroyToken().
    return _s3Client->Upload(std::move(uri), std::move(replayData), std::move(ct));
}
Task<S3DownloadResponse> RemoteGameServerTransport::DownloadReplayFileData(std::string downloadUri, CancelToken ct) {
    return _s3Client->Download(std::move(downloadUri), std::move(ct));
}
Task<S3UploadResponse> RemoteGameServerTransport::UploadShareImage(std::string uri, Ref<Texture> image,
                                                                   CancelToken ct) {
    // The image is dereferenced here, so the reference must hold a texture.
    return _s3Client->UploadJpg(std::move(uri), *image, 75, std::move(ct));
}
