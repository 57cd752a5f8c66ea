#include "challenges/kinds/PortalChallengeProcess.h"

void PortalChallengeProcess::Setup(const Ref<ContractChallenge>& contractChallenge,
                                   std::shared_ptr<const ICarProvider> carProvider,
                                   const Ref<GameServerClient>& gameServerClient) {
    ChallengeGameplayProcessBase::Setup(contractChallenge, std::move(carProvider), gameServerClient);
    _visualiserRoots.Show(contractChallenge->Contract->Color);
}

PosAndRot PortalChallengeProcess::GetFastTravelLocation() const {
    return {_startLocation->Position() - 5.0f * _startLocation->ForwardAxis(), _startLocation->Rotation()};
}

void PortalChallengeProcess::CleanUp() {
    ChallengeGameplayProcessBase::CleanUp();
    ClosePortalScreen();
}

void PortalChallengeProcess::SetVisibility(bool visible) {
    ChallengeGameplayProcessBase::SetVisibility(visible);
    ClosePortalScreen();
}

void PortalChallengeProcess::Update() {
    const bool isNear = !AttemptActive() && HasCar() &&
                        glm::distance(Car().Rigidbody().Position(), _startLocation->Position()) < _activationRange;
    isNear ? OpenPortalScreen() : ClosePortalScreen();
}

void PortalChallengeProcess::OpenPortalScreen() {
    if (std::exchange(_screenOpen, true)) return;
    _portalScreenInstance = &ChallengePortalScreen::Instantiate(_gameServerClient->GameData(), _contractChallenge);
    _portalScreenInstance->OnPlayClick.Add(
        this, [this] { Perform([this](CancelToken ct) { return LeaveStart(std::move(ct)); }).Forget(); });
}

void PortalChallengeProcess::ClosePortalScreen() {
    if (!std::exchange(_screenOpen, false)) return;
    DisposeDestroyAsync(_portalScreenInstance).Forget();
    _portalScreenInstance = {};
}

void PortalChallengeProcess::ShowStart(bool isShown) {
    for (const auto& root : _startVisualiserRoots)
        if (root) root->SetActive(isShown);
}

Task<> PortalChallengeProcess::LeaveStart(CancelToken ct) {
    const auto& step = _challengeDefinition->ChallengeType()->InstructionsTutorialStep;
    const bool showInstructions = _gameServerClient->GameData().Tutorial().NeedsToCompleteStep(step);
    _gameServerClient->CompleteTutorialStep(step).Forget();
    const Scope startComesBack([this] { ShowStart(true); });
    {
        const RuntimeSetupCleanUpScope leaving([this] { _isLeavingStart = true; }, [this] { _isLeavingStart = false; });
        co_await AttemptSteps::InTheDark(&Car(), [this] {
            ShowStart(false);
            return Finished();
        });
    }
    ThrowIfCancelled(ct);
    co_await PerformAttempt(showInstructions, ct);
}
