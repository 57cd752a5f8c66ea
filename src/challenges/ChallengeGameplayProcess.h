// A challenge that stands in a district: a sprint trial, a drift trial or a drift zone. It is there only while a
// contract of the active car asks for it; the manager binds the two.
#pragma once
#include "backend/GameServerClient.h"
#include "cars/ICarProvider.h"
#include "challenges/ActivityIcon.h"
#include "gamedata/activities/ChallengeDefinition.h"
#include "hud/ChallengeScreens.h"
#include "model/DistrictUtilities.h"
#include "store/TransactionPreApprovalHandler.h"

class ChallengeAttemptBase {
public:
    explicit ChallengeAttemptBase(const Ref<::ChallengeDefinition>& challengeDefinition)
        : ChallengeDefinition(challengeDefinition) {}
    virtual ~ChallengeAttemptBase() = default;

    const Ref<::ChallengeDefinition> ChallengeDefinition;
    bool IsFinished = false;
    bool WasValidAttempt = false;                 // it ran to its end, so that its value counts as a record
    Ref<ChallengeFailureDefinition> FailureType;  // none where it did not fail
    PreApprovalResult SkipApproval;               // the player can pay for skipping, and wants to
    bool Succeeded() const { return IsFinished && !FailureType; }

    virtual float AchievedValue() const = 0;  // seconds or points
    virtual float TargetValue() const = 0;
};

class ChallengeGameplayProcessBase : public Component, public IActivityStart {
public:
    using Attempt = std::shared_ptr<ChallengeAttemptBase>;

    // Every kind raises these with attempts of its own. A cancelled attempt ends without a result: with none.
    Event<Attempt> OnAttemptStarted;
    Event<Attempt, ChallengeAttemptEndAction> OnAttemptEnded;

    const Ref<::ChallengeDefinition>& ChallengeDefinition() const { return _challengeDefinition; }
    const ActivityDefinition* Activity() const override { return _challengeDefinition.Get(); }
    PosAndRot GetFastTravelLocation() const override = 0;

    virtual void Setup(const Ref<ContractChallenge>& contractChallenge, std::shared_ptr<const ICarProvider> carProvider,
                       const Ref<GameServerClient>& gameServerClient);
    virtual void CleanUp();  // a running attempt is cancelled
    virtual void SetVisibility(bool visible);
    void SetMinimapIconVisible(bool visible) { _minimapIcon.SetVisible(visible); }
    // Between the player's wish and OnAttemptStarted.
    virtual bool IsAttemptBeginning() const { return false; }
    FIELDS(ChallengeGameplayProcessBase, _challengeDefinition)

protected:
    // Runs attempts one at a time: who asks for another meanwhile gets none. Each ends with OnAttemptEnded.
    Task<> Perform(std::function<Task<>(CancelToken ct)> attempt);
    bool AttemptActive() const { return _attemptActive; }
    CarManager& Car() const { return _carProvider->ActiveCar(); }
    bool HasCar() const { return _carProvider->HasActiveCar(); }

    Ref<::ChallengeDefinition> _challengeDefinition;
    Ref<ContractChallenge> _contractChallenge;
    Ref<GameServerClient> _gameServerClient;
    std::shared_ptr<const ICarProvider> _carProvider = std::make_shared<EmptyCarProvider>();

private:
    ActivityIcon _minimapIcon;
    bool _attemptActive = false;
    CancelOnDisposeCts _attemptCts;
};
