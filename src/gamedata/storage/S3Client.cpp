/*
 * Sends files and bytes by PUT to an address the caller supplies, and downloads into memory.
 * Uploads all end in the overload that takes a path; bytes and JPEG images are first saved to a
 * temporary file, which each repeated send can read from the start. That overload repeats failed
 * sends until one succeeds, the caller cancels, the tries run out or the silence lasts too long. A
 * failed upload throws, while a failed download returns with Success still false.
 */
#include "gamedata/storage/S3Client.h"

#include <filesystem>

#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/Uuid.h"

namespace {

constexpr int MostSends = 7;
constexpr double LongestPause = 20;    // seconds without a byte; large files may take as long as they need
constexpr double LongestSilence = 25;  // seconds without any answer: whoever shares something waits for it

// The match is case-sensitive. Anything unlisted, such as a temporary file saved without an
// ending, goes out as plain bytes.
std::string ContentTypeOf(std::string_view file) {
    for (const auto& [ending, type] : {std::pair{".json", "application/json"},
                                       {".png", "image/png"},
                                       {".jpg", "image/jpeg"},
                                       {".jpeg", "image/jpeg"}})
        if (file.ends_with(ending)) return type;
    return "application/octet-stream";
}

// An HttpError of any kind but Failed counts as no answer. Success, which arrives as a null
// pointer, and other exceptions do not: a refusal by status, which Send throws as a runtime_error,
// still shows that the server is there.
bool IsSilence(const std::exception_ptr& failure) {
    if (!failure) return false;
    try {
        std::rethrow_exception(failure);
    } catch (const HttpError& error) {
        return error.kind != HttpError::Kind::Failed;
    } catch (...) {
        return false;
    }
}

struct TemporaryFile {
    std::string path;
    ~TemporaryFile() {
        std::error_code ignored;
        // The error_code overload keeps the destructor from throwing, also when the file was never
        // written.
        std::filesystem::remove(path, ignored);
    }
};

}  // namespace

Task<> S3Client::Send(std::string uri, std::string localFilePath, CancelToken ct) {
    const auto response =
        co_await _httpClient.Send({.method = "PUT",
                                   .url = std::move(uri),
                                   .body = HttpBody::File(localFilePath, ContentTypeOf(localFilePath)),
                                   .longestPause = LongestPause},
                                  std::move(ct));
    if (!response.IsSuccess()) throw std::runtime_error("There was a problem upload a file.");
}

Task<S3UploadResponse> S3Client::Upload(std::string presignedS3Uri, std::string localFilePath, CancelToken ct) {
    if (OnRequestStarted) OnRequestStarted();
    const auto end = CancelOnDisposeCts::Create(ct, DestroyToken());
    double heard = Time::RealNow();
    for (int sends = 1;; ++sends) {
        const auto send = Send(presignedS3Uri, localFilePath, end.Token());
        co_await send.Ended();
        if (!IsSilence(send.Failure())) heard = Time::RealNow();
        // With a server that stays silent, a first send given up after 20 seconds is repeated, as
        // 20 is not above 25; a second one, ending at about 41, is the last.
        const bool isLast = sends == MostSends || Time::RealNow() - heard > LongestSilence;
        if (!send.HasFailed() || end.IsCancelRequested() || isLast) {
            // Awaiting the ended task throws its failure, so the lines below are reached only
            // after a send that succeeded.
            co_await send;
            S3UploadResponse response;
            response.Success = true;
            co_return response;
        }
        send.MarkObserved();
        co_await Delay(1, Clock::Scaled, end.Token());
    }
}

Task<S3UploadResponse> S3Client::UploadTemporary(std::string uri, std::string bytes, std::string ending,
                                                 CancelToken ct) {
    const auto folder = Folders::TemporaryCache() + "/S3Uploads";
    const TemporaryFile file{folder + "/" + Uuid::Random().Id() + ending};
    co_await OnWorker([folder, path = file.path, bytes = std::move(bytes)] {
        std::filesystem::create_directories(folder);
        Files::Save(path, bytes);
    });
    ThrowIfCancelled(ct);
    // Awaiting here, rather than handing the task on, keeps the file on disk until the last send
    // is over.
    co_return co_await Upload(std::move(uri), file.path, std::move(ct));
}

Task<S3UploadResponse> S3Client::Upload(std::string presignedS3Uri, std::vector<std::uint8_t> data, CancelToken ct) {
    if (OnRequestStarted) OnRequestStarted();
    return UploadTemporary(std::move(presignedS3Uri), std::string(data.begin(), data.end()), "", std::move(ct));
}

Task<S3UploadResponse> S3Client::UploadJpg(std::string presignedUri, const Texture& image, int quality,
                                           CancelToken ct) {
    return UploadTemporary(std::move(presignedUri), image.ToJpeg(quality), ".jpg", std::move(ct));
}

Task<S3DownloadResponse> S3Client::Download(std::string uri, CancelToken ct) {
    S3DownloadResponse result;
    try {
        const auto response = co_await _httpClient.Send(
            {.url = std::move(uri), .longestPause = LongestPause, .largestAnswer = LargestDownload}, ct);
        if (response.IsSuccess()) {
            result.Success = true;
            result.Data.assign(response.body.begin(), response.body.end());
        }
    } catch (const std::exception&) {  // told by the result
    }
    co_return result;
}
