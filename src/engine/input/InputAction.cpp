#include "engine/input/InputAction.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace {

template<class Part>
using Makers = std::map<std::string, std::function<std::unique_ptr<Part>()>, std::less<>>;
template<class Part>
Makers<Part>& MakersOf() {
    static auto& makers = *new Makers<Part>;
    return makers;
}
template<class Part>
std::unique_ptr<Part> Make(std::string_view type) {
    const auto found = MakersOf<Part>().find(type);
    if (found == MakersOf<Part>().end())
        throw std::logic_error("Unknown part of an input action: " + std::string(type));
    return found->second();
}

std::vector<InputActionMap*>& AllMaps() {
    static auto& maps = *new std::vector<InputActionMap*>;
    return maps;
}

const bool AreBuiltInsKnown = [] {
    InputActionMap::RegisterComposite("1DAxis", [] { return std::make_unique<AxisComposite>(); });
    InputActionMap::RegisterProcessor("LowPassFilter", [] { return std::make_unique<LowPassFilter>(); });
    return true;
}();

}  // namespace

// ------------------------------------------------------------------------------------------------------------- action

InputAction& InputAction::AddBinding(std::string path) {
    _paths.push_back(std::move(path));
    return *this;
}

InputParts& InputAction::AddComposite(std::string_view type) {
    return _composites.emplace_back(std::string(type), Make<InputComposite>(type), InputParts{}).parts;
}

bool InputAction::EraseComposite(std::string_view type) {
    const auto found = std::ranges::find(_composites, type, &Composite::type);
    if (found == _composites.end()) return false;
    _composites.erase(found);
    return true;
}

InputAction& InputAction::AddProcessor(std::string_view type) {
    _processors.push_back(Make<InputProcessor>(type));
    return *this;
}

void InputAction::Enable() {
    if (std::exchange(_isEnabled, true)) return;
    _value = _before = Read();  // a key that is held already was not pressed just now
}

void InputAction::Disable() {
    _isEnabled = false;
    _value = _before = 0;
}

float InputAction::Read() {
    float strongest = 0;
    const auto take = [&](float value) {
        if (std::abs(value) > std::abs(strongest)) strongest = value;
    };
    for (const auto& path : _paths) take(InputParts::ValueOf(path));
    for (auto& composite : _composites) take(composite.composite->ReadValue(composite.parts));
    for (const auto& processor : _processors) strongest = processor->Process(strongest);
    return strongest;
}

void InputAction::Update() {
    if (!_isEnabled) return;
    _before = _value;
    _value = Read();
}

// ---------------------------------------------------------------------------------------------------------------- map

InputActionMap::InputActionMap(std::string name) : _name(std::move(name)) { AllMaps().push_back(this); }
InputActionMap::~InputActionMap() { std::erase(AllMaps(), this); }

InputAction& InputActionMap::Add(std::string name) { return _actions.emplace_back(std::move(name)); }

InputAction* InputActionMap::Find(std::string_view name) {
    const auto found = std::ranges::find(_actions, name, &InputAction::_name);
    return found == _actions.end() ? nullptr : &*found;
}

void InputActionMap::Enable() {
    for (auto& action : _actions) action.Enable();
}
void InputActionMap::Disable() {
    for (auto& action : _actions) action.Disable();
}

void InputActionMap::RegisterComposite(std::string type, std::function<std::unique_ptr<InputComposite>()> make) {
    MakersOf<InputComposite>().insert_or_assign(std::move(type), std::move(make));
}
void InputActionMap::RegisterProcessor(std::string type, std::function<std::unique_ptr<InputProcessor>()> make) {
    MakersOf<InputProcessor>().insert_or_assign(std::move(type), std::move(make));
}

void InputActionMap::UpdateAll() {
    for (auto* map : AllMaps())
        for (auto& action : map->_actions) action.Update();
}
