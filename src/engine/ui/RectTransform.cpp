/*
 * Places a rectangle by two anchors in its parent, a pivot, an offset and a size beyond the
 * anchors. Setters that see a change end in Moved or Resized, which tell the owner, drop kept
 * reaches and mark the canvas above. LocalPosition turns the fields into _rect and a position, and
 * GetRect goes through the owner's pose to get a current one. Templates are read into the same
 * fields by Read and Take.
 */
#include "engine/ui/RectTransform.h"

#include "engine/assets/Template.h"
#include "engine/data/Json.h"
#include "engine/ui/CanvasSurface.h"

REGISTER_TYPE(RectTransform);

// Lets a template's "rect" add the component where it is missing. It fills its parent first, so
// that members left out have something to keep.
static const bool IsInTemplates = Template::AddField("rect", [](SceneObject& owner) -> Template::Fill {
    auto* rectangle = owner.GetComponent<RectTransform>();
    if (!rectangle) (rectangle = &owner.AddComponent<RectTransform>())->StretchFillParent();
    return [rectangle](const JsonValue& json, JsonInput& input) { rectangle->Read(json, input); };
});

// -------------------------------------------------------------------------------------------------------------- places

void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
    if (_anchorMin == min && _anchorMax == max) return;
    _anchorMin = min, _anchorMax = max;
    Resized();
}
void RectTransform::SetPivot(Vec2 pivot) {
    if (_pivot == pivot) return;
    _pivot = pivot;
    Resized();
}
void RectTransform::SetAnchoredPosition(Vec2 position) {
    if (_anchoredPosition == position) return;
    _anchoredPosition = position;
    Moved();
}
void RectTransform::SetSizeDelta(Vec2 delta) {
    if (_sizeDelta == delta) return;
    _sizeDelta = delta;
    Resized();
}
void RectTransform::SetOffsets(Vec2 min, Vec2 max) {
    // The size goes first, as the next line reads it: 10 to 110 with a pivot of 0.5 gives a size
    // of 100 and a position of 60.
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + _sizeDelta * _pivot);
}
void RectTransform::SetShift(Vec2 shift) {
    if (_shift == shift) return;
    _shift = shift;
    Moved();
}

void RectTransform::SetSize(int axis, float size) {
    const auto* parent = ParentRect();
    // What the anchors already span: in a parent 400 wide, stretched anchors and a wanted 300 give
    // a delta of -100. Without a parent rectangle they span nothing.
    const float anchored = parent ? parent->Size()[axis] * (_anchorMax[axis] - _anchorMin[axis]) : 0;
    Vec2 delta = _sizeDelta;
    delta[axis] = size - anchored;
    SetSizeDelta(delta);
}
void RectTransform::SetSize(Vec2 size) { SetSize(0, size.x), SetSize(1, size.y); }

void RectTransform::SetInset(RectEdge edge, float inset, float size, float scale) {
    const int axis = edge == RectEdge::Left || edge == RectEdge::Right ? 0 : 1;
    const bool isFarEdge = edge == RectEdge::Right || edge == RectEdge::Top;
    const float anchor = isFarEdge ? 1 : 0;
    // The pivot is placed, not the edge, and scale stretches the part between them. At 100 wide,
    // inset by 10 with a pivot of 0.5 and a scale of 1, it is 60 from the left or -60 from the
    // right.
    const float position = isFarEdge ? -inset - size * (1 - _pivot[axis]) * scale : inset + size * _pivot[axis] * scale;
    const bool isResized = _anchorMin[axis] != anchor || _anchorMax[axis] != anchor || _sizeDelta[axis] != size;
    if (!isResized && _anchoredPosition[axis] == position) return;
    _anchorMin[axis] = _anchorMax[axis] = anchor;
    _sizeDelta[axis] = size;
    _anchoredPosition[axis] = position;
    isResized ? Resized() : Moved();
}

void RectTransform::StretchFillParent() {
    SetAnchors(Vec2{0}, Vec2{1});
    SetOffsets(Vec2{0}, Vec2{0});
}

// --------------------------------------------------------------------------------------------------- in its parent

RectTransform* RectTransform::ParentRect() const {
    const auto* parent = Owner().Parent();
    return parent ? RectTransform::On(*parent) : nullptr;
}

Rect RectTransform::GetRect() const {
    // Called for its effect: _rect is set in LocalPosition, so the pose must be current before it
    // is read.
    Owner().LocalToWorld();
    return _rect;
}

