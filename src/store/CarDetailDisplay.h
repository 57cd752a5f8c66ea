// A car in a few words, wherever cars are shown: maker and model, tier, and its performance rank out of the highest
// that it can reach. Set it up again when the build has changed.
#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Label.h"
#include "gamedata/carbuild/CarBuild.h"
#include "gamedata/cars/CarDefinition.h"

class TierDisplay final : public Component {
public:
    void Setup(const CarDefinition& carDefinition);
    void Setup(bool showTier1, bool showTier2, bool showTier3, bool showTier4, bool showTier5);  // a shop's
    FIELDS(TierDisplay, _tier1Root, _tier2Root, _tier3Root, _tier4Root, _tier5Root)

private:
    Ref<SceneObject> _tier1Root, _tier2Root, _tier3Root, _tier4Root, _tier5Root;
};

class PerformanceRankDisplay final : public Component {
public:
    void SetupWithValues(int currentPr, int maxPr);
    void SetupStockCar(const CarDefinition& carDefinition);
    void SetupForCarBuild(const CarBuild& carBuild);

    // The number runs there from the one that shows. Returned before it plays.
    Tween& RunTo(int rank, float seconds);
    float Shown() const { return _shown; }
    void OnDestroy() override { _run.Kill(); }
    FIELDS(PerformanceRankDisplay, _currentPr, _totalPr)

private:
    void Show(float rank);
    Ref<Label> _currentPr, _totalPr;
    Tween _run;
    float _shown = 0;
};

class CarDetailDisplay final : public Component {
public:
    void SetupStockCar(const CarDefinition& carDefinition);
    void SetupForCarBuild(const CarBuild& carBuild);
    void SetupWithValues(const CarDefinition& carDefinition, int currentPr);
    FIELDS(CarDetailDisplay, _companyName, _carName, _performanceRankDisplay, _tierDisplay)

private:
    void ShowCar(const CarDefinition& carDefinition) const;
    Ref<Label> _companyName, _carName;
    Ref<PerformanceRankDisplay> _performanceRankDisplay;
    Ref<TierDisplay> _tierDisplay;
};
