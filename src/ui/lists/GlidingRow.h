// On a row whose parts come, go and grow: those beside them glide to their new places instead of jumping there.
#pragma once
#include "engine/core/Task.h"
#include "engine/ui/RectTransform.h"

class GlidingRow final : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;
    FIELDS(GlidingRow)

private:
    Task<> Follow(int stay);
    void Glide();

    struct Part {
        Ref<RectTransform> rectangle;
        float end = 0;  // on the right: what grows does so to the left
    };
    std::vector<Part> _parts;  // as they stood in the last frame
    float _width = 0;
    int _stay = 0;
};
