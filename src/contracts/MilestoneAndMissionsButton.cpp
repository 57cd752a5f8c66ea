/*
 * Makes the button and keeps its alert in step with the player's missions and milestones. Setup
 * subscribes one refresh to every source of change and runs it once for the state at the start.
 * RefreshUi works out the alert anew each time and keeps no count.
 */
#include "contracts/MilestoneAndMissionsButton.h"

#include "foundation/InstancingStage.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(MilestoneAndMissionsButton);

MilestoneAndMissionsButton& MilestoneAndMissionsButton::Instantiate(const GameData& gameData) {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().MilestoneAndMissionsButton.Get(),
                                          [&](MilestoneAndMissionsButton& copy) { copy.Setup(gameData); });
}

void MilestoneAndMissionsButton::Setup(const GameData& gameData) {
    _boundGameData = &gameData;
    auto& missions = gameData.DailyMissions();
    // Takes any arguments and ignores them, so one handler fits events that pass different things.
    const auto refresh = [this](const auto&...) { RefreshUi(); };
    _subscriptions.push_back(missions.OnDailyMissionsRefreshed.Subscribe(refresh));
    _subscriptions.push_back(missions.OnAnyMissionChanged.Subscribe(refresh));
    for (const auto& milestone : gameData.Milestones())
        _subscriptions.push_back(milestone->OnChange.Subscribe(refresh));
    RefreshUi();
}

void MilestoneAndMissionsButton::RefreshUi() {
    // A completed mission counts only until it is collected; one milestone that can level up is
    // enough by itself.
    _rewardsAlertRoot->SetActive(
        std::ranges::any_of(_boundGameData->DailyMissions().Missions(),
                            [](const auto& mission) { return mission->Completed() && !mission->Collected(); }) ||
        std::ranges::any_of(_boundGameData->Milestones(),
                            [](const auto& milestone) { return milestone->IsReadyToLevelUp(); }));
}

void MilestoneAndMissionsButton::OnEnable() {
    // Reads the alert object and no game data. The sheen plays when the button is enabled with the
    // alert on, not when a refresh turns it on.
    if (_rewardsAlertRoot->ActiveSelf()) _sheen->Play();
}
