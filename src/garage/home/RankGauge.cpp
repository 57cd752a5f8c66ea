/*
 * Shows a car's rank as a number and a bar, and counts from an earlier rank to the present one.
 * Setup has to come first, since it fixes the rank and both ends of the bar. RunFrom starts the
 * tween, Update redraws the bar while it is active, and a press or a new touch completes it at
 * once.
 */
#include "garage/home/RankGauge.h"

#include "engine/input/Devices.h"
#include "model/PerformanceRankUtility.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(RankGauge);

void RankGauge::Setup(const CarBuild& build) {
    _run.Kill();
    _rank = PerformanceRankUtility::CalculatePerformanceRank(build);
    std::tie(_stock, _highest) = PerformanceRankUtility::ComputeStockAndMaxPrForCar(*build.CarDefinition);
    _display->SetupWithValues(_rank, _highest);
    ShowRun(false);
}

void RankGauge::RunFrom(int rank) {
    if (rank == _rank) return;
    constexpr float seconds = 0.9f, untilSeen = 0.6f;  // the screen comes in half of that
    _display->SetupWithValues(rank, _highest);
    ShowRun(true);
    _run = _display->RunTo(_rank, seconds).SetDelay(untilSeen).OnComplete([gauge = Ref(this)] {
        if (gauge) gauge->ShowRun(false);
    });
    _run.Play();
    _revs = rank < _rank;
}

void RankGauge::ShowRun(bool isRunning) {
    _number->SetColour(isRunning ? _runningColour : _stillColour);
    _toCome->Owner().SetActive(isRunning);
    _spark->SetActive(isRunning);
    ShowShares();
}

void RankGauge::ShowShares() const {
    _bar->SetValue(ShareOf(_display->Shown()));
    _target->SetValue(ShareOf(float(_rank)));
    // With a rank of 450 and 430 shown it reads +20; after a loss the sign is a minus.
    _toCome->SetText(fmt::format("{:+}", _rank - int(std::lround(_display->Shown()))));
}

float RankGauge::ShareOf(float rank) const {
    // With 300 as stock and 500 as highest, 350 gives 0.25. Equal ends would divide by zero, so
    // the bar is full then.
    return _highest > _stock ? (rank - float(_stock)) / float(_highest - _stock) : 1;
}

void RankGauge::Awake() {
    Devices::OnPressed.Add(this, [this](const std::string&) { _run.Complete(); });
}

void RankGauge::Update() {
    if (!_run.IsActive()) return;
    const auto begins = [](const Touch& touch) { return touch.phase == TouchPhase::Began; };
    if (std::ranges::any_of(Devices::Touches(), begins)) _run.Complete();
    // Clearing the flag here lets the sound play once in a run.
    if (_run.Elapsed() > 0 && std::exchange(_revs, false)) SoundController::Instance()->PlayUiSound(_engine.Get());
    ShowShares();
}
