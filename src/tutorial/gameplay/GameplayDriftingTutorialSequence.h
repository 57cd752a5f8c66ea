// Sideways through two zones, the second one harder than the first. Missing one begins both again.
#pragma once
#include "challenges/DriftZoneArea.h"
#include "tutorial/gameplay/DrivingLesson.h"

class GameplayDriftingTutorialSequence final : public DrivingLesson {
public:
    void Awake() override;
    FIELDS_OF_DERIVED(GameplayDriftingTutorialSequence, DrivingLesson, EasyDriftZone, HardDriftZone, _easyLesson,
                      _hardLesson, ScoreRequiredEasyZone, ScoreRequiredHardZone)

private:
    // Closes the common and the nitro roads; the barriers for sprinting and for the driving
    // tutorial stay hidden.
    Scope CloseRoads() override { return SetupBarriersScope(true, true, false, false); }
    void SetUp(const CarProviderRef& carProvider, ScopedSceneObjects& objects) override;
    Task<bool> Teach(Ref<CarManager> car, CancelToken ct) override;
    static Scope MarkGate(const Spline::Point& gate);
    static Task<> WaitForEntry(Ref<CarManager> car, Ref<DriftZoneArea> zone, CancelToken ct);
    // With isInside set, the attempt starts at once instead of waiting for the car to enter.
    static Task<bool> PerformDriftZone(Ref<CarManager> carManager, Ref<DriftZoneArea> zone, float targetScore,
                                       bool isInside, CancelToken ct);

    Ref<DriftZoneArea> EasyDriftZone, HardDriftZone;
    // Looked up in the district's course book by Awake, which throws if a name is not there.
    std::string _easyLesson, _hardLesson;  // where they lie
    // Left at 0, a target is met by any score that is not negative.
    float ScoreRequiredEasyZone = 0, ScoreRequiredHardZone = 0;
};
