// The screens around a race: its name, the two drivers, the lights, the finish and the results.
#pragma once
#include "backend/GameServerClient.h"
#include "driving/RaceRunnerBase.h"
#include "foundation/DestroyOnDispose.h"
#include "model/player/Contract.h"
#include "ui/AnimatedScreen.h"

class BeautyCameraController;

// Three lights, a second each. It completes with the start, and leaves by itself.
class CountdownScreen {
public:
    static Task<> Show();
};

class RaceIntroScreen : public Component, public IRuntimeDestroyOnDispose {
public:
    static RaceIntroScreen& Instantiate(const Ref<RaceDefinition>& raceDefinition, ContractColor color);
    virtual Event<>& OnSkip() = 0;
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

class RaceFinishedScreen {
public:
    static Task<> Show();  // until the banner is gone
};

class RaceResultsBackdropScreen : public Component, public IRuntimeDestroyOnDispose {
public:
    static RaceResultsBackdropScreen& Instantiate();
};

enum class ScoreType {
    Points,  // more is better
    Time     // less is better: seconds
};
enum class PlayerResult { Undetermined, Won, Lost, Forfeit };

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
    bool HasRemainingTime = false;
    TimeSpan RemainingTime{0};  // for those who still drive

    static RaceResultsScreenBuilder Create(const Ref<::ContractRace>& contractRace, ::ScoreType scoreType) {
        RaceResultsScreenBuilder builder;
        builder.ContractRace = contractRace;
        builder.ScoreType = scoreType;
        return builder;
    }
    RaceResultsScreenBuilder& WithRemainingTime(TimeSpan remainingTime) {
        return HasRemainingTime = true, RemainingTime = remainingTime, *this;
    }
    RaceResultsScreenBuilder& AddParticipant(RaceParticipant participant) {
        return Participants.push_back(std::move(participant)), *this;
    }
    RaceResultsScreen& Instantiate() const;
};

class RaceResultsScreen final : public AnimatedScreen {
public:
    static RaceResultsScreen& Instantiate(const RaceResultsScreenBuilder& builder);

    Event<> RetryClick, QuitClick, ContinueClick, ForfeitClick;
    void ShowPlayerResultAndActions(PlayerResult result);  // once it is known
};
