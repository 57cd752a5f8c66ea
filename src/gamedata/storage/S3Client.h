// Moves files to and from the object store, by addresses that the game server signs: they carry all rights, so keep
// them out of logs. Uploads are tried 7 times, a second of game time apart; a download tells of its failure.
#pragma once
#include <optional>

#include "engine/core/Object.h"
#include "engine/graphics/Texture.h"
#include "engine/net/HttpClient.h"
#include "gamedata/rest/RestApiResponse.h"

struct S3UploadResponse : RestApiResponse {
    bool Success = false;
};

struct S3DownloadResponse : RestApiResponse {
    bool Success = false;
    std::vector<std::uint8_t> Data;
};

class S3Client final : public Object {
public:
    std::function<void()> OnRequestStarted;

    S3Client() { _httpClient.Timeout = 0; }
    const ::HttpClient& HttpClient() const { return _httpClient; }

    // Ends with success or fails.
    Task<S3UploadResponse> Upload(std::string presignedS3Uri, std::string localFilePath, CancelToken ct = {});
    Task<S3UploadResponse> Upload(std::string presignedS3Uri, std::vector<std::uint8_t> data, CancelToken ct = {});
    Task<S3UploadResponse> UploadJpg(std::string presignedUri, const Texture& image, int quality = 75,
                                     CancelToken ct = {});

    // Files of other players come from here: one that is larger than that fails.
    static constexpr std::int64_t LargestDownload = 8 << 20;
    Task<S3DownloadResponse> Download(std::string uri, CancelToken ct = {});

private:
    Task<S3UploadResponse> UploadTemporary(std::string uri, std::string bytes, std::string ending, CancelToken ct);
    Task<> Send(std::string uri, std::string localFilePath, CancelToken ct);

    ::HttpClient _httpClient;
};
