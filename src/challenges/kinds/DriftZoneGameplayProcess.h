// A stretch of road to slide through in one go. It begins and ends as the car drives in and out.
#pragma once
#include "challenges/DriftZoneArea.h"
#include "challenges/kinds/AttemptSteps.h"
#include "challenges/kinds/DriftScore.h"

class DriftZoneGameplayProcess final : public ChallengeGameplayProcessBase {
public:
    using Attempt = DriftAttempt;

    void Setup(const Ref<ContractChallenge>& contractChallenge, std::shared_ptr<const ICarProvider> carProvider,
               const Ref<GameServerClient>& gameServerClient) override;
    PosAndRot GetFastTravelLocation() const override;
    void Awake() override;
    FIELDS_OF_DERIVED(DriftZoneGameplayProcess, ChallengeGameplayProcessBase, _commonChallengeSettings, _area)

private:
    static constexpr float TimeLimit = 30;  // seconds

    Task<> PerformAttempt(CancelToken ct);
    Task<> Drive(std::shared_ptr<Attempt> attempt, DriftScoreTracker tracker, CancelToken ct);
    float Side(const Spline::Nearest& place) const;

    Ref<CommonChallengeSettings> _commonChallengeSettings;
    Ref<DriftZoneArea> _area;
};
