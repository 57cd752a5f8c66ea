// A stretch of road between burning flares, which notices the player's car at its two gates. A car may come in through
// either and leave through either.
#pragma once
#include "cars/ICarProvider.h"
#include "driving/FlareDecorator.h"
#include "engine/data/Spline.h"

class DriftZoneArea final : public Component {
public:
    Event<> EnterTriggered, ExitTriggered;

    const Spline* PrimarySpline() const { return _splines.empty() ? nullptr : &_splines.front(); }
    float TotalLength() const { return _splines.empty() ? 0 : _splines.front().Length(); }
    const std::vector<Spline>& Splines() const { return _splines; }
    void SetSplines(std::vector<Spline> splines) { _splines = std::move(splines); }  // before it first awakes
    float MaxWidth() const { return _maxWidth; }

    void SetColor(ContractColor color);
    void SetCarProvider(std::shared_ptr<const ICarProvider> carProvider);

    void Awake() override;
    void OnEnable() override { RememberCar(); }
    void Update() override;
    FIELDS(DriftZoneArea, _flareDecoratorSettings, _distanceBetweenFlares, _flarePlacementInsetWidth, _maxWidth,
           _splines)

private:
    struct Gate {
        Vec3 Position{0}, Tangent{0};
        float Width = 0;
    };
    using Decorators = std::vector<Ref<SceneObject>>;

    void PlaceFlares(const FlarePlacement& placement, bool isGate);
    void RememberCar();

    Ref<FlareDecoratorSettings> _flareDecoratorSettings;
    float _distanceBetweenFlares = 1;  // metres, as all of these
    float _flarePlacementInsetWidth = 0;
    float _maxWidth = 40;
    std::vector<Spline> _splines;

    std::map<ContractColor, Decorators> _decorators;
    std::shared_ptr<const ICarProvider> _carProvider = std::make_shared<EmptyCarProvider>();
    Vec3 _lastPosition{0};
    Gate _start, _end;
    ContractColor _lastSetColor = ContractColor::Orange;
};
