/*
 * Turns builds, photos and lobby codes into share links, and share ids back into what was shared.
 * Sharing a picture takes three steps in order: begin, which gives an upload address and an image
 * id, then the upload, then the completion that names this id and returns the link. The remaining
 * methods are single requests.
 */
#include "backend/GameServerClient.h"

// Nothing is shared whose picture did not arrive: the upload fails then.
Task<std::string> GameServerClient::GetBuildShareUri(CarBuild carBuild, Ref<Texture> picture, CancelToken ct) {
    const auto begun = co_await Send(Operations::BeginBuildShare(), ct);
    co_await _gameServerTransport->UploadShareImage(begun.ImageUploadUri, picture, ct);
    const auto call = Operations::CompleteBuildShare({begun.ImageUploadId, std::move(carBuild)});
    co_return (co_await Send(call, ct)).BuildShareUri;
}
Task<std::string> GameServerClient::GetPhotoShareUri(Ref<Texture> picture, CancelToken ct) {
    const auto begun = co_await Send(Operations::BeginPhotoShare(), ct);
    // A failed upload throws here, so the completion below is not sent and no link is returned.
    co_await _gameServerTransport->UploadShareImage(begun.ImageUploadUri, picture, ct);
    co_return (co_await Send(Operations::CompletePhotoShare({begun.ImageUploadId}), ct)).PhotoShareUri;
}

Task<std::string> GameServerClient::GetLobbyCodeShareUri(std::string lobbyCode, CancelToken ct) {
    co_return (co_await Send(Operations::GetLobbyCodeShareUri(lobbyCode), ct)).LobbyCodeShareUri;
}
Task<BuildShareDto> GameServerClient::GetBuildShare(std::string shareId, CancelToken ct) {
    co_return (co_await Send(Operations::GetBuildShare(shareId), ct)).BuildShare;
}
Task<PhotoShareDto> GameServerClient::GetPhotoShare(std::string shareId, CancelToken ct) {
    co_return (co_await Send(Operations::GetPhotoShare(shareId), ct)).PhotoShare;
}
