// A build that another player has shared: whose it is, and a way to take it over.
#pragma once
#include "garage/GarageState.h"
#include "garage/SharedThingScreen.h"
#include "store/CarDetailDisplay.h"
#include "ui/QvrButton.h"

class BuildViewScreen final : public SharedThingScreen {
public:
    enum class Result { Close, CopyBuild };
    static Task<Result> Show(BuildShareDto buildShare, Ref<GarageState> garageState, CancelToken ct);

    Event<Result> OnActionSelected;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(BuildViewScreen, SharedThingScreen, _copyBuildButton, _carDetailDisplay, _offsetTarget)

private:
    void Setup(const BuildShareDto& buildShare, GarageState& garageState);
    Ref<QvrButton> _copyBuildButton;
    Ref<CarDetailDisplay> _carDetailDisplay;
    CameraFramingPlacementPair _offsetTarget;
    Scope _headerShowReq;
};
