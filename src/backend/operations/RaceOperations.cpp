/*
 * Finds a recorded opponent for a contract race and uploads the player's own replay afterwards.
 * FindOpponent asks the server for an opponent and has DownloadReplay fetch and read the
 * recording, starting over with a new lookup when that fails. SubmitContractRaceReplay checks
 * score and size first, then uploads the file and registers it as a race replay.
 */
#include "backend/GameServerClient.h"
#include "cars/replay/CarReplaySerialiser.h"
#include "foundation/D.h"
#include "foundation/MathUtility.h"
#include "gamedata/GameDatabase.h"

static constexpr int MostLookups = 3, MostDownloads = 3;

// None where it could not be had. Says whether what came was damaged.
Task<std::shared_ptr<CarReplay>> GameServerClient::DownloadReplay(GetRaceReplayResponse opponent,
                                                                  std::shared_ptr<bool> isCorrupt, CancelToken ct) {
    for (int attempt = 0; attempt < MostDownloads; ++attempt) {
        const auto download = co_await _gameServerTransport->DownloadReplayFileData(opponent.ReplayDownloadUri, ct);
        // Stands outside the try, so a cancellation leaves the method instead of counting as a
        // failed attempt.
        ThrowIfCancelled(ct);
        try {
            if (!download.Success) throw std::runtime_error("Replay download failed");
            *isCorrupt = opponent.ReplaySerializerVersion == CarReplaySerialiser::Version;
            // By now the flag is set if the file has this build's version. Only then does a
            // failure to read it count as damage; a file of another version that cannot be read is
            // not reported.
            co_return co_await CarReplaySerialiser::DeserializeAsync(download.Data, opponent.ReplaySerializerVersion);
        } catch (const std::exception&) {
            D::Error("Failed to download opponent replay: {}, Attempt: {}", opponent.Id, attempt);
            D::Exception();
        }
    }
    co_return nullptr;
}

Task<RaceOpponent> GameServerClient::FindOpponent(Ref<ContractRace> contractRace, CancelToken ct) {
    const auto race = contractRace->RaceDefinition;
    // Three lookups with three downloads each make at most nine downloads. Only a missing replay
    // leads to another lookup: a failed Send is thrown to the caller.
    for (int lookup = 0; lookup < MostLookups; ++lookup) {
        const auto opponent = co_await Send(Operations::GetOpponentForRace(race), ct);
        if (!opponent.Found) co_return RaceOpponent::NotFound();
        // A new flag for each lookup, so that damage found in one replay is not blamed on the
        // next.
        const auto isCorrupt = std::make_shared<bool>(false);
        if (const auto replay = co_await DownloadReplay(opponent, isCorrupt, ct)) {
            const std::shared_ptr<::Account> account = MakeOwned<::Account>(opponent.SubmittedBy.Id);
            account->SetData(opponent.SubmittedBy);
            // The wire carries seconds as a floating-point number; the cast cuts off what is finer
            // than a TimeSpan tick.
            const auto finishedAt =
                std::chrono::duration_cast<TimeSpan>(std::chrono::duration<double>(opponent.FinishLineCrossedAt));
            co_return RaceOpponent::Found(opponent.Id, account, race, opponent.CarBuild, opponent.StartLinePosition,
                                          opponent.ScoringValue, finishedAt, replay);
        }
        D::Error("Unable to download opponent replay after 3x attempts... Reporting..");
        if (*isCorrupt) Send(Operations::ReportCorruptRaceReplay(opponent.Id), {}).Forget();
    }
    D::Error("Tried to find opponent 3x times but something went wrong each time... returning NotFound result..");
    co_return RaceOpponent::NotFound();
}

Task<> GameServerClient::SubmitContractRaceReplay(Ref<ContractRace> contractRace,
                                                  std::shared_ptr<const CarReplay> replay,
                                                  StartLinePosition startLinePosition, float scoringValue,
                                                  float finishLineCrossedAt, CancelToken ct) {
    const auto race = contractRace->RaceDefinition;
    // The lower bound is excluded and the upper one included: with bounds of 10 and 100, a score
    // of 10 is turned down and 100 passes. Written as a negation, the test also turns down NaN.
    if (!(scoringValue > race->MinScoreForValidReplay && scoringValue <= race->MaxScoreForValidReplay)) {
        D::Log("Scoring Value outside range for replay to be valid for upload.");
        co_return;
    }
    const auto entryCode = contractRace->EntryCode();  // of this attempt: the next one buys another
    auto file = co_await CarReplaySerialiser::SerializeAsync(std::move(replay));
    if (MathUtility::BToMbFloat(std::int64_t(file.size())) > GameDatabase::First<MetagameData>().MaxReplayUploadSize) {
        D::Log("Replay is too large to submit.");
        co_return;
    }
    // The order matters: the first answer gives the upload address and the file id that the later
    // calls name. If a step throws, the replay is not registered.
    const auto begun = co_await Send(Operations::BeginReplayFileUpload({CarReplaySerialiser::Version}), ct);
    co_await _gameServerTransport->UploadReplayFileData(begun.UploadUri, std::move(file), ct);
    co_await Send(Operations::EndReplayFileUpload({begun.ReplayFileId}), ct);
    co_await Send(Operations::CreateRaceReplay(
                      race, {entryCode, begun.ReplayFileId, scoringValue, finishLineCrossedAt, startLinePosition}),
                  ct);
}
