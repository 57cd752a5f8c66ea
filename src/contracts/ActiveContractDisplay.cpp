#include "contracts/ActiveContractDisplay.h"

#include "foundation/QvrTime.h"
#include "foundation/StringUtility.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "model/RewardUtility.h"

REGISTER_TYPE(ActiveContractDisplay);

void ActiveContractDisplay::Awake() {
    ContractDisplayBase::Awake();
    const auto forward = [this](const std::vector<Ref<Button>>& buttons, Event<>& event) {
        for (const auto& button : buttons) button->OnClick.Add(this, [&event] { event(); });
    };
    forward(_collectButtons, OnCollectClick);
    forward(_clearButtons, OnClearClick);
    forward(_clickButtons, OnClicked);
}

void ActiveContractDisplay::OnEnable() {
    if (_sheenOnEnableIfNonActiveState && _showingState != ContractState::Active) PlaySheen();
}

void ActiveContractDisplay::Setup(const ::GameData& gameData, const Ref<::Contract>& contract) {
    _boundContract = contract;
    _onContractChange = contract->OnChange.Subscribe([this](const auto&) { RefreshUi(false); });
    // Before the pips, which are copied with their colour.
    const auto wear = [&](ContractColorSet* colours) {
        if (!colours) return;
        colours->SetContractColor(contract->Color);
        colours->Apply();
    };
    wear(_contractColorSet.Get());
    const GameDataItemDisplayQueryResolver noMarks(gameData, contract->Car, ItemDisplayFeatures::None);
    Draw({&gameData, contract->Car, contract->Features, int(contract->Races().size()),
          int(contract->Challenges().size()), contract->Rewards, contract->Type == ContractType::Currency},
         noMarks);
    if (PrimaryReward()) wear(PrimaryReward()->Owner().GetComponent<ContractColorSet>());
    ShowRemainingTime();
    RefreshUi(true);
    if (_deactivateDarkenAnimation) _deactivateDarkenAnimation->Play(), _deactivateDarkenAnimation->Complete();
}

void ActiveContractDisplay::CleanUp() {
    if (!_boundContract) return;
    _onContractChange.End();
    _boundContract = {};
    Erase();
}

void ActiveContractDisplay::ShowRemainingTime() const {
    if (!_boundContract || !_remainingTimeText || _boundContract->Features.NoTimeLimit) return;
    const auto seconds = std::ceil(float(TotalSeconds(_boundContract->ExpiresAt - QvrTime::UtcNow())));
    _remainingTimeText->SetText(
        StringUtility::TimeSpanToDigitalString(std::chrono::seconds(std::int64_t(seconds)), true, true));
}

ActiveContractDisplay::CompletionToShow ActiveContractDisplay::Completion() const {
    if (_overriddenCompletion) return *_overriddenCompletion;
    const auto isCompleted = [](const auto& activity) { return activity->Completed(); };
    return {int(std::ranges::count_if(_boundContract->Races(), isCompleted)),
            int(std::ranges::count_if(_boundContract->Challenges(), isCompleted))};
}

void ActiveContractDisplay::RefreshUi(bool initialising) {
    if (_isLoading || !_boundContract) return;
    const auto completed = Completion();
    SetActivitiesCompleted(completed.Races, completed.Challenges, initialising);
    ShowState(_overriddenState.value_or(StateToShow{_boundContract->State(), _boundContract->FailureReason()}),
              initialising);
}

void ActiveContractDisplay::ShowState(const StateToShow& shown, bool initialising) {
    const bool isActive = shown.State == ContractState::Active;
    Show(_ownedRoot, (isActive || shown.State == ContractState::ReadyToCollect) && IsPartOwned());
    if (_sheen && std::exchange(_showingState, shown.State) != shown.State && !initialising) _sheen->Play();
    Show(_remainingTimeRoot, isActive && !_boundContract->Features.NoTimeLimit);
    if (_hideActivitiesIfNotInActiveState) Show(_activitiesRoot, isActive);
    for (const auto* roots :
         {&_activeRoots, &_completedRoots, &_readyToCollectRoots, &_failedDefeatedRoots, &_failedExpiredRoots})
        for (const auto& root : *roots) Show(root, false);
    if (const auto* roots = RootsOf(shown))
        for (const auto& root : *roots) Show(root, true);
}

bool ActiveContractDisplay::IsPartOwned() const {
    const auto reward = RewardUtility::GetMostImportantReward(_boundContract->Rewards);
    const auto* item = dynamic_cast<const CarItemReward*>(reward.get());
    return item && GameDataItemDisplayQueryResolver(*Shown().GameData, _boundContract->Car, ItemDisplayFeatures::Owned)
                       .ShowAsOwned(item->ItemDefinition);
}

const ActiveContractDisplay::Roots* ActiveContractDisplay::RootsOf(const StateToShow& shown) const {
    switch (shown.State) {
        case ContractState::Active:
            return &_activeRoots;
        case ContractState::ReadyToCollect:
            return &_readyToCollectRoots;
        case ContractState::Completed:
            return &_completedRoots;
        case ContractState::Failed:
            return shown.FailureReason == ContractFailureReason::Expired       ? &_failedExpiredRoots
                   : shown.FailureReason == ContractFailureReason::SuddenDeath ? &_failedDefeatedRoots
                                                                               : nullptr;
    }
    return nullptr;
}

void ActiveContractDisplay::OverrideState(ContractState state, ContractFailureReason failureReason, bool initialising) {
    _overriddenState = {state, failureReason};
    RefreshUi(initialising);
}

void ActiveContractDisplay::OverrideActivityCompletion(int numRacesCompleted, int numChallengesCompleted,
                                                       bool initialising) {
    _overriddenCompletion = {numRacesCompleted, numChallengesCompleted};
    RefreshUi(initialising);
}

RuntimeDisposeCallback ActiveContractDisplay::LoadingScope() {
    const auto set = [](ActiveContractDisplay& display, bool isLoading) {
        display._isLoading = isLoading;
        for (const auto& root : display._loadingRoots) Show(root, isLoading);
    };
    set(*this, true);
    return RuntimeDisposeCallback([self = Ref(this), set] {
        if (!self) return;
        set(*self, false);
        self->RefreshUi(false);
    });
}

void ActiveContractDisplay::PlaySheen() {
    if (_sheen) _sheen->Play();
}

Task<> ActiveContractDisplay::PlayClearAnimation() {
    return _clearAnimation ? UiAnimationUtility::PlaySmoothlyAsync(*_clearAnimation, DestroyToken()) : Finished();
}

void ActiveContractDisplay::SetDarkened(bool darkened) {
    const auto& [ending, beginning] = darkened ? std::tie(_deactivateDarkenAnimation, _activateDarkenAnimation)
                                               : std::tie(_activateDarkenAnimation, _deactivateDarkenAnimation);
    if (ending) ending->Kill();
    if (beginning) beginning->Play();
}
