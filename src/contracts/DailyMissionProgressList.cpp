/*
 * Shows a row for each mission of the day and keeps it up to date. The list listens for a new set
 * of missions and then builds all rows again, while each row listens to its own mission and
 * redraws only itself. Setup comes first and CleanUp last.
 */
#include "contracts/DailyMissionProgressList.h"

#include "foundation/InstancingStage.h"
#include "foundation/ui/TextLocalizer.h"

REGISTER_TYPE(DailyMissionProgress);
REGISTER_TYPE(DailyMissionProgressList);

void DailyMissionProgress::Setup(const Ref<Mission>& mission) {
    _boundMission = mission;
    _onChange = mission->OnChange.Subscribe([this](const auto&) { Show(); });
    Show();
}

void DailyMissionProgress::Show() const {
    TextLocalizerUtility::Localize(*_missionPrimary, _boundMission->MissionDefinition->Title);
    // With a current value of 3 and a target of 5 this reads "3/5".
    _missionProgress->SetText(fmt::format("{}/{}", _boundMission->Current(), _boundMission->Target()));
    for (const auto& object : _visibleWhenComplete) object->SetActive(_boundMission->Completed());
    for (const auto& object : _visibleWhenIncomplete) object->SetActive(!_boundMission->Completed());
}

void DailyMissionProgressList::Setup(const GameData& gameData) {
    _boundGameData = &gameData;
    // The template itself must not be seen as a row; only its copies are.
    _dailyMissionProgressTemplate->Owner().SetActive(false);
    _onRefreshed = gameData.DailyMissions().OnDailyMissionsRefreshed.Subscribe([this] { BuildRows(); });
    BuildRows();
}

void DailyMissionProgressList::CleanUp() {
    // Ended before the rows go, so that no refresh can build new ones afterwards.
    _onRefreshed.End();
    DestroyRows();
}

void DailyMissionProgressList::BuildRows() {
    DestroyRows();
    for (const auto& mission : _boundGameData->DailyMissions().Missions())
        InstancingStage::InstantiateUiTemplate(*_dailyMissionProgressTemplate, [&](DailyMissionProgress& row) {
            row.Setup(mission);
            _dailyMissionProgressInstances.emplace_back(&row);
        });
}

void DailyMissionProgressList::DestroyRows() {
    // The list is emptied before the first row is destroyed, and rows that are already gone are
    // skipped.
    for (const auto& row : std::exchange(_dailyMissionProgressInstances, {}))
        if (row) Destroy(&row->Owner());
}
