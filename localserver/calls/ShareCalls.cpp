#include "engine/data/Hash.h"
#include "engine/net/PercentEncoding.h"
#include "gamedata/storage/S3Client.h"
#include "localserver/calls/BuildsForOthers.h"
#include "localserver/calls/Calls.h"
#include "model/NameRules.h"

using namespace std::chrono_literals;

// How links into the game begin.
static constexpr std::string_view Game = "play-qvr://duskline";

template<class TResponse>
static TResponse BeginUpload(Caller& caller) {
    TResponse response;
    response.ImageUploadId = Uuid::Random();
    response.ImageUploadUri =
        caller.BaseUri() + caller.service.files.UploadPath(caller.Id(), response.ImageUploadId,
                                                           S3Client::LargestDownload, caller.now + 15min);
    return response;
}

// The share's id. It follows from that of its picture, which only the sharer knows: whoever completes a share a second
// time gets the same one.
static std::string Complete(Caller& caller, ShareKind kind, const std::string& upload, const CarBuild& build) {
    auto& [service, http, now] = static_cast<Visitor&>(caller);
    const auto id = HashOf(upload).substr(0, 24);
    if (service.shares.Has(id)) return id;
    constexpr std::string_view startOfJpeg = "\xFF\xD8\xFF";
    if (!service.files.ReadUpload(upload).starts_with(startOfJpeg)) throw BadCall("There is no such picture.");
    if (!service.files.TakeRoom(http.machine, JsonSerialisation::Serialise(build).size(), now))
        throw BadCall("Too much was shared.", HttpStatusCode::TooManyRequests);
    service.shares.Add(kind, id, {caller.Id(), build, 0, now});
    service.files.Keep(upload, id);
    return id;
}

static Share Look(Caller& caller, ShareKind kind, const std::string& id, AccountDto& sharedBy) {
    const auto share = caller.service.shares.Look(kind, id);
    if (!share) throw Refused({Refusal::ShareUnknown});
    if (const auto sharer = caller.service.accounts.Find(share->account)) sharedBy = sharer->account;
    return *share;
}

void AddShareCalls(CallTable& table) {
    table.Add(Operations::BeginBuildShare, BeginUpload<BeginBuildShareResponse>);
    table.Add(Operations::CompleteBuildShare, [](Caller& caller, const Requests::BuildShare& request) {
        if (!request.CarBuild.CarDefinition) throw BadCall("That is no car.");
        CompleteBuildShareResponse response;
        response.BuildShareUri = fmt::format(
            "{}/b/{}", Game,
            Complete(caller, ShareKind::Build, request.ImageUploadId, BuildsForOthers::Of(request.CarBuild)));
        return response;
    });
    table.Add(Operations::GetBuildShare, [](Caller& caller, const std::string& id) {
        GetBuildShareResponse response;
        auto& shown = response.BuildShare;
        const auto share = Look(caller, ShareKind::Build, id, shown.SharedBy);
        if (!share.build.CarDefinition) throw Refused({Refusal::NoLongerThere});  // the content has lost the car
        shown.CarBuild = share.build;
        shown.ViewCount = share.views;
        shown.CreatedAt = share.createdAt;
        return response;
    });

    table.Add(Operations::BeginPhotoShare, BeginUpload<BeginPhotoShareResponse>);
    table.Add(Operations::CompletePhotoShare, [](Caller& caller, const Requests::PhotoShare& request) {
        CompletePhotoShareResponse response;
        response.PhotoShareUri =
            fmt::format("{}/p/{}", Game, Complete(caller, ShareKind::Photo, request.ImageUploadId, {}));
        return response;
    });
    table.Add(Operations::GetPhotoShare, [](Caller& caller, const std::string& id) {
        GetPhotoShareResponse response;
        auto& shown = response.PhotoShare;
        const auto share = Look(caller, ShareKind::Photo, id, shown.SharedBy);
        shown.PhotoUrl = caller.BaseUri() + caller.service.files.DownloadPath(id, caller.now + 60min);
        shown.ViewCount = share.views;
        shown.CreatedAt = share.createdAt;
        return response;
    });

    table.Add(Operations::GetLobbyCodeShareUri, [](Caller& caller, const std::string& code) {
        if (!GameDatabase::First<LobbyCodeValidationRules>().IsValid(code)) throw BadCall("That is no lobby code.");
        LobbyCodeShareResponse response;
        response.LobbyCodeShareUri = fmt::format("{}/{}/lobby-code/{}", Game, caller.service.name, PercentEncode(code));
        return response;
    });
}
