// Plays with a keyboard alone, or with a gamepad alone: leads the focus to what it wants, as players do with the
// arrows, and presses it. Wherever keys begin, it looks whether that is the right place.
#pragma once
#include "start/tests/TestPlayer.h"

class Selectable;

class KeyPlayer {
public:
    KeyPlayer(TestPlayer& player, bool hasGamepad);

    void GoOn(const std::string& text);          // that can be read there: the screen begins on the right button
    void Choose(const std::string& text);        // what shows it
    void ChooseButton(const std::string& name);  // one that shows only a picture
    void ChooseControl(const std::string& what, const std::function<bool(const Selectable&)>& isIt);
    void Write(const std::string& text);  // into the field that waits for it
    void Submit() { Press("<Keyboard>/enter", "<Gamepad>/buttonSouth"); }
    void GoBack() { Press("<Keyboard>/escape", "<Gamepad>/buttonEast"); }
    void OpenSettings() { Press("<Keyboard>/escape", "<Gamepad>/start"); }
    void OpenMap() { Press("<Keyboard>/m", "<Gamepad>/select"); }
    void Move(Vec2 direction);

    static void ExpectGoodBeginning(TestPlayer& player);  // where the keys are now, and that no button is covered
    static void ExpectWholeReach(TestPlayer& player);     // keys press all that a finger would, and lead back
    static void WatchScreens(TestPlayer& player);         // each that somebody else taps

private:
    void Press(const std::string& key, const std::string& button);

    TestPlayer& _player;
    const bool _hasGamepad;
    bool _hasMoved = false;  // the focus, since it was last looked at
};
