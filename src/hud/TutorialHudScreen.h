// What lessons show over the drive, and the way out of them.
#pragma once
#include "cars/CarManager.h"
#include "driving/RacePathEntityTracker.h"
#include "foundation/DestroyOnDispose.h"
#include "foundation/LocalizedString.h"
#include "hud/RaceInfoDisplays.h"

// Declares the HUD for lessons with its builder, and a separate screen for leaving the lesson. The
// builder takes functions for time, distance, tracking problem and the way back, and its With
// calls can be chained between Create and Instantiate. Checkpoint messages travel through a
// controller that lesson and HUD share. The skip screen needs the car as well, and raises OnSkip
// once the player has confirmed.
class QvrButton;
class RaceInfoDisplay;
class RaceNotificationDisplay;
class TrackingProblemDisplay;
class TutorialHudScreen;

class TutorialHudScreenBuilder {
public:
    std::function<TrackingProblem()> TrackingProblemValueProvider;
    std::function<Vec3()> WayBackProvider;
    // Shared, so the lesson can keep it and raise messages after the builder is gone.
    RaceNotifications NotificationController = std::make_shared<RaceNotificationController>();
    RaceInfoDisplayConfig TimeInfoDisplay, DistanceInfoDisplay;

    static TutorialHudScreenBuilder Create() { return {}; }
    // Wraps the time into a config that yields text, since that is what displays are fed with.
    // Without this call the config stays hidden.
    TutorialHudScreenBuilder& WithTimeInfoDisplay(std::function<TimeSpan()> valueProvider) {
        return TimeInfoDisplay = RaceInfoDisplayConfig::OfTime(std::move(valueProvider)), *this;
    }
    TutorialHudScreenBuilder& WithDistanceInfoDisplay(std::function<float()> distanceProvider) {
        return DistanceInfoDisplay = RaceInfoDisplayConfig::OfDistance(std::move(distanceProvider)), *this;
    }
    TutorialHudScreenBuilder& WithTrackingProblemDisplay(std::function<TrackingProblem()> valueProvider,
                                                         std::function<Vec3()> wayBackProvider) {
        TrackingProblemValueProvider = std::move(valueProvider);
        return WayBackProvider = std::move(wayBackProvider), *this;
    }
    TutorialHudScreenBuilder& WithNotificationController(RaceNotifications controller) {
        return NotificationController = std::move(controller), *this;
    }
    TutorialHudScreen& Instantiate() const;
};

class TutorialHudScreen final : public Component, public IRuntimeDestroyOnDispose {
public:
    static TutorialHudScreen& Instantiate(const TutorialHudScreenBuilder& builder);

    void Update() override;
    FIELDS(TutorialHudScreen, _timeInfoDisplay, _distanceInfoDisplay, _trackingProblemDisplay, _notification)

private:
    Ref<RaceInfoDisplay> _timeInfoDisplay, _distanceInfoDisplay;
    Ref<TrackingProblemDisplay> _trackingProblemDisplay;
    Ref<RaceNotificationDisplay> _notification;  // of checkpoints only
    // Starts empty; Update leaves the tracking display alone while it is.
    std::function<TrackingProblem()> _trackingProblemValueProvider;
};

class TutorialSkipScreen final : public Component, public IRuntimeDestroyOnDispose {
public:
    static TutorialSkipScreen& Instantiate(const Ref<CarManager>& carManager);
    Event<> OnSkip;  // after a confirmation
    FIELDS(TutorialSkipScreen, _skipButton, _confirmationBody)

private:
    // Takes the Ref by value because a coroutine outlives its call: a reference to the caller's
    // could be dead by the time the player answers.
    Task<> Ask(Ref<CarManager> carManager);
    Ref<QvrButton> _skipButton;
    Ref<LocalizedString> _confirmationBody;
};
