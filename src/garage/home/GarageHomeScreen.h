// The garage's own screen: the car that is shown, how far it has come, its contracts, and every way on.
//
// The car on the screen becomes the active one a moment after the player has stopped leafing through the cars. What the
// player chooses meanwhile is answered as soon as the server knows.
#pragma once
#include "contracts/ActiveContractListDisplay.h"
#include "engine/audio/AudioClip.h"
#include "garage/GarageState.h"
#include "garage/home/RankGauge.h"
#include "garage/lobby/CruiseLobbyButton.h"
#include "store/CarDetailDisplay.h"
#include "ui/AnimatedScreen.h"

// Outsiders get the screen from Instantiate and hear from it through OnActionSelected. Two cars
// matter inside: _boundCar is the one on the screen, Player().ActiveCar() the one that the game
// data holds as active. They may differ for a while, and IsUpdatingActiveCar tells whether that
// gap is still open.
class GarageHomeScreen final : public AnimatedScreen {
public:
    // The level road and the cruise lobby have buttons on this screen but no value here.
    enum class Result {
        Play,
        Customise,
        ChangeCar,
        DebugTools,
        Settings,
        PhotoMode,
        QuitGame,
        ContractsActivateMode,
        ContractsRegularMode
    };
    // Only a Result goes out, with no car beside it. A listener that needs the car has to look in
    // the game data, and finds the shown one there only once the change of the active car is
    // through.
    Event<Result> OnActionSelected;

    // With a lobby's code it asks at once whether to join.
    static GarageHomeScreen& Instantiate(const Ref<GameServerClient>& gameServerClient,
                                         const Ref<GarageState>& garageState, const std::string& lobbyCodeToTryJoin);
    // The gauge must already be set up with the car's build, since it runs to the rank that its
    // Setup worked out. An unchanged rank may be passed too: RunFrom then returns at once.
    void RunRankFrom(int rank) const { _rankGauge->RunFrom(rank); }  // which the car had when the player left
    // The caller borrows a plain pointer and must not use it after the screen is gone.
    RectTransform* PlayButtonTransform() const { return _playButton->Owner().GetComponent<RectTransform>(); }

    void Update() override;
    Task<> PreDisposeDestroyAsync() override;
    // The list names the members declared before _boundCar and none from there on, which are the
    // running state. A new reference to a part of the screen belongs in both places.
    FIELDS_OF_DERIVED(GarageHomeScreen, AnimatedScreen, _carDetailDisplay, _rankGauge, _currentLevel, _xpProgress,
                      _enableAtFinalLevel, _disableAtFinalLevel, _disableWhenAllItemsOwned, _enableWhenAllItemsOwned,
                      _levelProgressSlider, _itemsOwned, _itemProgressSlider, _levelRoad, _cruiseLobbyButton,
                      _sheenCruiseLobbyButton, _activeContractListDisplay, _carDetailsSlideInLeft,
                      _carDetailsSlideInRight, _playButton, _customiseButton, _changeCarButton, _settingsButton,
                      _photoModeButton, _debugButton, _customiseNewAlert, _cycleCarLeft, _cycleCarRight,
                      _contractCompleteSound, NoOtherCars, LevelFormatted, QuitGameConfirmation, QuitGameButton,
                      CollectContractsWarning, CollectContractsButton, _cameraOffset, _cameraOffsetAtLobbies,
                      _cameraOffsetExitToPhotoMode, _cameraOffsetWhileChangingCars)

private:
    void Setup(const Ref<GameServerClient>& gameServerClient, const Ref<GarageState>& garageState,
               const std::string& lobbyCodeToTryJoin);
    void ListenToButtons();
    void RefreshCycleArrows();
    // Asks the client each time, so the screen keeps no reference of its own to the game data.
    // What comes back can be changed, although the method is const.
    GameData& Player() const { return _gameServerClient->GameData(); }

    void BindCar(const Ref<Car>& car);
    void ShowProgress();
    void ShowLevel(const LevelInfo& level);
    void ShowItems(const Car& car);
    void CycleCar(int step, AnimationSequence& slideIn);

    // The active car follows the one on the screen.
    bool IsUpdatingActiveCar() const { return Player().ActiveCar() != _boundCar || _activeCarUpdateInFlight; }
    void UpdateActiveCar();
    Task<> MakeBoundCarActive();
    // Starts the wait and lets it go, so a plain button handler can call it. The caller does not
    // learn when the result has gone out.
    void Return(Result result) { ReturnResultAfterWaitingForCarChange(result).Forget(); }
    Task<> ReturnResultAfterWaitingForCarChange(Result result);

    bool IsOnTop() const;
    Task<> AskToQuit();
    Task<> ChooseCruiseLobby();
    std::vector<Ref<Contract>> ContractsToCollect() const;
    Task<> AskToCollectContracts();
    // Static, with both parameters by value: the coroutine holds its own client and contracts and
    // needs nothing of the screen, which may be destroyed while it is suspended.
    static Task<> CollectAll(Ref<GameServerClient> gameServerClient, std::vector<Ref<Contract>> contracts);

    Ref<CarDetailDisplay> _carDetailDisplay;
    Ref<RankGauge> _rankGauge;
    Ref<Label> _currentLevel, _xpProgress;
    std::vector<Ref<SceneObject>> _enableAtFinalLevel, _disableAtFinalLevel, _disableWhenAllItemsOwned,
        _enableWhenAllItemsOwned;
    Ref<Slider> _levelProgressSlider;
    Ref<Label> _itemsOwned;
    Ref<Slider> _itemProgressSlider;
    Ref<QvrButton> _levelRoad;
    Ref<CruiseLobbyButton> _cruiseLobbyButton;
    Ref<AnimationSequence> _sheenCruiseLobbyButton;
    Ref<ActiveContractListDisplay> _activeContractListDisplay;
    Ref<AnimationSequence> _carDetailsSlideInLeft, _carDetailsSlideInRight;
    Ref<QvrButton> _playButton, _customiseButton, _changeCarButton, _settingsButton, _photoModeButton, _debugButton;
    Ref<SceneObject> _customiseNewAlert;
    Ref<QvrButtonBase> _cycleCarLeft, _cycleCarRight;
    Ref<AudioClip> _contractCompleteSound;
    Ref<LocalizedString> NoOtherCars, LevelFormatted, QuitGameConfirmation, QuitGameButton, CollectContractsWarning,
        CollectContractsButton;
    CameraFramingPlacementPair _cameraOffset, _cameraOffsetExitToPhotoMode, _cameraOffsetWhileChangingCars,
        _cameraOffsetAtLobbies;

    // Leafing from the active car to another makes IsUpdatingActiveCar true at once, before any
    // request is made. Leafing back makes it false again, unless a request is in flight.
    Ref<Car> _boundCar;
    Ref<GarageState> _garageState;
    Ref<GameServerClient> _gameServerClient;
    // SelectCruiseLobbyTypeScreen takes a blank code as none and asks nothing.
    std::string _lobbyCodeToTryJoin;
    Scope _backHandler;
    Subscription _carAdded;
    std::vector<Subscription> _carChanges;
    CameraFramingPlacementPair _defaultTarget;
    // Needed beside the comparison of the cars: if the player leafs back to the active car during
    // a request, the two match again, yet the update still counts as running while this is set.
    bool _activeCarUpdateInFlight = false;
    float _activeCarUpdateDebounceTimer = 0;  // seconds
};
