// Everything that can be changed about the car, by its kinds. A kind has a mark where the car has new items for it.
#pragma once
#include "customisation/HubScreen.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/QvrButton.h"

class CustomiseHomeScreen final : public HubScreen {
public:
    // Exit leaves and Reload asks for this screen again; the others each lead to a request of
    // their own. CustomisationProcess::Do has a case for each, so a new value needs one there too,
    // or it ends in the exception.
    enum class Result { Exit, Mods, Wheels, BasePaint, Livery, Badges, Neons, Stance, Upgrades, Reload };
    static Task<Result> Show(Ref<GameServerClient> gameServerClient, Ref<GarageState> garageState, CancelToken ct);

    // Show takes the first value raised as the outcome of the visit.
    Event<Result> OnActionSelected;
    FIELDS_OF_DERIVED(CustomiseHomeScreen, AnimatedScreen, _modsNewAlert, _modsButton, _wheelNewAlert, _wheelButton,
                      _paintExpandAnimationState, _paintExpandNewAlert, _paintExpandButton, _basePaintNewAlert,
                      _basePaintButton, _liveryNewAlert, _liveryButton, _badgesButton, _neonsNewAlert, _neonsButton,
                      _tuningExpandAnimationState, _tuningNewAlert, _tuningExpandButton, _stanceNewAlert, _stanceButton,
                      _upgradesNewAlert, _upgradesButton, _unlockAllItems, _cameraOffset)

private:
    // Setup is private, and this lets CustomisationScreen reach it.
    friend CustomisationScreen;
    void Setup();
    void LinkButtons();
    void ShowNewAlerts(const CarNewAlerts& alerts);
    // The order of the arguments matters: the first group is flipped, the second is closed
    // whatever its state.
    void Toggle(IntroOutroAnimationState& group, IntroOutroAnimationState& other);
    void Select(Result result);
    void CloseGroups();
    // Tells the header bar's back handler whether the press ended the visit.
    BackAction Leave();
    Task<> UnlockAllItems();

    // The marks on the two expand buttons are derived from the kinds inside their groups, not from
    // items of their own.
    Ref<SceneObject> _modsNewAlert, _wheelNewAlert, _paintExpandNewAlert, _basePaintNewAlert, _liveryNewAlert,
        _neonsNewAlert, _tuningNewAlert, _stanceNewAlert, _upgradesNewAlert;
    Ref<QvrButton> _modsButton, _wheelButton, _paintExpandButton, _basePaintButton, _liveryButton, _badgesButton,
        _neonsButton, _tuningExpandButton, _stanceButton, _upgradesButton, _unlockAllItems;
    // Toggle keeps at most one of them showing.
    IntroOutroAnimationState _paintExpandAnimationState, _tuningExpandAnimationState;
    // Setup hands it to the garage camera as its offset target.
    CameraFramingPlacementPair _cameraOffset;
};
