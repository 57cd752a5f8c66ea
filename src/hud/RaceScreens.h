// The screens around a race: its name, the two drivers, the lights, the finish and the results.
#pragma once
#include "backend/GameServerClient.h"
#include "driving/RaceRunnerBase.h"
#include "engine/controls/Focus.h"
#include "foundation/DestroyOnDispose.h"
#include "foundation/Seconds.h"
#include "model/RaceScore.h"
#include "model/player/Contract.h"
#include "ui/AnimatedScreen.h"

// Declares what the player sees from the naming of the race to its results. Countdown, face-off
// and finish are tasks to await, which end with the start, with the player's choice and with the
// banner gone; intro, backdrop and results are handed back as references. Face-off and results
// have builders, through which their drivers are put together step by step. The results screen can
// come up while others still drive: it begins with an undetermined result,
// ShowPlayerResultAndActions brings the outcome later, and clicks leave through its four events.
class ActivityTitle;
class AudioClip;
class BeautyCameraController;
class ContractColorSet;
class DriverRaceResultDisplay;
class Label;
class QvrButtonBase;
class QvrCurrencyButton;
class QvrHoldToSkipButton;

// Three lights, a second each. It completes with the start, and leaves by itself.
class CountdownScreen final : public Component {
public:
    static Task<> Show();
    // The optional stays empty until Awake, so merely constructing the object opens no steering
    // scope. It is a member, so the scope closes at the latest when the screen is destroyed,
    // however the countdown ended.
    void Awake() override { _driving.emplace(); }
    FIELDS(CountdownScreen, _lights, _outro, _countdownSound)

private:
    void SwitchLights(bool on) const;
    Task<> Leave();
    std::vector<Ref<SceneObject>> _lights;
    Ref<AnimationSequence> _outro;
    Ref<AudioClip> _countdownSound;
    std::optional<SteeringScope> _driving;  // the cars stand, but who presses too early gives up no race
};

// Names the race while its cars are shown.
class RaceIntroScreen final : public Component, public IRuntimeDestroyOnDispose {
public:
    static RaceIntroScreen& Instantiate(const Ref<RaceDefinition>& raceDefinition, ContractColor color);
    Event<>& OnSkip() const;
    FIELDS(RaceIntroScreen, _raceType, _holdToSkipButton, _animation, _contractColorSet)

private:
    Ref<ActivityTitle> _raceType;
    Ref<QvrHoldToSkipButton> _holdToSkipButton;
    Ref<AnimationSequence> _animation;
    Ref<ContractColorSet> _contractColorSet;
};

enum class RaceFaceOffResult { Race, PhotoMode };

// Both drivers beside their cars, before the race. It ends with what the player chose.
class RaceFaceOffScreenBuilder {
public:
    Ref<::GameServerClient> GameServerClient;
    Ref<::ContractRace> ContractRace;
    std::string PlayerName;
    Flair PlayerFlair = Flair::None;
    CarBuild PlayerCarBuild;
    // Tells a missing opponent from one with an empty name and no flair, which the defaults below
    // would look like.
    bool HasOpponent = false;
    std::string OpponentName;
    Flair OpponentFlair = Flair::None;
    CarBuild OpponentCarBuild;
    bool ShowInstructionsAutomatically = false;  // the help comes first
    Ref<BeautyCameraController> CameraController;

    static RaceFaceOffScreenBuilder Create(const Ref<::GameServerClient>& gameServerClient,
                                           const Ref<::ContractRace>& contractRace,
                                           const Ref<BeautyCameraController>& cameraController, std::string playerName,
                                           Flair playerFlairs, CarBuild playerCarBuild);
    RaceFaceOffScreenBuilder& WithOpponent(std::string opponentName, Flair opponentFlair, CarBuild carBuild);
    RaceFaceOffScreenBuilder& AutoShowInstructions() { return ShowInstructionsAutomatically = true, *this; }
    Task<RaceFaceOffResult> Show(CancelToken ct) const;
};

class RaceFinishedScreen final : public Component, public IRuntimeDestroyOnDispose {
public:
    static Task<> Show(bool hasGivenUp = false);  // until the banner is gone
    FIELDS(RaceFinishedScreen, _introOutroAnim, _arrivalSound)

private:
    Ref<AnimationSequence> _introOutroAnim;
    Ref<AudioClip> _arrivalSound;
};

class RaceResultsBackdropScreen final : public Component, public IRuntimeDestroyOnDispose {
public:
    static RaceResultsBackdropScreen& Instantiate();
    FIELDS(RaceResultsBackdropScreen, _introAnimation)

private:
    Ref<AnimationSequence> _introAnimation;
};

// Undetermined stands for a race whose outcome is still open, and is what the results screen
// starts with.
enum class PlayerResult { Undetermined, Won, Lost, Forfeit };

