// Puts the cursor into the field on its object as soon as that can be reached, for players who have a keyboard in hand:
// on a touch screen the keys would cover what is to be read first.
#pragma once
#include "engine/scene/Component.h"

class CursorFirst final : public Component {
public:
    void OnEnable() override { _isDone = false; }
    void Update() override;
    FIELDS(CursorFirst)

private:
    bool _isDone = false;
};
