// A race or challenge of a contract in two colours: still to be driven, or done.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "ui/GraphicColorSet.h"

class ActivityPip final : public Component {
public:
    void SetCompleted(bool completed, bool initialising) {
        (completed ? _completed : _active)->Apply();
        if (!initialising && _punchAnim) _punchAnim->Play();
    }
    FIELDS(ActivityPip, _active, _completed, _punchAnim)

private:
    Ref<GraphicColorSet> _active, _completed;
    Ref<AnimationSequence> _punchAnim;
};
