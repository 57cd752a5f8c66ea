/*
 * Lines the first spline with flares in every contract colour and watches the active car pass its
 * two ends. Awake takes the gates from the first and last placements. SetColor only switches
 * flares on and off, so a new colour spawns nothing. Each Update tests the way from the last
 * position to the present one against both gates.
 */
#include "challenges/DriftZoneArea.h"

#include "cars/CarManager.h"
#include "foundation/VectorUtility.h"

REGISTER_TYPE(DriftZoneArea);

static constexpr ContractColor Colors[] = {ContractColor::Orange, ContractColor::Blue, ContractColor::Pink};

void DriftZoneArea::Awake() {
    // A length of 100 with a distance of 10 gives 10 placements, at 0, 1/9 and so on up to 1.
    // Fewer than two place nothing, which keeps the divisor below from being zero and a missing
    // spline from being read.
    const int count = int(std::nearbyint(TotalLength() / _distanceBetweenFlares));
    for (int i = 0; count > 1 && i < count; ++i) {
        const auto point = PrimarySpline()->Evaluate(float(i) / float(count - 1));
        const auto placement = _flareDecoratorSettings->EvaluateFlarePlacement(_maxWidth, point.position, point.tangent,
                                                                               point.up, _flarePlacementInsetWidth);
        const bool isFirst = i == 0, isLast = i == count - 1;
        if (isFirst) _start = {placement.Center, placement.Tangent, placement.Width};
        if (isLast) _end = {placement.Center, placement.Tangent, placement.Width};
        PlaceFlares(placement, isFirst || isLast);
    }
    // A colour set before the flares existed was only remembered; it takes effect here.
    SetColor(_lastSetColor);
}

void DriftZoneArea::PlaceFlares(const FlarePlacement& placement, bool isGate) {
    for (const auto color : Colors) {
        auto& decorators = _decorators[color];
        const auto [left, right] = _flareDecoratorSettings->SpawnFlares(placement, color, &Owner());
        decorators.insert(decorators.end(), {left, right});
        if (!isGate) continue;
        if (const auto connector = _flareDecoratorSettings->TrySpawnConnector(placement, color, &Owner()))
            decorators.emplace_back(&connector->Owner());
    }
}

void DriftZoneArea::SetColor(ContractColor color) {
    _lastSetColor = color;
    for (const auto& [decoratorsColor, decorators] : _decorators)
        for (const auto& decorator : decorators) decorator->SetActive(decoratorsColor == color);
}

void DriftZoneArea::SetCarProvider(std::shared_ptr<const ICarProvider> carProvider) {
    _carProvider = std::move(carProvider);
    RememberCar();
}

// A car that comes from elsewhere has crossed no gate on its way.
void DriftZoneArea::RememberCar() {
    if (_carProvider->HasActiveCar()) _lastPosition = _carProvider->ActiveCar().Rigidbody().Position();
}

void DriftZoneArea::Update() {
    if (!_carProvider->HasActiveCar()) return;
    // Copied before RememberCar overwrites it, or there would be no movement to test.
    const Vec3 last = _lastPosition;
    RememberCar();
    const auto crossing = [&](const Gate& gate) {
        return VectorUtility::DetectCrossOver(last, _lastPosition, gate.Position, gate.Tangent, gate.Width);
    };
    const auto start = crossing(_start), end = crossing(_end);
    // Driving against the spline, a car enters backward through the end and leaves backward
    // through the start. If one frame crosses both gates, entering is still raised before leaving.
    if (start == CrossOverType::Forward || end == CrossOverType::Backward) EnterTriggered();
    if (end == CrossOverType::Forward || start == CrossOverType::Backward) ExitTriggered();
}
