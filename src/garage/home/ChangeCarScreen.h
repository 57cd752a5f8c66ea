// The player's cars in a strip, and the chosen one in a few words. It only tells what the player does.
#pragma once
#include "garage/StageScreen.h"
#include "store/CarDetailDisplay.h"
#include "store/EarnableItemList.h"
#include "ui/QvrButton.h"

class ChangeCarScreenInspector final : public AnimatedScreen {
public:
    Event<>& OnDriveClick() const { return _driveButton->OnClick(); }
    void Setup(const CarBuild& carBuild, bool driveButtonVisible);
    FIELDS_OF_DERIVED(ChangeCarScreenInspector, AnimatedScreen, _carDetailDisplay, _driveButton)

private:
    Ref<CarDetailDisplay> _carDetailDisplay;
    Ref<QvrButton> _driveButton;
};

class ChangeCarScreen final : public StageScreen {
public:
    static ChangeCarScreen& Instantiate(const Ref<GameServerClient>& gameServerClient,
                                        const Ref<GarageState>& garageState);

    Event<Ref<CarDefinition>> OnSelectionChange, OnDriveClick;
    FIELDS_OF_DERIVED(ChangeCarScreen, AnimatedScreen, _carItemList, _carInspectorTemplate, _cameraOffset)

private:
    void Setup(const Ref<GameServerClient>& gameServerClient, const Ref<GarageState>& garageState);
    void OnCarSelected(const Ref<EarnableDefinition>& earnableDefinition);
    void CreateInspector();

    Ref<EarnableItemList> _carItemList;
    Ref<ChangeCarScreenInspector> _carInspectorTemplate;
    CameraFramingPlacementPair _cameraOffset;

    ItemDisplayQueryResolverRef _queryResolver;
    Ref<CarDefinition> _selection;
};

// A strip of the player's cars: by tier, and within one in the order in which they came.
EarnableItemListConfig OwnedCarList(const GameData& gameData, const Ref<CarDefinition>& selection,
                                    const ItemDisplayQueryResolverRef& queryResolver);
