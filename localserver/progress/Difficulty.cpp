#include "localserver/progress/Difficulty.h"

#include "gamedata/GameDatabase.h"
#include "model/PerformanceRankUtility.h"

static const DynamicDifficultyData& Data() { return GameDatabase::First<DynamicDifficultyData>(); }

static void SetRating(ServerNotes& notes, float rating) {
    notes.DifficultyRating = std::clamp(rating, Data().DifficultyRatingLowerClamp.Value0To100(),
                                        Data().DifficultyRatingUpperClamp.Value0To100());
}

static bool IsInactive(const ServerNotes& notes, DateTime now) {
    return notes.LastRaceAt != NoDate && TotalSeconds(now - notes.LastRaceAt) > Data().DaysToBecomeInactive * 86400;
}

void Difficulty::NoticeRace(ServerNotes& notes, bool won, DateTime now) {
    const auto& data = Data();
    if (IsInactive(notes, now))
        SetRating(notes, notes.DifficultyRating + data.DifficultyOffsetOnInactivity.Value0To100());
    auto& results = notes.RaceResults;
    results += won ? 'w' : 'l';
    if (const auto most = std::size_t(data.RaceResultHistoryLength); results.size() > most)
        results.erase(0, results.size() - most);
    const auto wins = float(std::ranges::count(results, 'w')), losses = float(results.size()) - wins;
    const float target = wins * data.RaceWinDifficultyTargetOffset.Value0To100() +
                         losses * data.RaceLossDifficultyTargetOffset.Value0To100();
    SetRating(notes, std::lerp(notes.DifficultyRating, target, data.DifficultyRatingLerpFactor));
    notes.LastRaceAt = now;
}

void Difficulty::NoticeCarPurchase(ServerNotes& notes) {
    SetRating(notes, notes.DifficultyRating + Data().DifficultyOffsetOnCarPurchase.Value0To100());
}

const DynamicDifficultyOffsetData& Difficulty::OffsetsOf(ContractDifficulty difficulty) {
    const auto& data = Data();
    return difficulty == ContractDifficulty::Easy   ? data.EasyOffsetData
           : difficulty == ContractDifficulty::Hard ? data.HardOffsetData
                                                    : data.MediumOffsetData;
}

float Difficulty::OfOpponent(const ServerNotes& notes, ContractDifficulty difficulty, DateTime now) {
    return notes.DifficultyRating + OffsetsOf(difficulty).RaceOffset.Value0To100() +
           (IsInactive(notes, now) ? Data().DifficultyOffsetOnInactivity.Value0To100() : 0);
}

float Difficulty::TargetOf(const ChallengeDefinition& challenge, const CarBuild& build, ContractDifficulty difficulty) {
    const float low = float(challenge.TargetLowPr()), high = float(challenge.TargetHighPr());
    const float rank =
        std::clamp(PerformanceRankUtility::GetProgressThroughPrRange(build).Value0To100() / 100, 0.0f, 1.0f);
    const float harder = OffsetsOf(difficulty).ChallengeOffset.Value0To100() / 100;
    const bool isTime = low > high;  // strong cars get less of it
    const float target = std::lerp(low, high, rank) * (isTime ? 1 - harder : 1 + harder);
    const float step = challenge.ChallengeType()->TargetRoundToNearest;
    return step > 0 ? std::max(std::round(target / step), 1.0f) * step : target;
}
