// What the values of actions are made of: controls by their paths, composites that make one value of several controls,
// and processors that change it afterwards.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/math/Math.h"

// The controls behind a composite's parts.
class InputParts {
public:
    InputParts& With(std::string part, std::string path) {
        _controls.emplace_back(std::move(part), std::move(path));
        return *this;
    }
    float Value(std::string_view part) const;  // the strongest of its controls
    Vec3 Vector(std::string_view part) const;  // of the first that is moved: its x, y and z

    static float ValueOf(std::string_view path);  // of one control; what the player writes steers nothing

private:
    std::vector<std::pair<std::string, std::string>> _controls;
};

// Asked once a frame while the action is on.
class InputComposite {
public:
    virtual ~InputComposite() = default;
    virtual float ReadValue(const InputParts& parts) = 0;
};
class InputProcessor {
public:
    virtual ~InputProcessor() = default;
    virtual float Process(float value) = 0;
};

// "1DAxis": one side against the other. Who changes sides without letting go first goes where he pressed last.
class AxisComposite final : public InputComposite {
public:
    float ReadValue(const InputParts& parts) override;

private:
    float _last = 0;  // before both were held
};

// "LowPassFilter": evens out the value over time.
class LowPassFilter final : public InputProcessor {
public:
    float filterFactor = 15;
    float Process(float value) override;

private:
    float _value = 0;
};
