#include "customisation/parts/UpgradeScreen.h"

#include "customisation/CustomisationProcess.h"
#include "gamedata/GameDatabase.h"
#include "model/PerformanceRankUtility.h"

REGISTER_TYPE(UpgradeScreen);

Task<CustomisationProcess::BaseNavReq> CustomisationProcess::Do(UpgradeNavReq, CancelToken ct) {
    auto& screen = UpgradeScreen::Instantiate(_gameServerClient, _garageState);
    MarkAsSeen(GameDatabase::GetAllElements<UpgradeDefinition>());
    const auto isInstalled = [this](const auto& upgrade) {
        return ListUtility::IndexOf(Build().InstalledUpgradeDefinitions, upgrade) >= 0;
    };
    screen.OnUpgradeInstallClick.Add(this, [=, this](const auto& upgrade) {
        if (!isInstalled(upgrade))
            Apply([&](CarBuild& build) { build.InstalledUpgradeDefinitions.push_back(upgrade); });
    });
    screen.OnUpgradeUninstallClick.Add(this, [=, this](const auto& upgrade) {
        if (isInstalled(upgrade))
            Apply([&](CarBuild& build) {
                auto& upgrades = build.InstalledUpgradeDefinitions;
                upgrades.erase(std::ranges::find(upgrades, upgrade));
            });
    });
    co_await UntilDone(&screen, {}, ct);
    co_return HomeNavReq{};
}

UpgradeScreen& UpgradeScreen::Instantiate(const Ref<GameServerClient>& gameServerClient,
                                          const Ref<GarageState>& garageState) {
    return Open(CommonTemplates::Ui().UpgradeScreen, gameServerClient, garageState);
}

void UpgradeScreen::Setup() {
    using enum ItemDisplayFeatures;
    _upgradeInspectorTemplate->Owner().SetActive(false);
    _breakTemplate->Owner().SetActive(false);
    _carDetailDisplay->SetupForCarBuild(Build());
    if (_focusSlot)
        LookAt(_focusSlot, _cameraOffsetFrom, _cameraOffsetTo);
    else
        Frame(_cameraOffsetTo);
    _queryResolver = std::make_shared<CustomisationQueryResolver>(Session(), _gameServerClient->GameData(),
                                                                  New | Locked | Cost | Equipped);
    for (const auto& upgrade : UpgradesInOrder()) {
        if (!_spawnedInspectors.empty()) InstancingStage::InstantiateUiTemplate(*_breakTemplate);
        AddInspector(upgrade);
    }
    Appear();
}

// What the car has, then what it can have soonest. Contracts count by the level that the upgrade is meant for.
std::vector<Ref<UpgradeDefinition>> UpgradeScreen::UpgradesInOrder() const {
    const auto& car = *Build().CarDefinition;
    const auto soonness = [&](const auto& upgrade) {
        const auto& entry = *CarItems::GetItemCompatibility(car, upgrade);
        if (entry.AcquireMethod == ItemAcquireMethod::IncludedWithCarPurchase) return -1;
        if (entry.AcquireMethod == ItemAcquireMethod::Blackmarket) return std::numeric_limits<int>::max();
        return entry.RewardPoolInclusionCarLevelIndex;
    };
    return ListUtility::OrderBy(CarItems::GetAllCompatibleItems<UpgradeDefinition>(car), [&](const auto& upgrade) {
        return std::tuple(!_queryResolver->IsOwned(upgrade), soonness(upgrade), upgrade->AssetName());
    });
}

void UpgradeScreen::AddInspector(const Ref<UpgradeDefinition>& upgrade) {
    auto& inspector = InstancingStage::InstantiateUiTemplate(*_upgradeInspectorTemplate, [&](UpgradeInspector& copy) {
        copy.Setup(&EditedCar(), _gameServerClient, upgrade, _queryResolver);
        copy.OnItemsUnlocked.Add(this, [this] { RefreshInspectors(); });
        copy.OnInstallClick.Add(this, [=, this] {
            OnUpgradeInstallClick(upgrade);
            RefreshInspectors();
        });
        copy.OnUninstallClicked.Add(this, [=, this] {
            OnUpgradeUninstallClick(upgrade);
            RefreshInspectors();
        });
    });
    _spawnedInspectors.emplace_back(&inspector);
}

void UpgradeScreen::RefreshInspectors() {
    constexpr float seconds = 0.4f;
    for (const auto& inspector : _spawnedInspectors) inspector->RefreshUi();
    _rankDisplay->RunTo(PerformanceRankUtility::CalculatePerformanceRank(Build()), seconds).Play();
}
