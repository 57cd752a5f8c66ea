// What is always there while driving: pedals and wheel for fingers, nitro, tricks, the minimap, the last chat lines.
//
//   const Scoped hud(GameplayHudScreenBuilder::Create(car).WithDistrict(district).Instantiate());
#pragma once
#include "cars/CarManager.h"
#include "foundation/DestroyOnDispose.h"
#include "foundation/Scopes.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "model/player/ContractsInfo.h"
#include "realtime/IChatChannel.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/PlayersHand.h"

class ActiveTrickListDisplay;
class AnimationSequence;
class CanvasGroup;
class ChatFeed;
class GameplayHudScreen;
class Minimap;
class NitroStateDisplay;
namespace Ui::Screens::Gameplay::Components {
class CarInput;
}

class GameplayHudScreenBuilder {
public:
    // The :: is needed in these fields because each bears the name of its type and would hide it.
    Ref<::CarManager> CarManager;
    Ref<::DistrictDefinition> DistrictDefinition;  // none: no minimap
    Ref<IChatChannel> ChatChannel;                 // none: no chat
    // Both flags go to the minimap's Setup, which is skipped without a district, so the quick
    // settings flag then has no effect. The photo flag also decides about _roomBelowButtons.
    bool PhotoModeAccessible = false, QuickSettingsAccessible = false;
    Ref<::ContractsInfo> ContractsInfo;  // none: the minimap's edge tells nothing of them

    // The car is the one thing that must be there: Setup dereferences it without a check, while
    // district, chat and contracts may be none.
    static GameplayHudScreenBuilder Create(const Ref<::CarManager>& carManager) {
        GameplayHudScreenBuilder builder;
        builder.CarManager = carManager;
        return builder;
    }
    // Like the other With methods it returns this very builder, so a chain on a temporary has to
    // reach Instantiate in the same statement.
    GameplayHudScreenBuilder& WithDistrict(const Ref<::DistrictDefinition>& district) {
        return DistrictDefinition = district, *this;
    }
    GameplayHudScreenBuilder& WithChat(const Ref<IChatChannel>& channel) { return ChatChannel = channel, *this; }
    GameplayHudScreenBuilder& WithContractStatusDisplay(const Ref<::ContractsInfo>& contracts) {
        return ContractsInfo = contracts, *this;
    }
    GameplayHudScreenBuilder& WithPhotoButton() { return PhotoModeAccessible = true, *this; }
    GameplayHudScreenBuilder& WithQuickSettingsButton() { return QuickSettingsAccessible = true, *this; }
    GameplayHudScreen& Instantiate() const;
};

class GameplayHudScreen final : public Component, public IRuntimeDestroyOnDispose {
public:
    using CarInputWidget = Ui::Screens::Gameplay::Components::CarInput;

    static GameplayHudScreen& Instantiate(const GameplayHudScreenBuilder& builder);

    // The reference is good only as long as the screen lives.
    CarInputWidget& CarInput() const { return *_carInput; }
    ::Minimap& Minimap() const { return *_minimap; }  // its OnClick and OnPhotoModeClick lead on

    void PreDisposeDestroy() override;
    void Update() override;
    FIELDS(GameplayHudScreen, _carInput, _nitroStateDisplays, _activeTrickListDisplay, _minimap, _chatFeed,
           _crossFadeSpeed, _touchControlsVisibleUi, _touchControlsHiddenUi, _roomBelowButtons, _chatAside)

private:
    void Setup(const GameplayHudScreenBuilder& builder);
    void OnInputControlPressed(std::string_view control);
    // An instant update jumps to the final alphas, otherwise they move by a share of the frame's
    // time. Only the two groups change, hence const.
    void UpdateAlphas(bool instant) const;
    void OnContractsInfoChange();
    Task<> ShowOutline();

    Ref<CarInputWidget> _carInput;
    std::vector<Ref<NitroStateDisplay>> _nitroStateDisplays;
    Ref<ActiveTrickListDisplay> _activeTrickListDisplay;
    Ref<::Minimap> _minimap;
    Ref<ChatFeed> _chatFeed;
    float _crossFadeSpeed = 5;  // shares a second
    // Faded against each other: as one goes to alpha 1, the other goes to 0.
    Ref<CanvasGroup> _touchControlsVisibleUi, _touchControlsHiddenUi;
    Ref<AnimationSequence> _roomBelowButtons;  // a race has one more below those of the minimap
    IntroOutroAnimationState _chatAside;       // while the header bar is there

    // Only the starting value. Afterwards a key or gamepad button clears it, and input on the
    // touch controls sets it again.
    bool _touchControlsVisible = PlayersHand::Holds() == Hand::Fingers;
    Subscription _anyButtonPressedHandle;
    // Kept beyond Setup because ShowOutline looks at the contracts again after its wait.
    Ref<::ContractsInfo> _contractsInfo;
    Subscription _onContractsInfoChange;
    // Takes the car's icon out of the shared MinimapIconCollection. Without that the entry would
    // outlast the HUD, along with its pointer to the car.
    RuntimeDisposeCallback _carMinimapIconEntry;
};
