// What the player does, whatever he does it with. An action has a value, the strongest that its bindings give: a
// control ("<Keyboard>/w"), or a composite that makes one value of several controls.
//
//   InputActionMap map("Car Input");
//   auto& steer = map.Add("steer");
//   steer.AddComposite("1DAxis").With("Positive", "<Keyboard>/d").With("Negative", "<Keyboard>/a");
//   map.Enable();
//
// Values are taken once a frame, right after the devices. They are 0 while the action is off.
#pragma once
#include <functional>
#include <list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/input/InputParts.h"

class InputAction {
public:
    explicit InputAction(std::string name) : _name(std::move(name)) {}
    const std::string& Name() const { return _name; }

    InputAction& AddBinding(std::string path);
    InputParts& AddComposite(std::string_view type);  // a registered one
    bool EraseComposite(std::string_view type);       // with its parts; false where there is none
    InputAction& AddProcessor(std::string_view type);

    void Enable();
    void Disable();
    bool IsEnabled() const { return _isEnabled; }

    float Value() const { return _value; }
    bool IsPressed() const { return IsDown(_value); }
    bool WasPressed() const { return IsDown(_value) && !IsDown(_before); }   // in this frame
    bool WasReleased() const { return !IsDown(_value) && IsDown(_before); }  // in this frame

private:
    friend class InputActionMap;
    struct Composite {
        std::string type;
        std::unique_ptr<InputComposite> composite;
        InputParts parts;
    };
    static bool IsDown(float value) { return std::abs(value) >= 0.5f; }
    float Read();
    void Update();

    std::string _name;
    std::vector<std::string> _paths;
    std::list<Composite> _composites;
    std::vector<std::unique_ptr<InputProcessor>> _processors;
    bool _isEnabled = false;
    float _value = 0, _before = 0;
};

// Actions that are switched together.
class InputActionMap {
public:
    explicit InputActionMap(std::string name);
    InputActionMap(const InputActionMap&) = delete;
    ~InputActionMap();

    const std::string& Name() const { return _name; }
    InputAction& Add(std::string name);
    InputAction* Find(std::string_view name);
    void Enable();
    void Disable();

    static void RegisterComposite(std::string type, std::function<std::unique_ptr<InputComposite>()> make);
    static void RegisterProcessor(std::string type, std::function<std::unique_ptr<InputProcessor>()> make);
    static void UpdateAll();  // the engine calls it right after the devices

private:
    std::string _name;
    std::list<InputAction> _actions;
};
