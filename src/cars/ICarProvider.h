// The car that is active at the moment. Cameras, challenges and cutscenes follow it through this, so that it can be
// swapped under them. Ask HasActiveCar first.
#pragma once
#include <stdexcept>

class CarManager;

class ICarProvider {
public:
    virtual ~ICarProvider() = default;
    virtual bool HasActiveCar() const = 0;
    virtual CarManager& ActiveCar() const = 0;
};

class EmptyCarProvider final : public ICarProvider {
public:
    bool HasActiveCar() const override { return false; }
    CarManager& ActiveCar() const override { throw std::logic_error("No Active Car"); }
};
