/*
 * Builds a contract by spending a random budget of points. Generate draws the budget for the car's
 * progress, cuts it into three random shares and then moves points between the buckets until each
 * rests on a usable value. The bucket totals then become the difficulty, the sudden death flag
 * and, through GetActivityCountForLevelRangeProgress, the numbers of races and challenges.
 */
#include "gamedata/contracts/RandomContractBlueprintGenerator.h"

#include <algorithm>
#include <cmath>

#include "foundation/D.h"
#include "foundation/SequenceUtilities.h"

// The share is held within 0 and 1, so the result never leaves the range between the two ends.
static float Between(float from, float to, float share) { return from + (to - from) * std::clamp(share, 0.0f, 1.0f); }

// Points count in steps: what lies above the last marker goes back to the rest.
struct RandomContractBlueprintGenerator::Bucket {
    // Must ascend, since the search for the last marker reached starts at the back.
    std::vector<std::int32_t> Marker;
    std::int32_t Points = 0;

    // A marker at the start does not count and one at the end does: from 34 to 67 crosses 67, but
    // not 34.
    bool WillCrossAMarker(int from, int to) const {
        return std::ranges::any_of(Marker, [&](int marker) { return from < marker && marker <= to; });
    }
    // Difficulty at 50 falls back to 34 and returns 16. Below its first marker a bucket keeps its
    // points, so activities, whose only marker is 200, holds any amount up to that.
    void SnapToLastExceededMarker(int& remaining) {
        for (auto marker = Marker.rbegin(); marker != Marker.rend(); ++marker) {
            if (*marker > Points) continue;
            remaining += Points - *marker;
            Points = *marker;
            return;
        }
    }
};

// Both limits move with progress before the draw: 100 to 200 at the start and 200 to 400 at the
// end give 150 to 300 halfway. Fractions are cut off.
int RandomContractBlueprintGenerator::GetRandomPointsForLevelRangeProgress(Percent levelRangeProgress) const {
    const float progress = levelRangeProgress.Value0To1();
    const float least = Between(float(LowLevelMinPoints), float(HighLevelMinPoints), progress);
    const float most = Between(float(LowLevelMaxPoints), float(HighLevelMaxPoints), progress);
    return int(Between(least, most, Random::Value()));
}

RandomContractBlueprintGenerator::ActivityCount RandomContractBlueprintGenerator::GetActivityCountForLevelRangeProgress(
    Percent fill, Percent levelRangeProgress) const {
    const float progress = levelRangeProgress.Value0To1();
    const float least = Between(float(LowLevelNumActivitiesMin), float(HighLevelNumActivitiesMin), progress);
    const float most = Between(float(LowLevelNumActivitiesMax), float(HighLevelNumActivitiesMax), progress);
    const float total = std::nearbyint(Between(least, most, fill.Value0To1()));
    const float races = Between(float(LowLevelActivityRatioRaces), float(HighLevelActivityRatioRaces), progress);
    const float challenges =
        Between(float(LowLevelActivityRatioChallenge), float(HighLevelActivityRatioChallenge), progress);
    const float sum = races + challenges;
    const int raceCount = sum > 0 ? int(std::nearbyint(races / sum * total)) : 0;
    // Challenges take what the races leave, so rounding cannot change the total: 5 activities at a
    // ratio of 2 to 1 give 3 races and 2 challenges. Where both ratios are 0, all are challenges.
    return {raceCount, int(total) - raceCount};
}

StaticContractBlueprint RandomContractBlueprintGenerator::Generate(const std::string& sourceId,
                                                                   Percent levelRangeProgress) {
    Bucket activities{{200}}, difficulty{{0, 34, 67, 100}}, suddenDeath{{0, 80, 100}};
    const std::array buckets{&activities, &difficulty, &suddenDeath};

    float firstCut = Random::Value(), secondCut = Random::Value();
    // The cuts must ascend, or the middle share would be negative.
    if (firstCut > secondCut) std::swap(firstCut, secondCut);
    const int budget = GetRandomPointsForLevelRangeProgress(levelRangeProgress);
    int remaining = budget;
    const float cuts[] = {0, firstCut, secondCut, 1};
    for (std::size_t i = 0; i < buckets.size(); ++i) {
        // Cutting off fractions leaves a rest: a budget of 101 with cuts at 0.25 and 0.75 gives
        // 25, 50 and 25, and 1 remains for the rounds below.
        buckets[i]->Points = int((cuts[i + 1] - cuts[i]) * float(budget));
        remaining -= buckets[i]->Points;
    }
    // The limit ends the loop when points have no place to go. The buckets hold 200, 100 and 100
    // at most, so a budget above 400 always leaves a rest.
    for (int round = 0; round < 9; ++round) {
        // Activities is always a candidate, so there is one to choose from. The others join only
        // if the rest takes them to a further marker; otherwise they would hand it straight back.
        std::vector<Bucket*> candidates{&activities};
        for (auto* bucket : {&difficulty, &suddenDeath})
            if (bucket->WillCrossAMarker(bucket->Points, bucket->Points + remaining)) candidates.push_back(bucket);
        SequenceUtilities::RandomOrDefault(candidates)->Points += remaining;
        remaining = 0;
        for (auto* bucket : buckets) bucket->SnapToLastExceededMarker(remaining);
        if (remaining == 0) break;
    }
    if (remaining != 0) D::Warn("Failed to distribute all points");

    StaticContractBlueprint blueprint;
    blueprint.SourceId = sourceId;
    // After snapping, 34 means medium, while 67 and 100 both mean hard.
    blueprint.Features.Difficulty = difficulty.Points < 34   ? ContractDifficulty::Easy
                                    : difficulty.Points < 67 ? ContractDifficulty::Medium
                                                             : ContractDifficulty::Hard;
    blueprint.Features.SuddenDeath = suddenDeath.Points > 79;
    const auto count =
        GetActivityCountForLevelRangeProgress(Percent::OfTotal(float(activities.Points), 200), levelRangeProgress);
    blueprint.Races = count.Races;
    blueprint.Challenges = count.Challenges;
    // Without a race no chance is drawn.
    blueprint.Features.FreeRaces =
        count.Races >= 1 &&
        Random::Value() < Between(LowLevelChanceForFreeRaces.Value0To1(), HighLevelChanceForFreeRaces.Value0To1(),
                                  levelRangeProgress.Value0To1());
    return blueprint;
}
