// Where the arrows would lead, for those who look whether keys get everywhere.
#pragma once
#include "engine/controls/Selectable.h"

class FocusWays {
public:
    // The next control in a direction, as things lie now; perhaps none. Some take the arrows for themselves first.
    static Selectable* Next(const Selectable& from, Vec2 direction);
    static Vec2 Held();                               // the direction of the arrows that are held now
    static bool IsChosen(const Selectable& control);  // of several, e.g. tabs
};

// On a control that takes no focus: where keys do the same.
class FocusElsewhere final : public Component {
public:
    std::string Control;  // the name of one on the same screen; empty: only developers know of it
    FIELDS(FocusElsewhere, Control)
};
