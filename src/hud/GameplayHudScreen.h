// What is always there while driving: pedals and wheel for fingers, nitro, tricks, the minimap, the last chat lines.
//
//   const Scoped hud(GameplayHudScreenBuilder::Create(car).WithDistrict(district).Instantiate());
#pragma once
#include "cars/CarManager.h"
#include "foundation/DestroyOnDispose.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "model/player/ContractsInfo.h"
#include "realtime/IChatChannel.h"

class GameplayHudScreen;
class Minimap;

class GameplayHudScreenBuilder {
public:
    Ref<::CarManager> CarManager;
    Ref<::DistrictDefinition> DistrictDefinition;  // none: no minimap
    Ref<IChatChannel> ChatChannel;                 // none: no chat
    bool PhotoModeAccessible = false, QuickSettingsAccessible = false;
    Ref<::ContractsInfo> ContractsInfo;  // none: the minimap's edge tells nothing of them

    static GameplayHudScreenBuilder Create(const Ref<::CarManager>& carManager) {
        GameplayHudScreenBuilder builder;
        builder.CarManager = carManager;
        return builder;
    }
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
    static GameplayHudScreen& Instantiate(const GameplayHudScreenBuilder& builder);

    ::Minimap& Minimap() const;       // its OnClick and OnPhotoModeClick lead on
    Event<>& OnChatFeedOpen() const;  // the player wants to read all of it

    void PreDisposeDestroy() override;
};
