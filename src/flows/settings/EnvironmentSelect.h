// A way to other servers, for testers: every tenth press of the button asks which one to play on. Afterwards the game
// has to begin anew, whatever was chosen.
#pragma once
#include <functional>

class Button;

void HideEnvironmentSelectIn(Button& button, std::function<void()> restart);
