/*
 * Replays of races come in here, are checked, and go out again as ghosts to race against.
 * BeginUpload hands out an id and an address for the file, and Create later reads the file under
 * that id and makes a ghost of it. Create and FindOpponent both start from the race entries in the
 * player's notes, so a race has to be entered first. The service's soundGhosts remember which kept
 * files could be read, so that a report about an unchanged one costs no second look.
 */
#include "cars/replay/CarReplaySerialiser.h"
#include "engine/data/Gzip.h"
#include "localserver/calls/BuildsForOthers.h"
#include "localserver/calls/Calls.h"
#include "localserver/progress/DrivingTime.h"
#include "localserver/races/DriftPoints.h"
#include "localserver/races/FinishTime.h"
#include "localserver/races/HouseGhosts.h"
#include "localserver/races/Rivals.h"

using namespace std::chrono_literals;

// That is 54,000 frames, or a quarter of an hour at sixty a second.
static constexpr int LongestRace = 15 * 60 * 60;  // frames

// A hundredth of the work that it takes to read it: nobody else waits because somebody has sent a day's drive.
static bool IsTooLong(const std::string& replay) {
    // For the longest race this makes 2,160,000 bytes and 216,000 commas.
    constexpr std::size_t bytesOfFrame = 40, valuesOfFrame = 4;  // twice what is usual
    std::size_t values = 0;
    // The text is unpacked part by part and only its commas are counted, so nothing is built from
    // it yet.
    Gunzip(
        replay, [&](std::string_view part) { values += std::size_t(std::ranges::count(part, ',')); },
        LongestRace * bytesOfFrame);
    return values > LongestRace * valuesOfFrame;
}

// None where nobody could drive it.
static std::shared_ptr<const CarReplay> Read(const std::string& replay) {
    // Damaged data throws while it is unpacked or read. Callers get the same null for that as for
    // a drive that is too long.
    try {
        if (IsTooLong(replay)) return nullptr;
        const std::span bytes(reinterpret_cast<const std::uint8_t*>(replay.data()), replay.size());
        const auto drive = CarReplaySerialiser::Deserialize(bytes, CarReplaySerialiser::Version);
        // The commas were a rough measure. Now the frames themselves are counted, and exactly
        // 54,000 still pass.
        return drive->Frames() <= LongestRace ? drive : nullptr;
    } catch (const std::exception&) {
        return nullptr;
    }
}

// Else a good drive would wait for weak players. Where a car has lost the way the server may count more than the game.
static bool IsAsGoodAsItSays(const CarReplay& drive, const RaceDefinition& race, const Requests::RaceReplay& request) {
    constexpr float share = 0.5f;
    // Points are held against half of what the server counts: where it finds 1000, a claim of 500
    // passes and one of 499 does not.
    if (RaceScore::TypeOf(race) == ScoreType::Points)
        return request.ScoringValue >= DriftPoints::Of(drive, race) * share;
    constexpr float tolerance = 1;  // seconds
    const auto isNear = [&](float seconds) { return std::abs(seconds - request.ScoringValue) <= tolerance; };
    // Where the server finds no finish time, the claim is compared with itself and passes, so the
    // first comparison decides alone.
    return isNear(request.FinishLineCrossedAt) && isNear(FinishTime::Of(drive, race).value_or(request.ScoringValue));
}

static BeginReplayUploadResponse BeginUpload(Caller& caller, const Requests::ReplayFormat& format) {
    if (format.SerializerVersion != CarReplaySerialiser::Version) throw BadCall("Nobody could read such a replay.");
    BeginReplayUploadResponse response;
    // The setting counts in units of 1,048,576 bytes: a value of 2 allows 2,097,152.
    const auto largest = std::size_t(GameDatabase::First<MetagameData>().MaxReplayUploadSize * (1 << 20));
    response.ReplayFileId = Uuid::Random();
    response.UploadUri = caller.BaseUri() + caller.service.files.UploadPath(caller.Id(), response.ReplayFileId, largest,
                                                                            caller.now + 15min);
    return response;
}

