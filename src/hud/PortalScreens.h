// What a portal asks a driver who comes near it. The screens only tell what was pressed.
#pragma once
#include "app/navigation/AprilFools.h"
#include "backend/GameServerClient.h"
#include "engine/assets/Assets.h"
#include "model/player/GameData.h"
#include "ui/AnimatedScreen.h"
#include "ui/Dialog.h"
#include "ui/QvrCurrencyButton.h"

class ActiveContractDisplay;
class ActivityTitle;
class ContractColorSet;
class RawImage;

// A race or a challenge, and the contract that it belongs to.
class ActivityPortalScreen : public AnimatedScreen {
public:
    Event<> OnPlayClick;

    // A task, so whoever disposes of the screen can wait for its closing.
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(ActivityPortalScreen, AnimatedScreen, _activityType, _completedRoot, _contractFailedRoot,
                      _playButton, _helpButton, _activeContractDisplay, _contractColorSets, _suddenDeathWarningPopup)

protected:
    // Declared without a body: a source that calls it with a new kind of activity needs the
    // definition in sight, or linking fails.
    template<class Activity>
    void Setup(const GameData& gameData, const Activity& activity);
    Ref<ActivityTitle> _activityType;

private:
    // The flag separates a sudden death attempt, for which there is a warning dialog, from a plain
    // one. As a task it can wait for the answer.
    Task<> Play(bool isSuddenDeath);
    Ref<SceneObject> _completedRoot, _contractFailedRoot;
    Ref<QvrButtonBase> _playButton, _helpButton;
    Ref<ActiveContractDisplay> _activeContractDisplay;
    std::vector<Ref<ContractColorSet>> _contractColorSets;
    DialogLocale _suddenDeathWarningPopup;
};

class RacePortalScreen final : public ActivityPortalScreen {
public:
    static RacePortalScreen& Instantiate(GameServerClient& client, const Ref<ContractRace>& contractRace);
    // The method hides the type of the same name inside this class, hence the :: before it.
    const Ref<::ContractRace>& ContractRace() const { return _contractRace; }
    QvrCurrencyButton& PlayButton() const { return *_priceButton; }
    FIELDS_OF_DERIVED(RacePortalScreen, ActivityPortalScreen, _priceButton)

private:
    // The base keeps its _playButton private and as a plain button, so the price needs a reference
    // of its own.
    Ref<QvrCurrencyButton> _priceButton;  // the one to play, without a price where the entry is paid
    Ref<::ContractRace> _contractRace;
};

class ChallengePortalScreen final : public ActivityPortalScreen {
public:
    static ChallengePortalScreen& Instantiate(const GameData& gameData, const Ref<ContractChallenge>& challenge);
    const Ref<::ContractChallenge>& ContractChallenge() const { return _contractChallenge; }
    FIELDS_OF_DERIVED(ChallengePortalScreen, ActivityPortalScreen)

private:
    Ref<::ContractChallenge> _contractChallenge;
};

class AprilFoolsCarEnterPortalScreen final : public AnimatedScreen {
public:
    static AprilFoolsCarEnterPortalScreen& Instantiate(const Ref<CarDefinition>& carDefinition);
    // One event serves both buttons; the mode it carries tells stock from modded.
    Event<AprilFools::DriveMode> OnDriveClicked;
    FIELDS_OF_DERIVED(AprilFoolsCarEnterPortalScreen, AnimatedScreen, _carIcon, _carName, _driveStock, _driveModded)

private:
    Ref<RawImage> _carIcon;
    Ref<Label> _carName;
    Ref<QvrButtonBase> _driveStock, _driveModded;
    // Owned by the screen, so that the texture is held as long as _carIcon may show it.
    HeldAsset<Texture> _loadedIcon;
};
