#include "engine/ui/CanvasDrawing.h"

#include <algorithm>

#include "engine/graphics/Graphics.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Clip.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"

namespace {

bool IsLarge(const Graphic& graphic, float scale) {
    constexpr float large = 100 * 100;  // pixels
    const Vec2 size = graphic.Rectangle().Size() * scale;
    return size.x * size.y > large;
}

bool IsPlain(const UiMesh& mesh) {
    return std::ranges::all_of(mesh.vertices, [](const UiVertex& vertex) { return vertex.uv0 == Vec4{0}; });
}

bool Overlap(const Bounds& a, const Bounds& b) {
    return glm::all(glm::lessThanEqual(a.min, b.max)) && glm::all(glm::lessThanEqual(b.min, a.max));
}

class Walk {
public:
    Walk(CanvasDrawing& drawing, const Canvas& canvas)
        : _drawing(drawing), _canvas(canvas), _scale(canvas.ScaleFactor()) {}

    void Visit(SceneObject& object, const CanvasView& above) {
        const auto* rectangle = static_cast<const RectTransform*>(object.GetPlacement());
        if (above.clip && rectangle && above.clip->Test(rectangle->Reach()) == ClipShape::Where::Outside) return;
        CanvasView state = above;
        if (rectangle && rectangle->Shift() != Vec2{0} && object.Parent())
            state.shift += Vec2(object.Parent()->LocalToWorld() * Vec4(rectangle->Shift(), 0, 0));
        std::shared_ptr<const ClipShape> clipBelow;
        for (auto* component : object.Components()) {
            if (!component->IsActiveAndEnabled()) continue;
            if (const auto* group = component->As<CanvasGroup>()) {
                state.alpha = group->IgnoresParentGroups() ? group->Alpha() : state.alpha * group->Alpha();
            } else if (const auto* mask = component->As<IClipper>()) {
                clipBelow = ClipShape::Cut(state.clip.get(), mask->ClipOutline());
            } else if (auto* canvas = component->As<Canvas>(); canvas && canvas != &_canvas) {
                _drawing.inner.push_back({canvas, above});
                if (!canvas->IsDrawnApart()) _drawing.draws.push_back({.canvas = canvas});
                return;
            }
        }
        if (state.alpha <= 0) return;
        for (auto* component : object.Components()) {
            auto* graphic = component->As<Graphic>();
            if (graphic && component->IsActiveAndEnabled()) Emit(*graphic, state);
        }
        if (clipBelow) state.clip = std::move(clipBelow);
        if (state.clip && state.clip->IsEmpty()) return;
        const auto children = object.Children();
        const bool isLongList = above.clip && rectangle && children.size() > 8;
        const Bounds area = isLongList ? state.clip->Around() : Bounds{};
        for (std::size_t i = 0; i < children.size(); ++i)
            if (children[i]->ActiveSelf() && (!isLongList || rectangle->MayReach(i, area))) Visit(*children[i], state);
    }

private:
    void Emit(Graphic& graphic, const CanvasView& state) {
        Mat4 toWorld = graphic.Owner().LocalToWorld();
        const float factor = _scale, scale = glm::length(Vec3(toWorld[0]));
        // Made for steps of the scale, so that an animation makes few meshes anew.
        const float step = std::exp2(std::round(4 * std::log2(std::max(scale, 1e-3f) / factor)) / 4);
        const auto& mesh = graphic.Mesh(factor * step);
        if (mesh.indices.empty()) return;

        const bool isUpright = toWorld[0].y == 0 && toWorld[0].z == 0 && toWorld[1].x == 0 && toWorld[1].z == 0;
        if (isUpright && std::abs(scale / (factor * step) - 1) < 1e-4f) {
            const Rect area = graphic.Rectangle().GetRect();
            const Vec2 corner = Vec2(toWorld * Vec4(area.x, area.y, 0, 1)) - state.shift;
            toWorld[3] += Vec4(glm::round(corner) - corner, 0, 0);
        }

        auto* material = graphic.MaterialForDrawing();
        auto* texture = graphic.MainTexture();
        const auto* clip = graphic.IsMaskable ? state.clip.get() : nullptr;
        const auto firstVertex = std::uint32_t(_drawing.vertices.size());
        const auto firstIndex = std::uint32_t(_drawing.indices.size());
        Bounds bounds;
        for (UiVertex vertex : mesh.vertices) {
            vertex.position = Vec3(toWorld * Vec4(vertex.position, 1));
            vertex.colour.a = std::uint8_t(std::nearbyint(float(vertex.colour.a) * state.alpha));
            bounds.Add(vertex.position);
            _drawing.vertices.push_back(vertex);
        }
        const auto cut = clip ? clip->Test(bounds) : ClipShape::Where::Inside;
        if (cut == ClipShape::Where::Outside) {
            _drawing.vertices.resize(firstVertex);
            return;
        }
        if (cut == ClipShape::Where::Inside)
            for (const auto index : mesh.indices) _drawing.indices.push_back(firstVertex + index);
        else
            clip->CutTriangles(_drawing.vertices, mesh.indices, firstVertex, _drawing.indices);
        const auto count = std::uint32_t(_drawing.indices.size()) - firstIndex;
        if (count == 0) return;
        const bool isPlain =
            !material && !texture && Graphics::IsSoftware() && IsLarge(graphic, scale) && IsPlain(mesh);
        _drawing.Add({material, texture, texture != nullptr, nullptr, firstIndex, count, isPlain, bounds});
    }

    CanvasDrawing& _drawing;
    const Canvas& _canvas;
    float _scale;
};

}  // namespace

bool operator==(const CanvasView& a, const CanvasView& b) {
    return a.alpha == b.alpha && a.shift == b.shift && (a.clip == b.clip || (a.clip && b.clip && *a.clip == *b.clip));
}

void CanvasDrawing::Add(Draw draw) {
    constexpr std::size_t farthest = 8;
    for (std::size_t i = draws.size(); i > 0 && i + farthest > draws.size(); --i) {
        Draw& earlier = draws[i - 1];
        if (earlier.IsDrawnAs(draw)) {
            const auto end = indices.begin() + earlier.firstIndex + earlier.indexCount;
            std::rotate(end, indices.end() - draw.indexCount, indices.end());
            earlier.indexCount += draw.indexCount;
            earlier.area.Add(draw.area);
            for (; i < draws.size(); ++i) draws[i].firstIndex += draw.indexCount;
            return;
        }
        if (earlier.canvas || Overlap(earlier.area, draw.area)) break;
    }
    draws.push_back(std::move(draw));
}

void CanvasDrawing::Build(Canvas& canvas, const CanvasView& view) {
    vertices.clear();
    indices.clear();
    draws.clear();
    inner.clear();
    ++version;
    if (view.alpha > 0) Walk(*this, canvas).Visit(canvas.Owner(), view);
}
