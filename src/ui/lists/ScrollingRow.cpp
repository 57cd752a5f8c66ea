/*
 * Spreads copies of a template evenly between two points and moves them along each frame. Fill
 * runs once from a derived class's Awake and lays out the first copies; from then on Advance
 * replaces each one that passes the end by a fresh one at the start. Positions are shares of the
 * way, so Place can turn them into points whatever its length.
 */
#include "ui/lists/ScrollingRow.h"

#include "engine/core/Time.h"
#include "foundation/InstancingStage.h"
#include "foundation/ui/UiUtilities.h"

void ScrollingRow::Awake() { _itemContainerTemplate->Owner().SetActive(false); }

float ScrollingRow::Length() const {
    return std::abs(_lerpTo->Owner().LocalPosition().x - _lerpFrom->Owner().LocalPosition().x);
}

Task<> ScrollingRow::Fill() {
    co_await UiUtilities::ForceUpdateCanvasesOncePerFrame(DestroyToken());
    const float step = _itemSize + _spacing, length = Length();
    if (step <= 0 || length <= 0) co_return;  // nothing would ever fill it
    // The way is a whole number of steps long, so that the row closes.
    const int count = int(std::ceil(length / step));
    const Vec3 from = _lerpFrom->Owner().LocalPosition(), to = _lerpTo->Owner().LocalPosition();
    // With a length of 1000 and a step of 300 there are 4 places, so the end moves out to 1200 and
    // the places begin at 0, 0.25, 0.5 and 0.75.
    _lerpTo->Owner().SetLocalPosition(from + (to - from) * (step * float(count) / length));
    for (int i = 0; i < count; ++i) Add(float(i) / float(count));
    Advance();
}

void ScrollingRow::Add(float position) {
    auto& container = InstancingStage::InstantiateUiTemplate(
        *_itemContainerTemplate, [this](GenericItemContainer& copy) { FillContainer(copy); });
    _entries.push_back({position, &container});
    Place(_entries.back());
}

void ScrollingRow::Place(const Entry& entry) const {
    const Vec3 from = _lerpFrom->Owner().LocalPosition(), to = _lerpTo->Owner().LocalPosition();
    entry.ItemContainer->Owner().SetLocalPosition(from + (to - from) * entry.Position);
}

void ScrollingRow::Advance() {
    // Until Fill is done there is nothing to move, and Length may still be zero, by which the next
    // line divides.
    if (_entries.empty()) return;
    const float share = _panRate * Time::DeltaTime() / Length();
    for (auto& entry : _entries) {
        entry.Position += share;
        Place(entry);
    }
    // From the back, because erasing and adding then touch only places already seen.
    for (std::size_t i = _entries.size(); i-- > 0;) {
        if (_entries[i].Position <= 1) continue;
        const auto passed = _entries[i];
        _entries.erase(_entries.begin() + std::ptrdiff_t(i));
        Destroy(&passed.ItemContainer->Owner());
        // What it went too far is kept: 1.02 begins again at 0.02, so the gaps stay even.
        Add(passed.Position - 1);
    }
}
