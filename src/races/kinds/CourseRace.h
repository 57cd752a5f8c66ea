// Races along a way: its flares, its line on the road, its checkpoints on the minimap.
#pragma once
#include "driving/FlareDecorator.h"
#include "driving/RacePathLine.h"
#include "races/RaceKind.h"
#include "world/Course.h"

// Follows its car along the way with a tracker of its own.
class CourseRunner : public RaceRunner {
public:
    void Dispose() override;
    const Ref<::RacePathEntityTracker>& RacePathEntityTracker() const { return _racePathEntityTracker; }

protected:
    CourseRunner(::CarManager& carManager, const Ref<RacePath>& racePath);
    float CourseLength() const { return _racePathEntityTracker->RacePath()->TotalLength(); }

private:
    Ref<::RacePathEntityTracker> _racePathEntityTracker;
};

class CourseRace : public RaceKind {
public:
    PosAndRot GetSpawnPoint() const override;
    void Awake() override { RacePath->Follow(_course); }
    FIELDS(CourseRace, RacePath, RacePathFlareDecorator, RacePathLine, _course)

protected:
    void Setup() override;
    RuntimeDisposeCallback ShowOnMinimap() const override;
    void Describe(RaceHudScreenBuilder& hud) const override;
    // With how many of all checkpoints were passed.
    Subscription Announce(const RaceNotifications& notifications) const override;
    const ::RacePathEntityTracker& Tracker() const { return *Player<CourseRunner>().RacePathEntityTracker(); }

    Ref<::RacePath> RacePath;
    Ref<::RacePathLine> RacePathLine;

private:
    Ref<::RacePathFlareDecorator> RacePathFlareDecorator;
    Course _course;
};
