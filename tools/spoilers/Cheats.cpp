#include "tools/spoilers/Cheats.h"

#include "cars/replay/CarReplaySerialiser.h"
#include "gamedata/GameDatabase.h"
#include "localserver/tests/ServerPlayer.h"
#include "model/RaceScore.h"
#include "tools/spoilers/Ways.h"

namespace {

void Sign(ServerPlayer& player) {
    player.Ask(Operations::StartCurrencyContract(player.Model(), GameDatabase::Lookup<CurrencyDefinition>("cur_cash")));
}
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

// Somebody good, who would wait for weak players.
class Filing {
public:
    Filing(ServerPlayer& player, const ContractRace& race) : _player(player), _race(race) {
        Enter(player, race);
        rival = player.Ask(Operations::GetOpponentForRace(race.RaceDefinition));
        const auto file = player.Wait(player.transport->DownloadReplayFileData(rival.ReplayDownloadUri, {}));
        drive = *CarReplaySerialiser::Deserialize(file.Data, CarReplaySerialiser::Version);
    }
    // Nobody has had the time for it; what the server says before that is about the drive.
    void MustFail(const char* what, const CarReplay& drive, float score, const char* reason = "another result") {
        const auto upload = _player.Ask(Operations::BeginReplayFileUpload({CarReplaySerialiser::Version}));
        _player.Wait(
            _player.transport->UploadReplayFileData(upload.UploadUri, CarReplaySerialiser::Serialize(drive), {}));
        const auto failure = _player.FailureOf(Operations::CreateRaceReplay(
            _race.RaceDefinition, {_race.EntryCode(), upload.ReplayFileId, score, score, StartLinePosition::Left}));
        if (!failure.contains(reason)) throw std::runtime_error(fmt::format("Who {} hears \"{}\"", what, failure));
    }

    GetRaceReplayResponse rival;
    CarReplay drive;

private:
    ServerPlayer& _player;
    const ContractRace& _race;
};

CarReplayKeyframe& Put(CarReplay& drive, int frame, CarReplayKeyframe keyframe) {
    keyframe.Frame = FrameIndex(frame);
    const auto next = std::ranges::upper_bound(drive.Keyframes, keyframe.Frame, {}, &CarReplayKeyframe::Frame);
    return *drive.Keyframes.insert(next, keyframe);
}

// Along the whole course in a second, while the keyframes tell of the old drive.
CarReplay Leaping(CarReplay drive) {
    int frame = 0;
    for (const auto& there : std::vector(drive.Keyframes)) {
        if (++frame % CarReplayConsts::KeyframeInterval == 0) continue;
        Put(drive, frame, drive.Keyframes.front());
        drive.Teleportations.emplace_back(FrameIndex(frame), there.CarState.RigidbodyState.Position, Vec3{0});
    }
    return drive;
}

// Past the finish and back within a few frames.
CarReplay Flashing(CarReplay drive) {
    const auto finish = drive.Keyframes.back(), away = drive.Keyframes[1];
    const Vec3 way = glm::normalize(finish.CarState.RigidbodyState.Velocity);
    constexpr int frame = CarReplayConsts::KeyframeInterval + 1, duration = 6;
    constexpr float distance = 50;
    for (const int side : {-1, 1}) {
        auto& body = Put(drive, frame + (side > 0 ? duration : 0), finish).CarState.RigidbodyState;
        body.Position += way * distance * float(side);
        body.Velocity = way * 900.0f;
    }
    Put(drive, frame + duration + 1, away);
    return drive;
}

void FileAFastDriveAsSlow(ServerPlayer& player) {
    Filing filing(player, *player.Contracts().at(0)->Races().at(0));
    const float time = filing.rival.ScoringValue;
    filing.MustFail("is honest", filing.drive, time, "too_soon");
    filing.MustFail("leaps to the finish", Leaping(filing.drive), time);
    filing.MustFail("flashes past it", Flashing(filing.drive), time);
    for (int rest = 1; rest <= 10; ++rest) {
        filing.MustFail("rests behind it", filing.drive, time + float(rest) * 3);
        filing.drive.FrameInputs.resize(filing.drive.FrameInputs.size() + CarReplayConsts::KeyframeInterval);
        Put(filing.drive, filing.drive.Frames() - 1, filing.drive.Keyframes.back());
    }
}

void FileADriftAsClumsy(ServerPlayer& player) {
    const auto drift = [&]() -> const ContractRace* {
        for (const auto& race : player.Contracts().at(0)->Races())
            if (RaceScore::TypeOf(*race->RaceDefinition) == ScoreType::Points) return race.get();
        return nullptr;
    };
    while (!drift()) {
        const auto contract = player.Contracts().at(0);
        player.Ask(Operations::DebugCompleteContract(player.Model(), contract->Id));
        player.CollectAndClear(*contract);
        Sign(player);
    }
    Filing filing(player, *drift());
    filing.MustFail("is honest", filing.drive, filing.rival.ScoringValue, "too_soon");
    filing.MustFail("claims a quarter", filing.drive, filing.rival.ScoringValue / 4);
}

// Whoever would meet it could not be told of it.
void DriveWhatNobodyCanShow(ServerPlayer& player) {
    const auto modest = player.Car().Build();
    const auto endless = ServerPlayer::Endless(modest);
    Filing filing(player, *player.Contracts().at(0)->Races().at(0));
    player.Ask(Operations::UpdateCarBuild(player.Model(), {endless}));
    filing.MustFail("drives an endless car", filing.drive, filing.rival.ScoringValue, "No car looks like that");
    player.Ask(Operations::UpdateCarBuild(player.Model(), {modest}));
}

// Whom the server has let down gets a present by mail.
void MakeItFail(ServerPlayer& player) {
    const auto mails = [&] { return player.Ask(Operations::StartNewSession()).MailboxStats.TotalCount; };
    const int before = mails();
    for (const auto& id : {std::string(), std::string("x"), std::string("../server.sqlite"), std::string(5000, 'a')}) {
        const auto failure = player.FailureOf(Operations::CompletePhotoShare({id}));
        if (!failure.contains("no such picture")) throw std::runtime_error("A strange id leads to: " + failure);
        player.FailureOf(Operations::CompleteBuildShare({id, player.Car().Build()}));
    }
    if (mails() != before) throw std::runtime_error("Who makes the server fail gets a present");
}

}  // namespace

void TryToCheat(const std::string& uri) {
    auto player = Register<ServerPlayer>(uri, "Cheater");
    const auto money = [&] { return player.data->Wallet().CurrencyBundle(); };
    Sign(player);
    while (player.Has("cur_pass") > 5)
        Enter(player, *player.Contracts().at(0)->Races().at(0));  // so that some are missing
    for (const auto& cheat : {WinWithoutDriving, WatchNothing, CountAMillionJumps, MakeItFail}) {
        const auto before = money();
        cheat(player);
        for (const auto& part : money())
            if (part.Amount > before.AmountOf(part.CurrencyDefinition))
                throw std::runtime_error(
                    fmt::format("A cheater had {}, and has {}", before.ToString(), money().ToString()));
    }
    fmt::print("Who wins without driving, watches nothing or counts a million jumps gets nothing\n");

    auto liar = Register<ServerPlayer>(uri, "Liar");
    Sign(liar);
    for (const auto& lie : {FileAFastDriveAsSlow, DriveWhatNobodyCanShow, FileADriftAsClumsy}) lie(liar);
    fmt::print("Nobody meets a drive that is better than it says, or a car that cannot be shown\n");
}
