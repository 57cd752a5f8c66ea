// What players send each other, and what the server sends them: mail, builds, photos, ghosts.
#include "cars/replay/CarReplaySerialiser.h"
#include "engine/services/Folders.h"
#include "localserver/races/HouseGhosts.h"
#include "localserver/tests/ServerFixture.h"
#include "localserver/tests/ServerPlayer.h"

using testing::HasSubstr, testing::StartsWith;
using namespace std::chrono_literals;

namespace {

class Exchange : public ServerFixture {
protected:
    Exchange() {
        Folders::Set(Folder() + "/game", Folder() + "/game", Folder() + "/game");
        Start();
    }
    ServerPlayer Driver(const std::string& name) {
        ServerPlayer player(Register(name));
        player.Ask(Operations::PurchaseCar(nibbet, {}));
        return player;
    }
    static bool Bring(ServerGame& game, const std::string& address, const std::string& content) {
        HttpClient http;
        try {
            return game.Wait(http.Send({.method = "PUT", .url = address, .body = HttpBody::Of(content, "")}))
                .IsSuccess();
        } catch (const HttpError&) {  // the server hangs up on who brings too much
            return false;
        }
    }
    static std::string Fetch(ServerGame& game, const std::string& address) {
        const auto file = game.Wait(game.transport->DownloadReplayFileData(address, {}));
        return {file.Data.begin(), file.Data.end()};
    }
    // Enters the first race of the very first contract, which is the same for everybody.
    std::pair<Ref<RaceDefinition>, std::string> Enter(ServerPlayer& player) const {
        if (player.Contracts().empty())
            player.Ask(Operations::StartCurrencyContract(nibbet, Find<CurrencyDefinition>("cur_cash")));
        const auto& contract = *player.Contracts()[0];
        const auto& race = *contract.Races()[0];
        player.Ask(Operations::PurchaseContractRaceEntryCode(nibbet, contract.Id, race.RaceDefinition));
        return {race.RaceDefinition, race.EntryCode()};
    }
    static CarReplay ShortDrive() {
        CarReplay drive;
        drive.FrameInputs.resize(60);
        drive.Keyframes.emplace_back();
        return drive;
    }
    const Ref<CarDefinition> nibbet = Find<CarDefinition>("nibbet");
    const std::string picture = "\xFF\xD8\xFF a photo";
};

TEST_F(Exchange, MailPaysOnce) {
    auto mio = Driver("Mio");
    const auto mails = mio.Ask(Operations::GetAllMail()).Mails;
    ASSERT_EQ(mails.size(), 1u);
    const auto id = mails[0].Id;
    EXPECT_EQ(mails[0].Content.Subject, "Look after her");
    EXPECT_EQ(mio.Ask(Operations::MarkAsRead(id)).Stats.UnreadCount, 0);
    EXPECT_NE(mio.FailureOf(Operations::DeleteMail(id)), "");
    const int passes = mio.Has("cur_pass");
    mio.Ask(Operations::CollectMailRewards(id));
    EXPECT_EQ(mio.Ask(Operations::CollectMailRewards(id)).Stats.RewardsAwaitingCollectionCount, 0);
    EXPECT_EQ(mio.Has("cur_pass"), passes + 5);

    auto tess = Driver("Tess");
    EXPECT_NE(tess.FailureOf(Operations::CollectMailRewards(id)), "");
    EXPECT_NE(tess.FailureOf(Operations::DeleteMail(id)), "");
    mio.Ask(Operations::DeleteMail(id));
    EXPECT_EQ(mio.Ask(Operations::DeleteMail(id)).Stats.TotalCount, 0);
    EXPECT_NE(mio.FailureOf(Operations::MarkAsRead(id)), "");
}

TEST_F(Exchange, LinksShowBuildsAndPhotos) {
    auto mio = Driver("Mio"), tess = Driver("Tess");
    const auto begun = mio.Ask(Operations::BeginBuildShare());
    const auto build = mio.Car().Build();
    EXPECT_NE(mio.FailureOf(Operations::CompleteBuildShare({begun.ImageUploadId, build})), "");
    EXPECT_TRUE(Bring(mio, begun.ImageUploadUri, picture));
    const auto link = mio.Ask(Operations::CompleteBuildShare({begun.ImageUploadId, build})).BuildShareUri;
    EXPECT_EQ(mio.Ask(Operations::CompleteBuildShare({begun.ImageUploadId, build})).BuildShareUri, link);
    EXPECT_THAT(link, StartsWith("play-qvr://duskline/b/"));
    const auto id = link.substr(link.rfind('/') + 1);
    EXPECT_EQ(mio.Ask(Operations::GetBuildShare(id)).BuildShare.ViewCount, 1);
    const auto seen = tess.Ask(Operations::GetBuildShare(id)).BuildShare;
    EXPECT_EQ(seen.SharedBy.Username, "Mio");
    EXPECT_EQ(JsonSerialisation::Serialise(seen.CarBuild), JsonSerialisation::Serialise(build));
    EXPECT_EQ(seen.ViewCount, 2);
    EXPECT_NE(tess.FailureOf(Operations::GetPhotoShare(id)), "");

    const auto photo = mio.Ask(Operations::BeginPhotoShare());
    EXPECT_TRUE(Bring(mio, photo.ImageUploadUri, picture));
    const auto photoLink = mio.Ask(Operations::CompletePhotoShare({photo.ImageUploadId})).PhotoShareUri;
    const auto address =
        tess.Ask(Operations::GetPhotoShare(photoLink.substr(photoLink.rfind('/') + 1))).PhotoShare.PhotoUrl;
    EXPECT_EQ(Fetch(tess, address), picture);
    EXPECT_EQ(tess.Ask(Operations::GetLobbyCodeShareUri("DOCK7")).LobbyCodeShareUri,
              fmt::format("play-qvr://duskline/{}/lobby-code/DOCK7",
                          tess.Ask(Operations::GetGameServerDetails()).GameServerDetails.Name));
    EXPECT_NE(tess.FailureOf(Operations::GetLobbyCodeShareUri("DOCK/../7")), "");

    // An address is good for its time, for its file and for what it was given for.
    Pass(2h);
    EXPECT_EQ(Fetch(tess, address), "");
    EXPECT_FALSE(Bring(mio, photo.ImageUploadUri, picture));
    const auto fresh = mio.Ask(Operations::BeginPhotoShare()).ImageUploadUri;
    EXPECT_FALSE(Bring(mio, fresh, std::string(9 << 20, 'x')));
    EXPECT_FALSE(Bring(mio, fresh + "0", picture));
    EXPECT_EQ(Fetch(mio, fresh), "");
    EXPECT_NE(mio.FailureOf(Operations::CompletePhotoShare({"../server.sqlite"})), "");
}

TEST_F(Exchange, GhostsAreMetByOthers) {
    auto mio = Driver("Mio"), tess = Driver("Tess");
    const auto [race, code] = Enter(mio);
    EXPECT_FALSE(mio.Ask(Operations::GetOpponentForRace(race)).Found);

    const auto bytes = CarReplaySerialiser::Serialize(ShortDrive());
    const auto upload = mio.Ask(Operations::BeginReplayFileUpload({CarReplaySerialiser::Version}));
    const auto submit = [&](const std::string& code, float time) {
        return Operations::CreateRaceReplay(race, {code, upload.ReplayFileId, time, time, StartLinePosition::Left});
    };
    EXPECT_TRUE(Bring(mio, upload.UploadUri, "rubbish"));
    mio.Ask(Operations::EndReplayFileUpload({upload.ReplayFileId}));
    EXPECT_NE(mio.FailureOf(submit(code, 50)), "");
    EXPECT_TRUE(Bring(mio, upload.UploadUri, {bytes.begin(), bytes.end()}));
    EXPECT_EQ(mio.FailureOf(submit("made up", 50)), "invalid_code");
    EXPECT_NE(mio.FailureOf(submit(code, 1)), "");
    EXPECT_EQ(mio.FailureOf(submit(code, 50)), "too_soon");
    Pass(1min);
    // Others could not show a car that takes so long to tell.
    const auto modest = mio.Car().Build();
    const auto endless = ServerPlayer::Endless(modest);
    mio.Ask(Operations::UpdateCarBuild(nibbet, {endless}));
    EXPECT_THAT(mio.FailureOf(submit(code, 50)), HasSubstr("No car looks like that"));
    mio.Ask(Operations::UpdateCarBuild(nibbet, {modest}));
    // The car takes room on the disk like all that comes from their machine.
    for (const int size : {4 << 20, 64 << 10, 1})
        while (Bring(tess, tess.Ask(Operations::BeginPhotoShare()).ImageUploadUri, std::string(std::size_t(size), 'x')))
            continue;
    EXPECT_THAT(mio.FailureOf(submit(code, 50)), HasSubstr("Too much was brought"));
    Pass(1min);
    // Result and ghost tell of the same drive.
    mio.Ask(Operations::ReportContractRaceResult(nibbet, mio.Contracts()[0]->Id, race, {code, true, false, 50}));
    mio.Ask(submit(code, 50));
    mio.Ask(submit(code, 50));
    EXPECT_FALSE(mio.Ask(Operations::GetOpponentForRace(race)).Found);  // nobody races against themselves

    ASSERT_EQ(Enter(tess).first, race);
    const auto ghost = tess.Ask(Operations::GetOpponentForRace(race));
    ASSERT_TRUE(ghost.Found);
    EXPECT_EQ(ghost.SubmittedBy.Username, "Mio");
    EXPECT_EQ(ghost.CarBuild.CarDefinition, nibbet);
    EXPECT_EQ(ghost.ScoringValue, 50);
    EXPECT_EQ(Fetch(tess, ghost.ReplayDownloadUri), std::string(bytes.begin(), bytes.end()));

    // A sound ghost outlives reports, and a restart; a damaged one does not.
    tess.Ask(Operations::ReportCorruptRaceReplay(ghost.Id));
    EXPECT_TRUE(tess.Ask(Operations::GetOpponentForRace(race)).Found);
    Files::Save(options.dataFolder + "/kept/" + ghost.Id.Id(), "rubbish");
    tess.Ask(Operations::ReportCorruptRaceReplay(ghost.Id));
    EXPECT_FALSE(tess.Ask(Operations::GetOpponentForRace(race)).Found);
}

// Who runs the server has put back the copy of yesterday.
TEST_F(Exchange, AnOlderDatabaseLeadsToNothingThatIsGone) {
    auto mio = Driver("Mio");
    std::vector<std::string> photos;
    for (int i = 0; i < 2; ++i) {
        const auto begun = mio.Ask(Operations::BeginPhotoShare());
        EXPECT_TRUE(Bring(mio, begun.ImageUploadUri, picture));
        const auto link = mio.Ask(Operations::CompletePhotoShare({begun.ImageUploadId})).PhotoShareUri;
        photos.push_back(link.substr(link.rfind('/') + 1));
    }
    server.reset();
    const auto database = options.dataFolder + "/server.sqlite";
    const auto yesterday = Files::Read(database);
    Start();
    const auto tess = Register("Tess").transport->AuthToken();
    server.reset();
    std::filesystem::remove(options.dataFolder + "/kept/" + photos[0]);
    Files::Save(database, yesterday);
    Start();
    auto game = Visit();
    game.transport->SetPlayerAuthorization(tess);
    EXPECT_EQ(game.FailureOf(Operations::GetAccount()), "login_unknown");
    game.transport->SetPlayerAuthorization(mio.transport->AuthToken());
    EXPECT_EQ(game.FailureOf(Operations::GetPhotoShare(photos[0])), "share_unknown");
    EXPECT_EQ(game.Ask(Operations::GetPhotoShare(photos[1])).PhotoShare.ViewCount, 1);
}

TEST_F(Exchange, TheHouseHasDriversOfEveryStrength) {
    std::map<std::string, std::string> drivers;
    const auto add = [&](const char* name, const char* car, float time) {
        const HouseGhost ghost{name,
                               Find<RaceDefinition>("race_tidewall_dash"),
                               Find<CarDefinition>(car),
                               false,
                               50,
                               time,
                               time,
                               {},
                               ShortDrive()};
        drivers[HouseGhost::KeyOf("race_tidewall_dash", name, car)] = JsonSerialisation::Serialise(ghost);
    };
    add("Quillan", "nibbet", 80);
    add("Hexabel", "yorune", 50);
    options.packFolder = Folder() + "/pack-with-ghosts";
    WritePack(options.packFolder, drivers);
    Start();
    auto mio = Driver("Mio");
    const auto race = Enter(mio).first;
    const auto slow = mio.Ask(Operations::GetOpponentForRace(race));
    EXPECT_EQ(slow.SubmittedBy.Username, "Quillan");
    EXPECT_EQ(slow.CarBuild.DecalLayers.back().DecalDefinition->GetId(), "dc_n4") << "in a livery of their own";
    EXPECT_FALSE(Fetch(mio, slow.ReplayDownloadUri).empty());

    // Who drives well meets better ones.
    const auto entry = Enter(mio).second;
    Pass(1min);
    mio.Ask(Operations::ReportContractRaceResult(nibbet, mio.Contracts()[0]->Id, race, {entry, true, false, 51}));
    const auto fast = mio.Ask(Operations::GetOpponentForRace(race));
    EXPECT_EQ(fast.SubmittedBy.Username, "Hexabel");
    Start();
    auto again = Visit();
    again.transport->SetPlayerAuthorization(mio.transport->AuthToken());
    EXPECT_EQ(again.Ask(Operations::GetOpponentForRace(race)).Id, fast.Id);
}

}  // namespace
