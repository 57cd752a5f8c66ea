// Gives one car that is already there.
#pragma once
#include "cars/CarManager.h"
#include "cars/ICarProvider.h"

class TempCarProvider final : public ICarProvider {
public:
    explicit TempCarProvider(CarManager& car) : _car(&car) {}
    bool HasActiveCar() const override { return bool(_car); }
    CarManager& ActiveCar() const override { return *_car; }

private:
    Ref<CarManager> _car;
};
