// A car's performance rank in the garage: its number, above a bar that reaches from the car as it was sold to one with
// every part. After work on the car both run to the new rank.
#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/controls/Slider.h"
#include "store/CarDetailDisplay.h"

class RankGauge final : public Component {
public:
    void Setup(const CarBuild& build);
    void RunFrom(int rank);  // to the build's, once the screen is there

    // Any press ends the run.
    void Awake() override;
    void Update() override;
    FIELDS(RankGauge, _display, _number, _toCome, _bar, _target, _spark, _stillColour, _runningColour, _engine)

private:
    void ShowRun(bool isRunning);
    void ShowShares() const;
    float ShareOf(float rank) const;

    Ref<PerformanceRankDisplay> _display;
    Ref<Label> _number, _toCome;
    Ref<Slider> _bar, _target;
    Ref<SceneObject> _spark;
    Colour _stillColour{1}, _runningColour{1};
    Ref<AudioClip> _engine;  // revs while the rank rises

    int _rank = 0, _stock = 0, _highest = 0;
    Tween _run;
    bool _revs = false;
};
