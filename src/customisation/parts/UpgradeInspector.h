// One upgrade of a car: what it does, and the button that puts it in or takes it out. Where the car does not have it,
// the way to it stands there instead.
#pragma once
#include "contracts/UnlockRequirement.h"
#include "engine/core/Event.h"
#include "gamedata/items/UpgradeDefinition.h"
#include "store/ItemDisplayQueryResolver.h"
#include "ui/IntroOutroAnimationState.h"

class UpgradeDisplay;

class UpgradeInspector final : public Component {
public:
    Event<> OnItemsUnlocked, OnUninstallClicked, OnInstallClick;

    void Setup(const Ref<Car>& car, const Ref<GameServerClient>& gameServerClient,
               const Ref<UpgradeDefinition>& upgradeDefinition, ItemDisplayQueryResolverRef queryResolver);
    void RefreshUi();
    void Awake() override;
    FIELDS(UpgradeInspector, _upgradeDisplay, _installRequirements, _installButton, _installButtonNoCost,
           _uninstallButton, _charge, _answer)

private:
    Ref<UpgradeDisplay> _upgradeDisplay;
    Ref<UnlockRequirement> _installRequirements;
    Ref<QvrCurrencyButton> _installButton;
    Ref<QvrButton> _installButtonNoCost, _uninstallButton;
    IntroOutroAnimationState _charge;  // of a fitted one
    Ref<AnimationSequence> _answer;    // to being put in
    std::optional<bool> _wasFitted;
    Ref<Car> _car;
    Ref<GameServerClient> _gameServerClient;
    Ref<UpgradeDefinition> _upgradeDefinition;
    ItemDisplayQueryResolverRef _queryResolver;
};