// Name, flair and car are held by value, while the runner is a Ref to the one that drives, so that
// its progress can still be followed as the race goes on.
struct RaceParticipant {
    std::string Name;
    ::Flair Flair = ::Flair::None;
    bool IsYou = false;
    CarBuild Car;
    Ref<::RaceRunnerBase> RaceRunner;
};

class RaceResultsScreen;

class RaceResultsScreenBuilder {
public:
    ::ScoreType ScoreType = ::ScoreType::Time;
    Ref<::ContractRace> ContractRace;
    std::vector<RaceParticipant> Participants;
    // Needed beside RemainingTime because zero is a time too: without it, no time left and no
    // limit would look alike.
    bool HasRemainingTime = false;
    TimeSpan RemainingTime{0};  // for those who still drive

    static RaceResultsScreenBuilder Create(const Ref<::ContractRace>& contractRace, ::ScoreType scoreType) {
        RaceResultsScreenBuilder builder;
        builder.ContractRace = contractRace;
        builder.ScoreType = scoreType;
        return builder;
    }
    // Sets the flag along with the time, even for a time of zero; setting RemainingTime alone
    // would leave HasRemainingTime false.
    RaceResultsScreenBuilder& WithRemainingTime(TimeSpan remainingTime) {
        return HasRemainingTime = true, RemainingTime = remainingTime, *this;
    }
    RaceResultsScreenBuilder& AddParticipant(RaceParticipant participant) {
        return Participants.push_back(std::move(participant)), *this;
    }
    // Appends copies behind those already there: after one AddParticipant, a list of three makes
    // four. The list must not be this builder's own Participants, as a vector cannot insert a
    // range of itself.
    RaceResultsScreenBuilder& AddParticipants(const std::vector<RaceParticipant>& participants) {
        return Participants.insert(Participants.end(), participants.begin(), participants.end()), *this;
    }
    RaceResultsScreen& Instantiate() const;
};

class RaceResultsScreen final : public AnimatedScreen {
public:
    static RaceResultsScreen& Instantiate(const RaceResultsScreenBuilder& builder);

    Event<> RetryClick, QuitClick, ContinueClick, ForfeitClick;
    void ShowPlayerResultAndActions(PlayerResult result);  // once it is known

    void Update() override;
    FIELDS_OF_DERIVED(RaceResultsScreen, AnimatedScreen, _retryButton, _quitButton, _continueButton, _forfeitButton,
                      _driverRaceResultDisplayTemplate, _scoreTypeColumnHeaderText, _raceStateText, _remainingTimeRoot,
                      _remainingTimeText, _raceStateSheen, _youWonRoot, _youLostRoot, _youForfeitRoot, _wonActionsRoot,
                      _lostActionsRoot, _undeterminedActionsRoot, _wonActionsIntroAnimation, _lostActionsIntroAnimation,
                      _undeterminedActionsIntroAnim, _raceStateRaceInProgress, _raceStateRaceFinished, _scoreTypeScore,
                      _scoreTypeTime)

private:
    // Says whether the race goes on, not how it went: the player's outcome is kept separately in
    // _playerResult.
    enum class RaceState { RaceInProgress, RaceFinished };
    // Holds a participant and its row together, so that reordering _drivers cannot give one driver
    // the display of another.
    struct Driver {
        RaceParticipant Participant;
        Ref<DriverRaceResultDisplay> Display;
    };
    void Setup(const RaceResultsScreenBuilder& builder);
    void ShowRemainingTime();
    void ShowStandings();
    void UpdateRaceState(RaceState state);

    Ref<QvrCurrencyButton> _retryButton;
    Ref<QvrButtonBase> _quitButton, _continueButton, _forfeitButton;
    Ref<DriverRaceResultDisplay> _driverRaceResultDisplayTemplate;
    Ref<Label> _scoreTypeColumnHeaderText, _raceStateText;
    Ref<SceneObject> _remainingTimeRoot;
    Ref<Label> _remainingTimeText;
    Ref<AnimationSequence> _raceStateSheen;
    Ref<SceneObject> _youWonRoot, _youLostRoot, _youForfeitRoot;
    Ref<SceneObject> _wonActionsRoot, _lostActionsRoot, _undeterminedActionsRoot;
    Ref<AnimationSequence> _wonActionsIntroAnimation, _lostActionsIntroAnimation, _undeterminedActionsIntroAnim;
    Ref<LocalizedString> _raceStateRaceInProgress, _raceStateRaceFinished, _scoreTypeScore, _scoreTypeTime;

    std::vector<Driver> _drivers;  // the first of them leads
    ScoreType _scoreType = ScoreType::Time;
    RaceState _raceState = RaceState::RaceInProgress;
    bool _hasRemainingTime = false;
    // Means something just while _hasRemainingTime is set. It is in Seconds, whereas the builder
    // carries a TimeSpan, so the value has to be converted on the way in.
    Seconds _remainingTime;
    PlayerResult _playerResult = PlayerResult::Undetermined;
};