Vec2 RectTransform::AnchorPoint() const {
    const auto* parent = ParentRect();
    const Rect area = parent ? parent->GetRect() : Rect{};
    return area.Min() + area.Size() * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
}

Vec3 RectTransform::LocalPosition() {
    const auto* parent = ParentRect();
    const Rect area = parent ? parent->_rect : Rect{};
    const Vec2 size = area.Size() * (_anchorMax - _anchorMin) + _sizeDelta;
    // Its origin is the pivot: 200 by 100 with a pivot of 0.5 starts at -100 and -50.
    _rect = {-size.x * _pivot.x, -size.y * _pivot.y, size.x, size.y};
    const Vec2 anchor = area.Min() + area.Size() * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
    return {anchor + _anchoredPosition + _shift, _depth};
}

void RectTransform::MoveTo(Vec3 localPosition) {
    const Vec2 anchored = Vec2(localPosition) - AnchorPoint() - _shift;
    if (glm::distance(_anchoredPosition, anchored) < 1e-3f && _depth == localPosition.z) return;  // rounded
    _depth = localPosition.z;
    _anchoredPosition = anchored;
    Moved();
}

void RectTransform::Moved() {
    Owner().MarkPoseChanged();
    ShapeChanged();
}

void RectTransform::Resized() {
    // Its own box changes with its size, while Moved drops only those above, because Reach::Of can
    // shift a kept box.
    ForgetReach();
    Moved();
    if (auto* surface = Surface()) surface->MarkForLayout();
}

void RectTransform::ShapeChanged() {
    if (auto* parent = ParentRect()) parent->ForgetReach();
    MarkForDrawing();
}

void RectTransform::PoseChanged() { MarkForDrawing(); }

void RectTransform::ForgetReach() {
    // Where it is not known, nothing above knows its own either.
    for (const auto* object = &Owner(); object; object = object->Parent()) {
        auto* rectangle = RectTransform::On(*object);
        // Stops at the first that had already forgotten, so many changes in a row climb the whole
        // way once. Objects without a rectangle are passed over.
        if (rectangle && !std::exchange(rectangle->_reach.isKnown, false)) return;
    }
}

void RectTransform::MarkForDrawing() {
    if (auto* surface = Surface()) surface->MarkForDrawing();
}

// -------------------------------------------------------------------------------------------------------- in the world

std::array<Vec3, 4> RectTransform::WorldCorners() const {
    const Rect area = GetRect();
    // Lower left, upper left, upper right, lower right: neighbours stay neighbours, as RectMask2D
    // makes an outline of them.
    return {Owner().ToWorld({area.x, area.y, 0}), Owner().ToWorld({area.x, area.Top(), 0}),
            Owner().ToWorld({area.Right(), area.Top(), 0}), Owner().ToWorld({area.Right(), area.y, 0})};
}

Rect RectTransform::RectIn(const RectTransform& other) const {
    const Mat4 toOther = other.Owner().WorldToLocal();
    Bounds bounds;
    for (const Vec3& corner : WorldCorners()) bounds.Add(Vec3(toOther * Vec4(corner, 1)));
    return {bounds.min.x, bounds.min.y, bounds.Size().x, bounds.Size().y};
}

std::optional<Vec2> RectTransform::ScreenToLocal(Vec2 screenPoint) const {
    const Mat4 toLocal = Owner().WorldToLocal();
    const Vec3 start = Vec3(toLocal * Vec4(screenPoint, 0, 1)), along = Vec3(toLocal * Vec4(Forward, 0));
    // Seen edge-on, the ray does not meet the plane. The limit is relative to the length, so a
    // uniform scale does not matter; a scale of 0 leaves no finite inverse.
    if (std::abs(along.z) < 1e-6f * glm::length(along) || !std::isfinite(along.z)) return std::nullopt;
    // Goes along the ray until z is 0: from z = 6 with 2 per step, that is 3 steps back.
    return Vec2(start - along * (start.z / along.z));
}

Vec2 RectTransform::LocalToScreen(Vec2 localPoint) const { return Vec2(Owner().ToWorld({localPoint, 0})); }
Rect RectTransform::OnScreen(const Rect& localArea) const {
    const Vec2 from = LocalToScreen(localArea.Min()), to = LocalToScreen(localArea.Max());
    const Vec2 low = glm::min(from, to), size = glm::abs(to - from);
    return {low.x, low.y, size.x, size.y};
}

// -------------------------------------------------------------------------------------------------------------- layout

