/*
 * Counts the presses inside the click handler, so each button has a count of its own and presses
 * 10, 20 and 30 open the choice.
 */
#include "flows/settings/EnvironmentSelect.h"

#include "app/QvrBootstrapperPreferences.h"
#include "engine/controls/Selectable.h"

static constexpr int Presses = 10;

static Task<> Ask(Ref<Button> button, std::function<void()> restart) {
    co_await QvrBootstrapperPreferences::DebugPresentEnvironmentSelect();
    // The button can be gone by the time the choice is made.
    if (button) restart();
}

void HideEnvironmentSelectIn(Button& button, std::function<void()> restart) {
    button.OnClick.Add(&button, [&button, restart, count = 0]() mutable {
        if (++count % Presses == 0) Ask(&button, restart).Forget();
    });
}
