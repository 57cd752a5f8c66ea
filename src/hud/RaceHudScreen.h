// What a race shows over the drive: its values, the standings, what was passed, what went wrong, and the way to give
// up.
#pragma once
#include "cars/CarManager.h"
#include "driving/RacePathEntityTracker.h"
#include "foundation/DestroyOnDispose.h"
#include "gamedata/activities/RaceDefinition.h"
#include "hud/RaceInfoDisplays.h"
#include "model/wire/ContractDto.h"
#include "ui/IntroOutroAnimationState.h"

// Collects what one race wants to see on its HUD in a builder, and declares the screen that is
// made from it. The values are given as functions, not as numbers, so a display can ask for the
// current one whenever it needs it. Start with Create, chain the With calls and end with
// Instantiate; the screen's static Instantiate and its private Setup both take such a builder.
// OnForfeit leads back from the screen to the race, while passed checkpoints come in through the
// shared notification controller.
class ActivityTitle;
class Button;
class ContractColorSet;
class RaceHudScreen;
class RaceInfoDisplay;
class RaceNotificationDisplay;
class RacePositionDisplay;
class TrackingProblemDisplay;

class RaceHudScreenBuilder {
public:
    // A plain pointer that owns nothing: the screen given to WithTemplate has to live until
    // Instantiate has been called.
    const RaceHudScreen* Template = nullptr;  // none: the one that all races have
    Ref<::RaceDefinition> RaceDefinition;
    Ref<::CarManager> CarManager;  // the player's
    ::ContractColor ContractColor = ::ContractColor::Orange;
    std::function<TrackingProblem()> TrackingProblemValueProvider;
    std::function<Vec3()> WayBackProvider;
    // A builder starts with a controller of its own, so there is one to follow even when a race
    // hands none in.
    RaceNotifications NotificationController = std::make_shared<RaceNotificationController>();
    RaceInfoDisplayConfig LapsInfoDisplay, TimeInfoDisplay, DistanceInfoDisplay, MarkersInfoDisplay;
    std::vector<RacePositionDisplayConfig> PositionDisplays;  // from the top

    // Returns by value, so a With call chained onto it gives a reference into a temporary. Finish
    // the chain with Instantiate in the same expression, or copy the result into a variable.
    static RaceHudScreenBuilder Create(const Ref<::RaceDefinition>& raceDefinition,
                                       const Ref<::CarManager>& carManager) {
        RaceHudScreenBuilder builder;
        builder.RaceDefinition = raceDefinition;
        builder.CarManager = carManager;
        return builder;
    }
    // The comma operator stores the colour first and then yields the builder, which is what lets
    // the calls be chained.
    RaceHudScreenBuilder& WithContractColor(::ContractColor color) { return ContractColor = color, *this; }
    RaceHudScreenBuilder& WithLapsInfoDisplay(std::function<int()> currentLapIndex, std::function<int()> totalLaps);
    RaceHudScreenBuilder& WithTimeInfoDisplay(std::function<TimeSpan()> valueProvider);
    RaceHudScreenBuilder& WithDistanceInfoDisplay(std::function<float()> distanceProvider);  // metres
    RaceHudScreenBuilder& WithMarkersInfoDisplay(std::function<int()> value, std::function<int()> maxValue);
    // Replaces the whole list of an earlier call instead of adding to it.
    RaceHudScreenBuilder& WithPositionDisplays(std::vector<RacePositionDisplayConfig> configs) {
        return PositionDisplays = std::move(configs), *this;
    }
    RaceHudScreenBuilder& WithTrackingProblemDisplay(std::function<TrackingProblem()> valueProvider,
                                                     std::function<Vec3()> wayBackProvider) {
        TrackingProblemValueProvider = std::move(valueProvider);
        return WayBackProvider = std::move(wayBackProvider), *this;
    }
    RaceHudScreenBuilder& WithNotificationController(RaceNotifications controller) {
        return NotificationController = std::move(controller), *this;
    }
    RaceHudScreenBuilder& WithTemplate(const RaceHudScreen& original) { return Template = &original, *this; }
    RaceHudScreen& Instantiate() const;
};

class RaceHudScreen final : public Component, public IRuntimeDestroyOnDispose {
public:
    static RaceHudScreen& Instantiate(const RaceHudScreenBuilder& builder);

    Event<> OnForfeit;

    void Update() override;
    FIELDS(RaceHudScreen, _forfeitButton, _activityType, _lapsInfoDisplay, _timeInfoDisplay, _markersInfoDisplay,
           _distanceInfoDisplay, _trackingProblemDisplay, _notification, _contractColorSet,
           _racePositionDisplayTemplate, _spaceBetweenDisplays, _speedToMoveDisplays, _positionDebounceTime,
           _hidePositionDisplays)

private:
    void Setup(const RaceHudScreenBuilder& builder);
    void SortAndArrangeDisplays(bool init);
    void ShowLead(const RacePositionDisplay& display, bool hadIt, bool hasIt) const;

    Ref<Button> _forfeitButton;
    Ref<ActivityTitle> _activityType;
    Ref<RaceInfoDisplay> _lapsInfoDisplay, _timeInfoDisplay, _markersInfoDisplay, _distanceInfoDisplay;
    Ref<TrackingProblemDisplay> _trackingProblemDisplay;
    Ref<RaceNotificationDisplay> _notification;
    Ref<ContractColorSet> _contractColorSet;
    Ref<RacePositionDisplay> _racePositionDisplayTemplate;
    float _spaceBetweenDisplays = 100, _speedToMoveDisplays = 10;
    float _positionDebounceTime = 0.5f;              // seconds
    IntroOutroAnimationState _hidePositionDisplays;  // while there is a problem to read

    // Starts empty, and an empty std::function throws when called, so test it first.
    std::function<TrackingProblem()> _trackingProblemValueProvider;
    std::vector<Ref<RacePositionDisplay>> _positionDisplayInstances;  // from the top
    float _debounceTimer = 0;
};
