/*
 * Lists milestones and daily missions as rows and lets the player collect their rewards. Setup
 * builds both lists and subscribes to the daily refresh, which rebuilds the missions alone;
 * milestone rows are built once and follow their own milestone. A click on either kind goes
 * through Collect, which hands the server call to the reward presentation, while Show waits for
 * OnBackClick.
 */
#include "contracts/MissionsAndMilestonesScreen.h"

#include "contracts/missions/MilestoneEntry.h"
#include "contracts/missions/MissionEntry.h"
#include "foundation/InstancingStage.h"
#include "foundation/ListUtility.h"
#include "foundation/QvrTime.h"
#include "foundation/StringUtility.h"
#include "shell/HeaderBar.h"
#include "shell/UiHelper.h"
#include "store/RewardGrant.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(MissionsAndMilestonesScreen);

Task<> MissionsAndMilestonesScreen::Show(Ref<::GameServerClient> gameServerClient, CancelToken ct) {
    co_await WithScopes([&](AsyncScopes& scopes) -> Task<> {
        auto& screen = scopes.Add(
            InstancingStage::InstantiateUi(CommonTemplates::Ui().MissionsAndMilestonesScreen.Get(),
                                           [&](MissionsAndMilestonesScreen& copy) { copy.Setup(*gameServerClient); }));
        return screen.OnBackClick.Next(ct);
    });
}

void MissionsAndMilestonesScreen::Setup(::GameServerClient& gameServerClient) {
    // Stored first, since both list methods, Collect and Update reach the game data through it.
    _gameServerClient = &gameServerClient;
    _milestoneEntryTemplate->Owner().SetActive(false);
    _missionEntryTemplate->Owner().SetActive(false);
    _onMissionsRefreshed =
        gameServerClient.GameData().DailyMissions().OnDailyMissionsRefreshed.Subscribe([this] { ListMissions(); });
    ListMilestones();
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .WithStoreButton()
                             .AddBackHandler([this] { OnBackClick(); })
                             .HidingAnyDynamicContent()
                             .ShowScope();
    ListMissions();
    // Comes last, so the rows are there when the intro begins.
    PlayIntro();
}

static ItemDisplayQueryResolverRef NoMarks(const GameData& gameData) {
    return std::make_shared<GameDataItemDisplayQueryResolver>(gameData, Ref<Car>(), ItemDisplayFeatures::None);
}

// Those that are furthest come first. Finished ones stay together, where the first of them stands.
void MissionsAndMilestonesScreen::ListMilestones() {
    auto& gameData = _gameServerClient->GameData();
    std::vector<Ref<Milestone>> milestones;
    for (const auto& milestone : gameData.Milestones()) milestones.emplace_back(milestone.get());
    // The key is the negated progress, so 0.9 comes before 0.2.
    milestones = ListUtility::OrderBy(std::move(milestones), [](const Ref<Milestone>& milestone) {
        return -milestone->LevelProgressAsPercent().Value0To1();
    });
    if (!milestones.empty()) {
        // The front one decides which group leads: finished A, open B, finished C becomes A, C, B,
        // while open B, finished A, open C becomes B, C, A. Within a group the order by progress
        // is kept.
        const bool first = milestones.front()->AllLevelsComplete();
        std::ranges::stable_partition(
            milestones, [first](const auto& milestone) { return milestone->AllLevelsComplete() == first; });
    }
    for (const auto& milestone : milestones) {
        if (!milestone->MilestoneDefinition->Visible) continue;
        InstancingStage::InstantiateUiTemplate(*_milestoneEntryTemplate, [&](MilestoneEntry& row) {
            row.Setup(milestone, NoMarks(gameData));
            // The row outlives a level, so the handler looks up the level's rewards at the click
            // and not when the row is made.
            row.OnCollectClick().Add(this, [this, milestone, entry = Ref<CollectableEntry>(&row)] {
                const auto& levels = milestone->MilestoneDefinition->Levels;
                if (milestone->AllLevelsComplete()) return;
                Collect(entry, levels[std::size_t(milestone->LevelIndex())].Rewards, [=, client = _gameServerClient] {
                    return client->CollectMilestone(milestone);
                }).Forget();
            });
        });
    }
}

void MissionsAndMilestonesScreen::ListMissions() {
    auto& gameData = _gameServerClient->GameData();
    // The list is emptied as its rows are destroyed and filled again below, so it holds just the
    // rows of the latest refresh.
    for (const auto& row : std::exchange(_missionEntryInstances, {})) Destroy(&row->Owner());
    for (const auto& mission : gameData.DailyMissions().Missions())
        InstancingStage::InstantiateUiTemplate(*_missionEntryTemplate, [&](MissionEntry& row) {
            _missionEntryInstances.emplace_back(&row);
            row.Setup(mission, NoMarks(gameData));
            row.OnCollectClick().Add(this, [this, mission, entry = Ref<CollectableEntry>(&row)] {
                Collect(entry, mission->Rewards(), [=, client = _gameServerClient] {
                    return client->CollectMission(mission);
                }).Forget();
            });
        });
}

// One that is being collected is left to it. Who leaves meanwhile is told of nothing but a refusal.
Task<> MissionsAndMilestonesScreen::Collect(Ref<CollectableEntry> entry, RewardList rewards,
                                            std::function<Task<>()> grant) {
    if (entry->IsLoading()) co_return;
    // Taken before the first await, so a second click meanwhile meets IsLoading and returns, and
    // change events leave the row as it is.
    auto loading = entry->LoadingScope();
    const auto& gameData = _gameServerClient->GameData();
    const Ref<Car> car = gameData.ActiveCar();
    const auto stages = RewardStageInput::GenerateStagesFromUnappliedRewards(rewards, gameData, car);
    const auto granted = RewardGrant::Present(
        RewardPresenterScreenBuilder::Create(gameData, stages).WithCarContext(car), std::move(grant), DestroyToken());
    co_await granted.Ended();
    // Comes before the outcome is examined, so that after a refusal too the row is unlocked and
    // redrawn from the current data.
    loading.Dispose();
    if (!co_await UiHelper::TryOrTell(granted)) co_return;
    const auto buttons = [this] {
        // Gathered when called and not in advance, as ListMissions may have replaced rows while
        // the rewards were shown.
        std::vector<Ref<Selectable>> all;
        for (auto* each : Owner().GetAllInChildren<CollectableEntry>()) all.emplace_back(&each->CollectButton());
        return all;
    };
    co_await HeaderBar::LeadKeysOn(buttons, DestroyToken());
}

void MissionsAndMilestonesScreen::Update() {
    // Worked out anew from the end time on each update, so the countdown does not drift.
    const auto left = _gameServerClient->GameData().DailyMissions().EndAt() - QvrTime::UtcNow();
    _dailyMissionsResetsIn->SetText(StringUtility::TimeSpanToDigitalString(left, true, true));
}

Task<> MissionsAndMilestonesScreen::PreDisposeDestroyAsync() {
    // Ended before the await, so that a refresh during the base's teardown does not list missions
    // on a screen that is closing.
    _onMissionsRefreshed.End();
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    _headerShowRequest.Dispose();
}
