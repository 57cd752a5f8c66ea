#include "customisation/parts/UpgradeInspector.h"

#include "backend/GameServerClient.h"
#include "store/PartDisplays.h"

REGISTER_TYPE(UpgradeInspector);

void UpgradeInspector::Setup(const Ref<Car>& car, const Ref<GameServerClient>& gameServerClient,
                             const Ref<UpgradeDefinition>& upgradeDefinition,
                             ItemDisplayQueryResolverRef queryResolver) {
    _car = car;
    _gameServerClient = gameServerClient;
    _upgradeDefinition = upgradeDefinition;
    _queryResolver = std::move(queryResolver);
    RefreshUi();
}

void UpgradeInspector::Awake() {
    _installButton->Button->OnClick().Add(this, [this] { OnInstallClick(); });
    _installButtonNoCost->OnClick().Add(this, [this] { OnInstallClick(); });
    _uninstallButton->OnClick().Add(this, [this] { OnUninstallClicked(); });
    _installRequirements->OnItemUnlocked.Add(this, [this] {
        OnItemsUnlocked();
        OnInstallClick();
    });
}

void UpgradeInspector::RefreshUi() {
    _upgradeDisplay->Setup(_upgradeDefinition, *_queryResolver);
    const bool isOwned = _queryResolver->IsOwned(_upgradeDefinition);
    const bool isFitted = isOwned && _queryResolver->IsEquipped(_upgradeDefinition);
    const bool hasCost = _queryResolver->ShowCost(_upgradeDefinition);
    if (!_wasFitted) _charge.InitToState(isFitted);
    _charge.SetState(isFitted);
    if (isFitted && !_wasFitted.value_or(true)) _answer->Play();
    _wasFitted = isFitted;
    _uninstallButton->Owner().SetActive(isFitted);
    _installButton->Owner().SetActive(isOwned && !isFitted && hasCost);
    _installButtonNoCost->Owner().SetActive(isOwned && !isFitted && !hasCost);
    _installButton->CurrencyDisplay->SetCurrencyBundle(_upgradeDefinition->InstallationCost());
    _installRequirements->Owner().SetActive(!isOwned);
    if (!isOwned) _installRequirements->Setup(_car, _upgradeDefinition, *_gameServerClient);
}
