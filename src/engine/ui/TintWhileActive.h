// Gives graphics another colour for as long as its object is active: the ink on a selected tab, the dark icon of a full
// pip.
#pragma once
#include "engine/ui/Graphic.h"

class TintWhileActive final : public Component {
public:
    std::vector<Ref<Graphic>> Targets;
    Colour Tint;

    void OnEnable() override;
    void OnDisable() override;
    FIELDS(TintWhileActive, Targets, Tint)

private:
    std::vector<std::pair<Ref<Graphic>, Colour>> _before;
};
