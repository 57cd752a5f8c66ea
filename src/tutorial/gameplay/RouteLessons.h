// Lessons along a marked way: driving it, driving it in time, burning nitro on it.
#pragma once
#include "driving/FlareDecorator.h"
#include "driving/RacePathLine.h"
#include "foundation/Seconds.h"
#include "hud/TutorialHudScreen.h"
#include "tutorial/gameplay/DrivingLesson.h"

// Base of the lessons along a path. Each lesson below brings its own barriers and Teach; those
// that can be failed also replace Complaint, the text that ShowResult puts in the negative toast.
class RouteLesson : public DrivingLesson {
public:
    // The tracker and the notifications are not listed, because SetUp makes them anew.
    FIELDS_OF_DERIVED(RouteLesson, DrivingLesson, _racePath, _racePathFlareDecorator, _racePathLine, NiceWorkLocale,
                      PositiveDynamicToast)

protected:
    void SetUp(const CarProviderRef& carProvider, ScopedSceneObjects& objects) override;
    Task<> ShowResult(bool isDone) override;
    virtual Ref<LocalizedString> Complaint() const { return {}; }  // to those who begin again
    // With a word for each checkpoint and a warning where the player loses the way.
    TutorialHudScreenBuilder CreateHud() const;
    // On a path of 2000 metres, a track position of 0.75 leaves 2000 * 0.25 = 500.
    float MetresLeft() const { return _racePath->TotalLength() * (1 - _tracker->CurrentTargetTrackT()); }
    Task<> WaitForEndOfWay(CancelToken ct) const;
    bool IsAtEndOfWay() const { return _tracker->IsOpenTrackComplete(); }

private:
    Ref<RacePath> _racePath;
    Ref<RacePathFlareDecorator> _racePathFlareDecorator;
    Ref<RacePathLine> _racePathLine;
    Ref<LocalizedString> NiceWorkLocale;
    Ref<Toast> PositiveDynamicToast;
    // Belongs to the guide object that SetUp adds to the scoped objects, so it is of use only
    // between SetUp and their end.
    Ref<RacePathEntityTracker> _tracker;
    RaceNotifications _notifications;
};

// Passed by reaching the end, however long it takes, so it keeps the empty Complaint.
class GameplayDrivingTutorialSequence final : public RouteLesson {
public:
    FIELDS_OF_DERIVED(GameplayDrivingTutorialSequence, RouteLesson)

private:
    Scope CloseRoads() override { return SetupBarriersScope(true, true, false, true); }
    void SetUp(const CarProviderRef& carProvider, ScopedSceneObjects& objects) override;
    Task<bool> Teach(Ref<CarManager> car, CancelToken ct) override;
};

// Passed by reaching the end before the time is up. Its HUD is built in Teach, not in SetUp,
// because it shows the clock that Teach creates.
class GameplaySprintTutorialSequence final : public RouteLesson {
public:
    class TimeKeeper {
    public:
        explicit TimeKeeper(Seconds timeLimit) : _timeLimit(timeLimit) {}
        // Calling it again starts over with the full limit.
        void StartTimer() { _startTime = Time::Now(); }
        Seconds Remaining() const;  // below 0 once it is over

    private:
        Seconds _timeLimit;
        // Empty until StartTimer, which is how Remaining knows to return the whole limit during
        // the countdown.
        std::optional<double> _startTime;
    };
    FIELDS_OF_DERIVED(GameplaySprintTutorialSequence, RouteLesson, TimeLimit, TooSlowLocale)

private:
    Scope CloseRoads() override { return SetupBarriersScope(true, false, true, false); }
    Task<bool> Teach(Ref<CarManager> car, CancelToken ct) override;
    Ref<LocalizedString> Complaint() const override { return TooSlowLocale; }
    Seconds TimeLimit = 60;
    Ref<LocalizedString> TooSlowLocale;
};

// Passed by burning nitro at some point before the end of the way; arriving without it is a miss.
class GameplayNitroTutorialSequence final : public RouteLesson {
public:
    FIELDS_OF_DERIVED(GameplayNitroTutorialSequence, RouteLesson, NeedToTriggerNitroErrorLocale)

private:
    Scope CloseRoads() override { return SetupBarriersScope(true, true, false, false); }
    Task<> Park(Ref<CarManager> car, CancelToken ct) override;
    Task<bool> Teach(Ref<CarManager> car, CancelToken ct) override;
    Ref<LocalizedString> Complaint() const override { return NeedToTriggerNitroErrorLocale; }
    Ref<LocalizedString> NeedToTriggerNitroErrorLocale;
};
