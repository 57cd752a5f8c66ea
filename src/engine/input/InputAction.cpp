#include "engine/input/InputAction.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/input/Devices.h"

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

// One side against the other. Who changes sides without letting go first goes where he pressed last.
class AxisComposite final : public InputComposite {
public:
    float ReadValue(const InputParts& parts) override {
        const float positive = parts.Value("Positive"), negative = parts.Value("Negative");
        if (positive > 0 && negative > 0) {
            if (_last > 0) return -negative;
            if (_last < 0) return positive;
            return positive - negative;
        }
        _last = positive - negative;
        return _last;
    }

private:
    float _last = 0;  // before both were held
};
const bool IsAxisKnown = [] {
    InputActionMap::RegisterComposite("1DAxis", [] { return std::make_unique<AxisComposite>(); });
    return true;
}();

// What the player writes steers nothing.
float ValueOf(std::string_view path) {
    return path.starts_with("<Keyboard>") && Devices::WritingArea() ? 0 : Devices::Value(path);
}

}  // namespace

float InputParts::Value(std::string_view part) const {
    float strongest = 0;
    for (const auto& [name, path] : _controls) {
        const float value = name == part ? ValueOf(path) : 0;
        if (std::abs(value) > std::abs(strongest)) strongest = value;
    }
    return strongest;
}

Vec3 InputParts::Vector(std::string_view part) const {
    for (const auto& [name, path] : _controls) {
        if (name != part) continue;
        const Vec3 value{Devices::Value(path + "/x"), Devices::Value(path + "/y"), Devices::Value(path + "/z")};
        if (value != Vec3{0}) return value;
    }
    return Vec3{0};
}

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
    for (const auto& path : _paths) take(ValueOf(path));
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
