// A build that another player has shared: whose it is, and a way to take it over.
#pragma once
#include "garage/GarageState.h"
#include "store/CarDetailDisplay.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"

class BuildViewScreen final : public AnimatedScreen {
public:
    enum class Result { Close, CopyBuild };
    static Task<Result> Show(BuildShareDto buildShare, Ref<GarageState> garageState, CancelToken ct);

    Event<Result> OnActionSelected;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(BuildViewScreen, AnimatedScreen, _copyBuildButton, _sharedByText, _statsViewsText,
                      _statsSharedTimeAgoText, _carDetailDisplay, _offsetTarget, _sharedByFormatted)

private:
    void Setup(const BuildShareDto& buildShare, GarageState& garageState);
    Ref<QvrButton> _copyBuildButton;
    Ref<Label> _sharedByText, _statsViewsText, _statsSharedTimeAgoText;
    Ref<CarDetailDisplay> _carDetailDisplay;
    CameraFramingPlacementPair _offsetTarget;
    Ref<LocalizedString> _sharedByFormatted;
    Scope _headerShowReq;
};
