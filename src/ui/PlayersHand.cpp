/*
 * Remembers which device the player used last and switches scene objects to match. Watch records
 * presses in Last, Holds corrects it by the touches and devices present now, and ShownByHand asks
 * Holds every frame.
 */
#include "ui/PlayersHand.h"

#include <algorithm>
#include <array>
#include <optional>

#include "engine/core/Time.h"
#include "engine/input/Devices.h"

REGISTER_TYPE(ShownByHand);

static PerRun<std::optional<Hand>> Last;

static bool IsTouched() {
    return std::ranges::any_of(Devices::Touches(), [](const Touch& touch) { return touch.id >= 0; });
}

Hand PlayersHand::Holds() {
    if (IsTouched()) *Last = Hand::Fingers;
    if (*Last == Hand::Gamepad && !Devices::IsPresent(DeviceKind::Gamepad)) Last->reset();  // it was pulled out
    const bool hasKeys = Devices::IsPresent(DeviceKind::Keyboard) && !Devices::IsPresent(DeviceKind::Touchscreen);
    // Before any press, a keyboard without a touch screen means Keyboard, anything else Fingers.
    return Last->value_or(hasKeys ? Hand::Keyboard : Hand::Fingers);
}

// Pads on the screen press keys, too.
void PlayersHand::Watch() {
    // Static, so calling Watch again adds no second subscription.
    static const auto presses = Devices::OnPressed.Subscribe([](const std::string& control) {
        if (IsTouched())
            *Last = Hand::Fingers;
        else if (control.starts_with("<Gamepad>"))
            *Last = Hand::Gamepad;
        else if (control.starts_with("<Keyboard>") || !Devices::IsPresent(DeviceKind::Touchscreen))
            *Last = Hand::Keyboard;
        else
            *Last = Hand::Fingers;
    });
}

void ShownByHand::Show(Hand hand) {
    _shown = hand;
    const auto show = [](const std::vector<Ref<SceneObject>>& objects, bool isShown) {
        for (const auto& object : objects) object->SetActive(isShown);
    };
    const std::array all{&Fingers, &Keyboard, &Gamepad};
    // All are hidden before any is shown; otherwise an object in two lists could be hidden again
    // by the later one.
    for (const auto* objects : all) show(*objects, false);
    // The array must keep the order of Hand, whose value is the index.
    show(*all[std::size_t(hand)], true);  // some go with two of them
    show(WithLetters, Devices::HasLetteredGamepad());
    show(WithoutLetters, !Devices::HasLetteredGamepad());
}

void ShownByHand::Update() {
    constexpr float change = 0.14f;  // seconds
    const Hand hand = PlayersHand::Holds();
    if (hand != _shown) {
        Show(hand);
        if (Fader) Fader->SetAlpha(0);
    }
    // Unscaled time, so it also fades in while the game's time stands still.
    if (Fader && Fader->Alpha() < 1) Fader->SetAlpha(Fader->Alpha() + Time::UnscaledDeltaTime() / change);
}
