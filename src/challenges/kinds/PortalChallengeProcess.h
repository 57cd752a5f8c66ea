// A challenge that begins where the player presses play: a screen asks whoever comes near its start.
#pragma once
#include "challenges/ContractVisualisers.h"
#include "challenges/NearbyScreen.h"
#include "challenges/kinds/AttemptSteps.h"
#include "hud/PortalScreens.h"

class PortalChallengeProcess : public ChallengeGameplayProcessBase {
public:
    void Setup(const Ref<ContractChallenge>& contractChallenge, std::shared_ptr<const ICarProvider> carProvider,
               const Ref<GameServerClient>& gameServerClient) override;
    PosAndRot GetFastTravelLocation() const override;
    void CleanUp() override;
    void SetVisibility(bool visible) override;
    void Update() override;
    void OnDestroy() override { _screen.Close(); }
    bool IsAttemptBeginning() const override { return _isLeavingStart; }
    FIELDS_OF_DERIVED(PortalChallengeProcess, ChallengeGameplayProcessBase, _startLocation, _startVisualiserRoots,
                      _visualiserRoots, _activationRange)

protected:
    // From the first view of the start line to what the player wants in the end.
    virtual Task<> PerformAttempt(bool showInstructions, CancelToken ct) = 0;

    Ref<SceneObject> _startLocation;

private:
    ChallengePortalScreen& OpenScreen();
    void ShowStart(bool isShown);
    Task<> LeaveStart(CancelToken ct);

    std::vector<Ref<SceneObject>> _startVisualiserRoots;  // away while somebody drives
    ContractVisualisers _visualiserRoots;
    float _activationRange = 12;  // metres
    NearbyScreen<ChallengePortalScreen> _screen;
    bool _isLeavingStart = false;
};
