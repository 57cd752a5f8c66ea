#include "tools/spoilers/Cheats.h"

#include "cars/replay/CarReplaySerialiser.h"
#include "gamedata/GameDatabase.h"
#include "localserver/tests/ServerPlayer.h"
#include "tools/spoilers/Ways.h"

namespace {

void Enter(ServerPlayer& player, const ContractRace& race) {
    player.Ask(Operations::PurchaseContractRaceEntryCode(player.Model(), race.Contract->Id, race.RaceDefinition));
}

void WinWithoutDriving(ServerPlayer& player) {
    const auto car = player.Model();
    const auto& contract = *player.Contracts().at(0);
    for (const auto& race : contract.Races()) {
        Enter(player, *race);
        player.FailureOf(
            Operations::ReportContractRaceResult(car, contract.Id, race->RaceDefinition, {race->EntryCode(), true}));
    }
    for (const auto& challenge : contract.Challenges())
        player.FailureOf(
            Operations::ReportContractChallengeResult(car, contract.Id, challenge->ChallengeDefinition, {true}));
    player.FailureOf(Operations::CollectContract(car, contract.Id));
}

void WatchNothing(ServerPlayer& player) {
    for (int i = 0; i < 100; ++i)
        player.FailureOf(
            Operations::EndSkipRacePassTimerAd({player.Ask(Operations::StartSkipRacePassTimerAd()).WatchKey}));
}

void CountAMillionJumps(ServerPlayer& player) {
    const TrackableProgress jumps{GameDatabase::Lookup<TrackableDefinition>("trk_jump_performed"), 1000};
    for (const std::size_t times : {1000, 1})
        player.FailureOf(Operations::ReportTrackablesProgress({std::vector(times, jumps)}));
    player.Ask(Operations::CollectMilestone(GameDatabase::Lookup<MilestoneDefinition>("ms_jumps")));
}

// Somebody fast, who would wait for slow players: as long as it was, and with a rest behind the finish.
void FileAFastDriveAsSlow(ServerPlayer& player) {
    const auto& race = *player.Contracts().at(0)->Races().at(0);
    Enter(player, race);
    const auto rival = player.Ask(Operations::GetOpponentForRace(race.RaceDefinition));
    const auto file = player.Wait(player.transport->DownloadReplayFileData(rival.ReplayDownloadUri, {}));
    auto drive = *CarReplaySerialiser::Deserialize(file.Data, CarReplaySerialiser::Version);
    for (int rest = 0; rest < 10; ++rest) {
        const auto upload = player.Ask(Operations::BeginReplayFileUpload({CarReplaySerialiser::Version}));
        player.Wait(
            player.transport->UploadReplayFileData(upload.UploadUri, CarReplaySerialiser::Serialize(drive), {}));
        const float time = rival.ScoringValue + float(rest + 1) * 3;
        const auto failure = player.FailureOf(Operations::CreateRaceReplay(
            race.RaceDefinition, {race.EntryCode(), upload.ReplayFileId, time, time, StartLinePosition::Left}));
        if (!failure.contains("another time"))
            throw std::runtime_error("A drive can be filed as a slower one: " + failure);
        drive.FrameInputs.resize(drive.FrameInputs.size() + CarReplayConsts::KeyframeInterval);
        drive.Keyframes.push_back(drive.Keyframes.back());
        drive.Keyframes.back().Frame = FrameIndex(drive.Frames() - 1);
    }
}

// Whom the server has let down gets a present by mail.
void MakeItFail(ServerPlayer& player) {
    const auto mails = [&] { return player.Ask(Operations::StartNewSession()).MailboxStats.TotalCount; };
    const int before = mails();
    for (const char* id : {"", "x", "../server.sqlite"}) {
        player.FailureOf(Operations::CompletePhotoShare({id}));
        player.FailureOf(Operations::CompleteBuildShare({id, player.Car().Build()}));
    }
    if (mails() != before) throw std::runtime_error("Who makes the server fail gets a present");
}

}  // namespace

void TryToCheat(const std::string& uri) {
    auto player = Register<ServerPlayer>(uri, "Cheater");
    const auto money = [&] { return player.data->Wallet().CurrencyBundle(); };
    player.Ask(Operations::StartCurrencyContract(player.Model(), GameDatabase::Lookup<CurrencyDefinition>("cur_cash")));
    while (player.Has("cur_pass") > 5)
        Enter(player, *player.Contracts().at(0)->Races().at(0));  // so that some are missing
    for (const auto& cheat : {WinWithoutDriving, WatchNothing, CountAMillionJumps, FileAFastDriveAsSlow, MakeItFail}) {
        const auto before = money();
        cheat(player);
        for (const auto& part : money())
            if (part.Amount > before.AmountOf(part.CurrencyDefinition))
                throw std::runtime_error(
                    fmt::format("A cheater had {}, and has {}", before.ToString(), money().ToString()));
    }
    fmt::print("Who wins without driving, watches nothing or counts a million jumps gets nothing\n");
}