// The entry that was bought for the race says who drove it, and in which car.
static void Create(Caller& caller, const Operations::Race& race, const Requests::RaceReplay& request) {
    const auto& known = caller.progress.Notes().Entries;
    const auto entry = std::ranges::find(known, request.EntryCode, &RaceEntry::Code);
    // The code has to belong to an entry for this very race, not just to one that the player has.
    if (entry == known.end() || entry->RaceId != race->GetId()) throw Refused({Refusal::InvalidCode});
    // A repeat ends quietly, and the first replay stays.
    if (entry->HasReplay) return;
    // The lower bound itself is not valid, while the upper one is.
    if (request.ScoringValue <= race->MinScoreForValidReplay || request.ScoringValue > race->MaxScoreForValidReplay ||
        request.FinishLineCrossedAt < 0)
        throw BadCall("Nobody drives like that.");
    auto& files = caller.service.files;
    const auto drive = Read(files.ReadUpload(request.ReplayFileId));
    if (!drive) throw BadCall("There is no such replay.");
    if (!IsAsGoodAsItSays(*drive, *race, request)) throw BadCall("The replay tells of another result.");
    auto build = BuildsForOthers::Of(caller.Owned(GameDatabase::Lookup<CarDefinition>(entry->CarId)).Build);
    auto& notes = caller.progress.ChangeNotes();
    // Asked after the replay has been found good, so that a bad one takes no driving time.
    if (!DrivingTime::Take(notes, {*race, entry->BoughtAt, entry->Code, request.FinishLineCrossedAt}, caller.now))
        throw Refused({TooSoon});
    if (!files.TakeRoom(caller.http.machine, JsonSerialisation::Serialise(build).size(), caller.now))
        throw BadCall("Too much was brought.", HttpStatusCode::TooManyRequests);

    const Ghost ghost{Uuid::Random(),
                      caller.Id(),
                      {},
                      race,
                      std::move(build),
                      request.ScoringValue,
                      request.FinishLineCrossedAt,
                      request.StartLinePosition};
    // The entry found above belongs to the read-only notes, so it is looked up again in those that
    // may be changed.
    std::ranges::find(notes.Entries, request.EntryCode, &RaceEntry::Code)->HasReplay = true;
    const auto before = caller.service.ghosts.Add(ghost, caller.now);
    files.Keep(request.ReplayFileId, ghost.id);
    // Read has just gone through this file, so it is noted as sound together with its time.
    caller.service.soundGhosts[ghost.id] = files.TimeOfKept(ghost.id);
    // Add can name a ghost from before. Its file goes last, after the new one has been kept.
    if (!before.empty()) files.Remove(before);
}

// Finds the contract that has a race with this entry code, in whichever car it is. A race outside
// of contracts gets the default difficulty.
static ContractDifficulty DifficultyOf(const Caller& caller, const std::string& entryCode) {
    for (const auto& car : caller.progress.Data().Cars)
        for (const auto& contract : car.ContractsInfo.Contracts)
            if (std::ranges::find(contract.Races, entryCode, &ContractRaceDto::EntryCode) != contract.Races.end())
                return contract.Features.Difficulty;
    return {};
}

static GetRaceReplayResponse FindOpponent(Caller& caller, const Operations::Race& race) {
    auto& notes = caller.progress.ChangeNotes();
    // Searched from the back, so that the latest entry counts where the race was entered more than
    // once.
    const auto entry =
        std::ranges::find(notes.Entries.rbegin(), notes.Entries.rend(), race->GetId(), &RaceEntry::RaceId);
    if (entry == notes.Entries.rend()) throw Refused({Refusal::RequirementsNotMet});
    const auto ghost =
        Rivals(caller.service.ghosts)
            .Choose(caller.Id(), notes, *entry, caller.Owned(GameDatabase::Lookup<CarDefinition>(entry->CarId)).Build,
                    DifficultyOf(caller, entry->Code), caller.now);

    GetRaceReplayResponse response;
    // Having no opponent is no error: the answer goes out without one.
    if (!ghost) return response;
    UnpackDriveOf(*ghost, caller.service);
    response.Found = true;
    response.Id = ghost->id;
    response.SubmittedBy.Id = ghost->account;
    response.SubmittedBy.Username = ghost->driver;
    response.CarBuild = ghost->build;
    response.ReplaySerializerVersion = CarReplaySerialiser::Version;
    // The address is made for fifteen minutes from now, like the one for uploads.
    response.ReplayDownloadUri = caller.BaseUri() + caller.service.files.DownloadPath(ghost->id, caller.now + 15min);
    response.FinishLineCrossedAt = ghost->finishedAt;
    response.ScoringValue = ghost->score;
    response.StartLinePosition = ghost->side;
    return response;
}

void AddRaceReplayCalls(CallTable& table) {
    table.Add(Operations::BeginReplayFileUpload, BeginUpload);
    table.Add(Operations::EndReplayFileUpload, [](Caller& caller, const Requests::ReplayFile& request) {
        // An upload that is missing or empty is reported here already, before the game goes on to
        // Create.
        if (caller.service.files.ReadUpload(request.ReplayFileId).empty()) throw BadCall("There is no such replay.");
    });
    table.Add(Operations::CreateRaceReplay, Create);
    table.Add(Operations::GetOpponentForRace, FindOpponent);
    // Whoever could not use one may be wrong, or not honest: the server looks for itself, once.
    table.Add(Operations::ReportCorruptRaceReplay, [](Caller& caller, const Uuid& id) {
        auto& sound = caller.service.soundGhosts;
        const auto time = caller.service.files.TimeOfKept(id);
        const auto known = sound.find(id);
        // Nothing is done where the file has the same time as when it was found sound, or where
        // the ghost is gone already. A file with another time is looked at again.
        if ((known != sound.end() && known->second == time) || !caller.service.ghosts.Find(id)) return;
        // The same reading as for new replays decides. If it succeeds the ghost stays and the time
        // is noted, else the ghost is removed.
        if (Read(caller.service.files.ReadKept(id))) {
            sound[id] = time;
            return;
        }
        caller.service.ghosts.Remove(id);
        caller.service.Say("A ghost was damaged and is gone");
    });
}
