// How every part of a car gets what it needs: the factory hands each its components, its build and its driver, in this
// order, before any part runs its own start-up.
#pragma once
#include <memory>
#include <vector>

#include "engine/core/Object.h"

class CarBuild;
class CarDriver;
class CarManager;
class Renderer;

struct CarComponents {
    Ref<::CarManager> CarManager;
    std::vector<Ref<Renderer>> Renderers;  // of the whole car, mods and wheels too, hidden ones as well
};

class ICarComponentsReceiver {
public:
    virtual ~ICarComponentsReceiver() = default;
    virtual void SetCarComponents(const CarComponents& carComponents) = 0;
};

class ICarBuildReceiver {
public:
    virtual ~ICarBuildReceiver() = default;
    virtual void SetCarBuild(const CarBuild& carBuild) = 0;
};

class ICarDriverReceiver {
public:
    virtual ~ICarDriverReceiver() = default;
    virtual void SetCarDriver(const std::shared_ptr<CarDriver>& carDriver) = 0;
};
