/*
 * Walks the objects of one canvas depth first and turns its graphics into triangles in the world,
 * with alpha, clip and pixel alignment worked in. Each object gets the view that its parents
 * leave, narrows its own copy and passes that on to its children. Branches that are faded out or
 * outside the clip are skipped. Other canvases end the walk of their branch and are returned to
 * the caller, together with the view they should take over.
 */
#include "engine/ui/CanvasWalk.h"

#include <algorithm>

#include "engine/graphics/Graphics.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Reach.h"

// A step of a graphic's scale, so that an animation makes few meshes anew.
static float StepOf(float scale) { return std::exp2(std::round(4 * std::log2(std::max(scale, 1e-3f))) / 4); }

// What moves an upright rectangle, and what its mask leaves, onto whole pixels: which of two neighbours gets an edge
// that lies in the middle of a pixel differs from card to card.
static Vec2 ToWholePixels(const RectTransform& rectangle, const Mat4& toWorld, float scaleFactor, Vec2 shift) {
    const bool isUpright = toWorld[0].y == 0 && toWorld[0].z == 0 && toWorld[1].x == 0 && toWorld[1].z == 0;
    const float scale = glm::length(Vec3(toWorld[0])) / scaleFactor;
    // Scales between two steps are left as they are: 1.1 has the nearest step 1.19, so such a
    // rectangle is not moved.
    if (!isUpright || std::abs(scale / StepOf(scale) - 1) >= 1e-4f) return {};
    const Rect area = rectangle.GetRect();
    // The animation's shift is taken out before rounding, so that it stays smooth: a corner at
    // 10.4 with a shift of 0.3 rounds from 10.1 to 10 and ends at 10.3.
    const Vec2 corner = Vec2(toWorld * Vec4(area.x, area.y, 0, 1)) - shift;
    return glm::round(corner) - corner;
}

std::vector<CanvasWalk::Inner> CanvasWalk::Run(const CanvasView& view) {
    _drawing.BeginAnew();
    if (view.alpha > 0) Visit(_canvas.Owner(), view);
    return std::move(_inner);
}

void CanvasWalk::Visit(SceneObject& object, const CanvasView& above) {
    const auto* rectangle = RectTransform::On(object);
    if (above.clip && rectangle && above.clip->Test(Reach::Of(*rectangle)) == ClipShape::Where::Outside) return;
    CanvasView view = above;
    // The fourth component is 0, so the parent turns and scales the shift without adding its
    // position.
    if (rectangle && rectangle->Shift() != Vec2{0} && object.Parent())
        view.shift += Vec2(object.Parent()->LocalToWorld() * Vec4(rectangle->Shift(), 0, 0));
    std::shared_ptr<const ClipShape> clipBelow;
    // Groups and masks are read in a pass of their own before anything is drawn, so a group counts
    // for graphics that stand before it among the components.
    for (auto* component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (const auto* group = component->As<CanvasGroup>()) {
            view.alpha = group->IgnoresParentGroups() ? group->Alpha() : view.alpha * group->Alpha();
        } else if (const auto* mask = component->As<IClipper>()) {
            auto outline = mask->ClipOutline();
            const Vec2 way =
                rectangle ? ToWholePixels(*rectangle, object.LocalToWorld(), _scaleFactor, view.shift) : Vec2{0};
            for (Vec2& point : outline) point += way;
            // Kept aside until the object's own graphics are out: a mask cuts what lies below it,
            // not the graphic beside it.
            clipBelow = ClipShape::Cut(view.clip.get(), std::move(outline));
        } else if (auto* canvas = component->As<CanvasSurface>(); canvas && canvas != &_canvas) {
            // Passes on the view from above, without this object's group and shift: the inner
            // canvas starts its own walk at this same object and would otherwise apply them twice.
            _inner.push_back({canvas, above});
            // Goes in without Add, as it has no triangles to join. One drawn apart gets its view
            // but no place here.
            if (!canvas->IsDrawnApart()) _drawing.draws.push_back({.inner = &canvas->Drawing()});
            return;
        }
    }
    if (view.alpha <= 0) return;
    for (auto* component : object.Components()) {
        auto* graphic = component->As<Graphic>();
        if (graphic && component->IsActiveAndEnabled()) Emit(*graphic, view);
    }
    if (clipBelow) view.clip = std::move(clipBelow);
    if (view.clip && view.clip->IsEmpty()) return;
    const auto children = object.Children();
    // From nine children on, each is tested by its index before it is visited. Asking for the clip
    // from above ensures that view.clip is set when its bounds are read.
    const bool isLongList = above.clip && rectangle && children.size() > 8;
    const Bounds area = isLongList ? view.clip->Around() : Bounds{};
    for (std::size_t i = 0; i < children.size(); ++i)
        if (children[i]->ActiveSelf() && (!isLongList || Reach::MayTouch(*rectangle, i, area)))
            Visit(*children[i], view);
}