CanvasSurface* RectTransform::Surface() const {
    if (_surfaceStamp != CanvasSurface::Stamp()) {
        _surfaceStamp = CanvasSurface::Stamp();
        _surface = CanvasSurface::Above(&Owner());
    }
    return _surface.Get();
}

void RectTransform::MarkForLayout() {
    _needsLayout = true;
    if (auto* surface = Surface()) surface->MarkForDrawing(), surface->MarkForLayout();
}

void RectTransform::OnEnable() { MarkForLayout(); }
void RectTransform::OnDisable() { MarkForDrawing(); }
void RectTransform::OnParentChanged() {
    // Makes the next Surface() search again, as the old canvas may no longer be above.
    _surfaceStamp = -1;
    MarkForLayout();
}
void RectTransform::OnChildrenChanged() {
    ForgetReach();
    MarkForLayout();
}

// ------------------------------------------------------------------------------------------------------------- content

// What a template says of a rectangle in one direction. "Near" is the left or the lower edge.
struct RectTransform::Distances {
    // The far one counts inwards from the right or the top, the centre from the parent's middle to
    // its own. An empty one was not given.
    std::optional<float> near, far, size, centre;
};

void RectTransform::Read(const JsonValue& json, JsonInput& input) {
    const auto* members = json.if_object();
    if (!members) input.Fail("expected a rectangle like { \"left\": 48, \"top\": 24, \"width\": 300, \"height\": 96 }");
    Distances across, upwards;
    const std::map<std::string_view, std::optional<float>*> known{
        {"left", &across.near},    {"right", &across.far}, {"width", &across.size},   {"x", &across.centre},
        {"bottom", &upwards.near}, {"top", &upwards.far},  {"height", &upwards.size}, {"y", &upwards.centre}};
    for (const auto& member : *members) {
        const std::string_view name = member.key();
        if (name == "pivot") {
            // Keeps the lower left corner where it was: size 100 at position 50 with a pivot of
            // 0.5 starts at 0, so a pivot of 0 moves the position to 0.
            const Vec2 low = OffsetMin();
            input.Read(_pivot, member.value());
            _anchoredPosition = low + _sizeDelta * _pivot;
        } else if (name == "depth") {
            input.Read(_depth, member.value());
        } else if (const auto found = known.find(name); found != known.end()) {
            input.Read(*found->second, member.value());
        } else {
            input.Fail("a rectangle has no \"" + std::string(name) + "\"");
        }
    }
    // Only now, since the members can come in any order and Take needs the final pivot.
    Take(across, 0, input);
    Take(upwards, 1, input);
    Resized();
}

// What is not given stays: the edge that it hangs on, its size, or both edges where it is stretched.
void RectTransform::Take(const Distances& given, int axis, JsonInput& input) {
    const auto& [near, far, size, centre] = given;
    if (!near && !far && !size && !centre) return;
    if (centre && (near || far)) input.Fail("a distance from an edge and one from the middle exclude each other");
    if (near && far && size) input.Fail("two edges and a size are one too many");
    const float low = OffsetMin()[axis], high = OffsetMax()[axis];
    float &from = _anchorMin[axis], &to = _anchorMax[axis];
    const bool wasStretched = from != to;
    // Two edges stretch it; one edge on a stretched rectangle keeps the other. With low 20 and
    // high -30, "left": 48 gives 48 to -30, a delta of -78.
    if ((near && far) || (wasStretched && !size && !centre)) {
        from = 0, to = 1;
        const float start = near.value_or(wasStretched ? low : 0), end = -far.value_or(wasStretched ? -high : 0);
        _sizeDelta[axis] = end - start;
        _anchoredPosition[axis] = start + _sizeDelta[axis] * _pivot[axis];
        return;
    }
    const float extent = size.value_or(high - low);
    if (near)
        from = to = 0;
    else if (far)
        from = to = 1;
    else if (centre || wasStretched)
        from = to = 0.5f;
    // Holds what its anchor hangs on: the near edge, the far edge or else the middle. At the right
    // from -110 to -10, a width of 60 starts at -70.
    float start = from == 0 ? low : from == 1 ? high - extent : (low + high - extent) / 2;
    // The old offsets counted from two different edges and say nothing here, so it is centred
    // unless an edge or a middle is given below.
    if (wasStretched) start = -extent / 2;
    if (near) start = *near;
    if (far) start = -*far - extent;
    if (centre) start = *centre - extent / 2;
    _sizeDelta[axis] = extent;
    _anchoredPosition[axis] = start + extent * _pivot[axis];
}
