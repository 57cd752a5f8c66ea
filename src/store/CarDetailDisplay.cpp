/*
 * Fills in the labels and marks that describe a car. CarDetailDisplay writes the names and hands
 * tier and rank on to its two parts, either of which may be absent. Each way to set up a rank ends
 * in PerformanceRankDisplay::SetupWithValues, which sets the number at once. RunTo moves it later
 * by way of Show, which keeps _shown in step with the label.
 */
#include "store/CarDetailDisplay.h"

#include "foundation/TextFormat.h"
#include "model/PerformanceRankUtility.h"

REGISTER_TYPE(TierDisplay);
REGISTER_TYPE(PerformanceRankDisplay);
REGISTER_TYPE(CarDetailDisplay);

// The index counts from zero: 0 shows _tier1Root, 4 shows _tier5Root, and one outside that range
// hides all five.
void TierDisplay::Setup(const CarDefinition& carDefinition) {
    const int tier = carDefinition.TierDefinition->TierIndex();
    Setup(tier == 0, tier == 1, tier == 2, tier == 3, tier == 4);
}

void TierDisplay::Setup(bool showTier1, bool showTier2, bool showTier3, bool showTier4, bool showTier5) {
    _tier1Root->SetActive(showTier1);
    _tier2Root->SetActive(showTier2);
    _tier3Root->SetActive(showTier3);
    _tier4Root->SetActive(showTier4);
    _tier5Root->SetActive(showTier5);
}

void PerformanceRankDisplay::SetupWithValues(int currentPr, int maxPr) {
    // A run still under way would go on to write its own numbers over this one.
    _run.Kill();
    Show(float(currentPr));
    if (_totalPr) _totalPr->SetText(FormatText("/{0}", maxPr));
}

// The label rounds but _shown keeps the fraction: 612.5 reads as 613, while a run begun then
// starts at 612.5.
void PerformanceRankDisplay::Show(float rank) {
    _shown = rank;
    if (_currentPr) _currentPr->SetText(FormatText("{0}", int(std::lround(rank))));
}

// The reference is to _run itself, so the next call puts another tween behind it.
Tween& PerformanceRankDisplay::RunTo(int rank, float seconds) {
    _run.Kill();
    _run = Tween::Of(*this, &PerformanceRankDisplay::Shown, &PerformanceRankDisplay::Show, float(rank), seconds);
    return _run.SetEase(Ease::OutCubic);
}

void PerformanceRankDisplay::SetupStockCar(const CarDefinition& carDefinition) {
    const auto [stock, max] = PerformanceRankUtility::ComputeStockAndMaxPrForCar(carDefinition);
    SetupWithValues(stock, max);
}

// Parts change only the first number; the highest belongs to the car's definition.
void PerformanceRankDisplay::SetupForCarBuild(const CarBuild& carBuild) {
    SetupWithValues(PerformanceRankUtility::CalculatePerformanceRank(carBuild),
                    PerformanceRankUtility::ComputeStockAndMaxPrForCar(*carBuild.CarDefinition).second);
}

void CarDetailDisplay::ShowCar(const CarDefinition& carDefinition) const {
    if (_carName) _carName->SetText(carDefinition.Name.ToString());
    if (_companyName) _companyName->SetText(carDefinition.Company->Name.ToString());
    if (_tierDisplay) _tierDisplay->Setup(carDefinition);
}

void CarDetailDisplay::SetupStockCar(const CarDefinition& carDefinition) {
    ShowCar(carDefinition);
    if (_performanceRankDisplay) _performanceRankDisplay->SetupStockCar(carDefinition);
}

void CarDetailDisplay::SetupForCarBuild(const CarBuild& carBuild) {
    ShowCar(*carBuild.CarDefinition);
    if (_performanceRankDisplay) _performanceRankDisplay->SetupForCarBuild(carBuild);
}

void CarDetailDisplay::SetupWithValues(const CarDefinition& carDefinition, int currentPr) {
    ShowCar(carDefinition);
    if (_performanceRankDisplay)
        _performanceRankDisplay->SetupWithValues(
            currentPr, PerformanceRankUtility::ComputeStockAndMaxPrForCar(carDefinition).second);
}
