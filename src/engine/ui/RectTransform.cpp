#include "engine/ui/RectTransform.h"

#include "engine/assets/Template.h"
#include "engine/data/Json.h"
#include "engine/ui/Canvas.h"

REGISTER_TYPE(RectTransform);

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
    return parent ? static_cast<RectTransform*>(parent->_placement) : nullptr;
}

Rect RectTransform::GetRect() const {
    Owner().LocalToWorld();
    return _rect;
}

Vec2 RectTransform::AnchorPoint() const {
    const auto* parent = ParentRect();
    const Rect area = parent ? parent->GetRect() : Rect{};
    return area.Min() + area.Size() * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
}

Vec3 RectTransform::PlaceInParent() {
    const auto* parent = ParentRect();
    const Rect area = parent ? parent->_rect : Rect{};
    const Vec2 size = area.Size() * (_anchorMax - _anchorMin) + _sizeDelta;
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
    ForgetReach();
    Moved();
    if (auto* canvas = DrawnBy()) canvas->Root().MarkForLayout();
}

void RectTransform::ShapeChanged() {
    if (auto* parent = ParentRect()) parent->ForgetReach();
    MarkForDrawing();
}

void RectTransform::PoseChanged() { MarkForDrawing(); }

void RectTransform::MarkForDrawing() {
    if (auto* canvas = DrawnBy()) canvas->MarkDirty();
}

// -------------------------------------------------------------------------------------------------------- in the world

std::array<Vec3, 4> RectTransform::WorldCorners() const {
    const Rect area = GetRect();
    return {Owner().ToWorld({area.x, area.y, 0}), Owner().ToWorld({area.x, area.Top(), 0}),
            Owner().ToWorld({area.Right(), area.Top(), 0}), Owner().ToWorld({area.Right(), area.y, 0})};
}

Rect RectTransform::RectIn(const RectTransform& other) const {
    const Mat4 toOther = other.Owner().WorldToLocal();
    Bounds bounds;
    for (const Vec3& corner : WorldCorners()) bounds.Add(Vec3(toOther * Vec4(corner, 1)));
    return {bounds.min.x, bounds.min.y, bounds.Size().x, bounds.Size().y};
}

Canvas* RectTransform::DrawnBy() const {
    if (_canvasStamp != Canvas::Stamp()) {
        _canvasStamp = Canvas::Stamp();
        _canvas = Canvas::Above(&Owner());
    }
    return _canvas.Get();
}

Canvas* RectTransform::GetCanvas() const {
    auto* canvas = DrawnBy();
    while (canvas && !canvas->IsDrawnApart()) canvas = canvas->Outer();
    return canvas;
}

std::optional<Vec2> RectTransform::ScreenToLocal(Vec2 screenPoint) const {
    const auto* canvas = GetCanvas();
    const Ray ray = canvas ? canvas->RayThrough(screenPoint) : Ray{{screenPoint, 0}, Forward};
    const Mat4 toLocal = Owner().WorldToLocal();
    const Vec3 start = Vec3(toLocal * Vec4(ray.origin, 1)), along = Vec3(toLocal * Vec4(ray.direction, 0));
    // Seen from its edge it has no points.
    if (std::abs(along.z) < 1e-6f * glm::length(along) || !std::isfinite(along.z)) return std::nullopt;
    return Vec2(start - along * (start.z / along.z));
}

Vec2 RectTransform::LocalToScreen(Vec2 localPoint) const {
    const Vec3 world = Owner().ToWorld({localPoint, 0});
    const auto* canvas = GetCanvas();
    return canvas ? canvas->WorldToScreen(world) : Vec2(world);
}

// -------------------------------------------------------------------------------------------------------------- layout

void RectTransform::MarkForLayout() {
    _needsLayout = true;
    auto* canvas = DrawnBy();
    if (!canvas) return;
    canvas->MarkDirty();
    canvas->Root().MarkForLayout();
}

void RectTransform::OnEnable() { MarkForLayout(); }
void RectTransform::OnDisable() { MarkForDrawing(); }
void RectTransform::OnParentChanged() {
    _canvasStamp = -1;
    MarkForLayout();
}
void RectTransform::OnChildrenChanged() {
    ForgetReach();
    MarkForLayout();
}

// ------------------------------------------------------------------------------------------------------------- content

void RectTransform::Read(const JsonValue& json, JsonInput& input) {
    const auto* members = json.if_object();
    if (!members) input.Fail("expected a rectangle like { \"left\": 48, \"top\": 24, \"width\": 300, \"height\": 96 }");
    std::optional<float> left, right, top, bottom, width, height, x, y;
    for (const auto& member : *members) {
        const std::string_view name = member.key();
        if (name == "pivot") {
            const Vec2 low = OffsetMin();
            input.Read(_pivot, member.value());
            _anchoredPosition = low + _sizeDelta * _pivot;
            continue;
        }
        if (name == "depth") {
            input.Read(_depth, member.value());
            continue;
        }
        std::optional<float>* wanted = name == "left"     ? &left
                                       : name == "right"  ? &right
                                       : name == "top"    ? &top
                                       : name == "bottom" ? &bottom
                                       : name == "width"  ? &width
                                       : name == "height" ? &height
                                       : name == "x"      ? &x
                                       : name == "y"      ? &y
                                                          : nullptr;
        if (!wanted) input.Fail("a rectangle has no \"" + std::string(name) + "\"");
        input.Read(*wanted, member.value());
    }
    // What is not given stays: the edge that it hangs on, its size, or both edges where it is stretched.
    const auto place = [&](int axis, std::optional<float> near, std::optional<float> far, std::optional<float> size,
                           std::optional<float> centre) {
        if (!near && !far && !size && !centre) return;
        if (centre && (near || far)) input.Fail("a distance from an edge and one from the middle exclude each other");
        if (near && far && size) input.Fail("two edges and a size are one too many");
        const float low = OffsetMin()[axis], high = OffsetMax()[axis];
        float &from = _anchorMin[axis], &to = _anchorMax[axis];
        const bool wasStretched = from != to;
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
        float start = from == 0 ? low : from == 1 ? high - extent : (low + high - extent) / 2;
        if (wasStretched) start = -extent / 2;
        if (near) start = *near;
        if (far) start = -*far - extent;
        if (centre) start = *centre - extent / 2;
        _sizeDelta[axis] = extent;
        _anchoredPosition[axis] = start + extent * _pivot[axis];
    };
    place(0, left, right, width, x);
    place(1, bottom, top, height, y);
    Resized();
}
