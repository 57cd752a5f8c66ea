// Gathers a car's input. Its generators run in a chain once a frame; what comes out is kept until a physics step takes
// it, so that no press is lost between steps. A nitro trigger reaches one step only.
#pragma once
#include <memory>

#include "cars/input/ICarInputGenerator.h"
#include "cars/simulation/CarSimulator.h"
#include "foundation/Scopes.h"

class CarInputGeneratorManager final : public Component {
public:
    using Generator = std::shared_ptr<ICarInputGenerator>;

    void AddInputGenerator(const Generator& generator);  // once, however often it is called
    void RemoveInputGenerator(const Generator& generator);
    Scope AddInputGeneratorScope(Generator generator);

    const CarInput& GetAccumulatedInput() const { return _accumulatedInput; }
    void SetAccumulatedInputNeedsReset() { _resetAccumulation = true; }
    void ConsumeAccumulatedTriggerInputs() { _accumulatedInput.TriggerNitro = false; }

    void Update() override;
    FIELDS(CarInputGeneratorManager, _simulator)

private:
    Ref<CarSimulator> _simulator;
    bool _resetAccumulation = false;
    CarInput _accumulatedInput;
    std::vector<Generator> _inputGenerators;
};