static bool IsLarge(const Graphic& graphic, float scale) {
    constexpr float large = 100 * 100;  // pixels
    const Vec2 size = graphic.Rectangle().Size() * scale;
    return size.x * size.y > large;
}

static bool IsPlain(const UiMesh& mesh) {
    return std::ranges::all_of(mesh.vertices, [](const UiVertex& vertex) { return vertex.uv0 == Vec4{0}; });
}

void CanvasWalk::Emit(Graphic& graphic, const CanvasView& view) {
    Mat4 toWorld = graphic.Owner().LocalToWorld();
    const float scale = glm::length(Vec3(toWorld[0]));
    // The mesh is made for the nearest step while toWorld keeps the exact scale, so scales of 1.1
    // and 1.2 share the mesh for 1.19.
    const auto& mesh = graphic.Mesh(_scaleFactor * StepOf(scale / _scaleFactor));
    if (mesh.indices.empty()) return;
    toWorld[3] += Vec4(ToWholePixels(graphic.Rectangle(), toWorld, _scaleFactor, view.shift), 0, 0);

    auto* material = graphic.MaterialForDrawing();
    auto* texture = graphic.MainTexture();
    const auto firstIndex = std::uint32_t(_drawing.indices.size());
    const auto area = AddTriangles(mesh, toWorld, view.alpha, graphic.IsMaskable ? view.clip.get() : nullptr);
    if (!area) return;
    const bool isPlain = !material && !texture && Graphics::IsSoftware() && IsLarge(graphic, scale) && IsPlain(mesh);
    _drawing.Add({.material = material,
                  .texture = texture,
                  .isPicture = texture != nullptr,
                  .firstIndex = firstIndex,
                  .indexCount = std::uint32_t(_drawing.indices.size()) - firstIndex,
                  .isPlain = isPlain,
                  .area = *area});
}

std::optional<Bounds> CanvasWalk::AddTriangles(const UiMesh& mesh, const Mat4& toWorld, float alpha,
                                               const ClipShape* clip) {
    auto& vertices = _drawing.vertices;
    auto& indices = _drawing.indices;
    const auto firstVertex = std::uint32_t(vertices.size());
    const std::size_t firstIndex = indices.size();
    Bounds bounds;
    for (UiVertex vertex : mesh.vertices) {
        vertex.position = Vec3(toWorld * Vec4(vertex.position, 1));
        // Rounded rather than cut off: 255 at an alpha of 0.5 is 127.5 and becomes 128.
        vertex.colour.a = std::uint8_t(std::nearbyint(float(vertex.colour.a) * alpha));
        bounds.Add(vertex.position);
        vertices.push_back(vertex);
    }
    // Tested with the bounds of the whole mesh, so that only graphics across the clip's edge need
    // their triangles cut.
    const auto where = clip ? clip->Test(bounds) : ClipShape::Where::Inside;
    if (where == ClipShape::Where::Outside)
        vertices.resize(firstVertex);
    else if (where == ClipShape::Where::Inside)
        for (const auto index : mesh.indices) indices.push_back(firstVertex + index);
    else
        clip->CutTriangles(vertices, mesh.indices, firstVertex, indices);
    // Having no new indices means nothing to draw. The bounds are those before cutting, so they
    // may be larger than what shows; that can only prevent a joining of draws, not cause a wrong
    // one.
    return indices.size() > firstIndex ? std::optional(bounds) : std::nullopt;
}
