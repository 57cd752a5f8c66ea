// The title of a screen, or what stands in its place, beside the way back in the header bar. It may take the room up to
// the first thing there, and all that is there draws together for it.
#pragma once
#include "engine/core/PerRun.h"
#include "engine/ui/RectTransform.h"

class HeaderTitle final : public Component {
public:
    static float WantedWidth();  // of the newest screen that has one; 0 without
    // Where the first thing beside it begins, in pixels of the screen; none while the header bar is away.
    static void SetEnd(std::optional<float> end) { *End = end; }

    void LateUpdate() override;
    void OnEnable() override { Shown->push_back(this); }
    void OnDisable() override { std::erase(*Shown, this); }
    FIELDS(HeaderTitle)

private:
    static inline PerRun<std::vector<Ref<HeaderTitle>>> Shown;
    static inline PerRun<std::optional<float>> End;
};
