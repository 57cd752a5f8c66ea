/*
 * After each frame's layout an enabled row turns the distance its active children have jumped into
 * a shift that fades away. OnEnable starts Follow, the loop, and Glide does one frame of it.
 * _parts carries the places over to the next frame, and _stay tells an old loop to end.
 */
#include "ui/lists/GlidingRow.h"

#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(GlidingRow);

void GlidingRow::OnEnable() { Follow(++_stay).Forget(); }

void GlidingRow::OnDisable() {
    ++_stay;
    for (const auto& part : std::exchange(_parts, {}))
        if (part.rectangle) part.rectangle->SetShift({0, part.rectangle->Shift().y});
}

// The places are known once the canvases are laid out, and before they are drawn.
Task<> GlidingRow::Follow(int stay) {
    const auto ct = DestroyToken();
    while (true) {
        co_await EndOfFrame(ct);
        // Switched off and on within a frame, the row has a new loop; the old one finds another
        // number here and ends.
        if (stay != _stay) co_return;
        Glide();
    }
}

void GlidingRow::Glide() {
    constexpr float rate = 18;  // per second
    const float width = RectTransform::Of(*this).Size().x;
    const bool isSameRow = std::exchange(_width, width) == width;
    const auto before = std::exchange(_parts, {});
    for (const auto* child : Owner().Children()) {
        auto* rectangle = RectTransform::On(*child);
        if (!rectangle || !child->ActiveSelf()) continue;
        const float end = rectangle->OffsetMax().x;
        const auto known = std::ranges::find(before, rectangle, [](const Part& part) { return part.rectangle.Get(); });
        float shift = 0;
        // An end that goes from 100 to 60 gives a shift that starts from 40 and sinks to 0. New
        // parts stand in place at once, as do all when the row's own width has changed.
        if (known != before.end() && isSameRow)
            shift = MathUtility::LerpOverTime(rectangle->Shift().x + known->end - end, 0, rate, 0.5f,
                                              Time::UnscaledDeltaTime());
        rectangle->SetShift({shift, rectangle->Shift().y});
        _parts.emplace_back(rectangle, end);
    }
}
