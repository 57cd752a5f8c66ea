#include "cars/input/CarInputGeneratorManager.h"

#include <algorithm>

REGISTER_TYPE(CarInputGeneratorManager);

void CarInputGeneratorManager::AddInputGenerator(const Generator& generator) {
    if (std::ranges::count(_inputGenerators, generator) > 0) return;
    const auto place =
        std::ranges::upper_bound(_inputGenerators, generator->Priority(), {}, &ICarInputGenerator::Priority);
    _inputGenerators.insert(place, generator);
    generator->OnAttach();
}

void CarInputGeneratorManager::RemoveInputGenerator(const Generator& generator) {
    if (std::erase(_inputGenerators, generator) > 0) generator->OnDetach();
}

Scope CarInputGeneratorManager::AddInputGeneratorScope(Generator generator) {
    AddInputGenerator(generator);
    return Scope([manager = Ref(this), generator = std::move(generator)] {
        if (manager) manager->RemoveInputGenerator(generator);
    });
}

void CarInputGeneratorManager::Update() {
    if (std::exchange(_resetAccumulation, false)) _accumulatedInput = {};
    CarInput input;
    for (const auto& generator : std::vector(_inputGenerators))
        input = generator->GenerateFrameInput(*_simulator, input);
    _accumulatedInput = CarInput::Merge(_accumulatedInput, input);
}
