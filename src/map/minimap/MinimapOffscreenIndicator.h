// An arrow at the edge of the minimap, towards an icon that lies beyond it.
#pragma once
#include "engine/ui/Image.h"
#include "ui/IntroOutroAnimationState.h"

class MinimapOffscreenIndicator final : public Component {
public:
    void Setup(Colour color) { _colorTarget->SetColour(color), _introOutro.InitToState(false); }
    void SetShowing(bool showing) { _introOutro.SetState(showing); }
    void SetAngle(float degrees) { Owner().SetLocalRotation(FromEuler({0, 0, degrees})); }
    FIELDS(MinimapOffscreenIndicator, _colorTarget, _introOutro)

private:
    Ref<Image> _colorTarget;
    IntroOutroAnimationState _introOutro;
};
