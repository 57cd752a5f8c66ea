#include "engine/render/DrawList.h"

#include <algorithm>

#include "engine/render/Atmosphere.h"
#include "engine/render/Graphics.h"
#include "engine/render/LodGroup.h"
#include "engine/render/RenderPipeline.h"

static constexpr int FirstTranslucentQueue = 2600;

void DrawList::Collect() {
    for (auto* renderer : RenderPipeline::Renderers()) {
        const auto& object = renderer->Owner();
        const auto layer = object.GetLayer();
        if (renderer->IsForcedOff() || !(_view.layers & MaskOf(layer))) continue;
        // What only reflections show.
        if (layer == Layer::ReflectionProbeOnly && _view.kind == CameraKind::Game) continue;
        if (!LodGroup::Shows(*renderer, _view)) continue;
        const Bounds bounds = renderer->WorldBounds();
        const auto* material = renderer->Materials.empty() ? nullptr : renderer->Materials.front().Get();
        const bool isEverywhere = material && material->GetShader().IsEverywhere();
        if (!isEverywhere && !_view.Sees(bounds)) continue;
        _distance = isEverywhere ? 0 : _view.DistanceTo(bounds);
        const auto beyond = [&](float reach) { return reach > 0 && _distance > reach; };
        const float reach = renderer->Reach * (_view.isMirrored ? 0.4f : 1);
        if (beyond(reach) || beyond(_view.reach) || beyond(_view.layerReach[std::size_t(layer)])) continue;
        renderer->AddTo(*this);
    }
}

void DrawList::Add(const Renderer& renderer, const Mesh& mesh, const Mat4& toWorld) {
    static const PropertyId Visibility = "_Visibility";
    const float visibility = renderer.Values().Has(Visibility) ? renderer.Values().GetFloat(Visibility) : 1;
    const bool isFaded = visibility < 1;
    const auto count = int(mesh.SubMeshes().size());
    for (int i = 0; i < count; ++i) {
        if (std::size_t(i) >= renderer.Materials.size()) break;
        const auto* material = renderer.Materials[std::size_t(i)].Get();
        if (!material || (_view.isMirrored && !material->GetShader().IsMirrored())) continue;
        const auto add = [&](int queue, int pass) {
            const float order = queue < FirstTranslucentQueue ? _distance : -_distance;
            _entries.push_back({queue, order, &renderer, &mesh, material, i, pass, toWorld});
        };
        const int ghost = isFaded ? material->GetShader().PassNamed("Ghost") : -1;
        if (ghost < 0) {
            add(material->Queue(), 0);
        } else if (visibility > 0) {
            // First the shape alone, so that nothing of the inside shines through.
            add(FirstTranslucentQueue - 2, material->GetShader().PassNamed("Solid"));
            add(FirstTranslucentQueue - 1, ghost);
        }
    }
}

void DrawList::Sort() {
    std::ranges::stable_sort(_entries, [](const Entry& a, const Entry& b) {
        return a.queue != b.queue ? a.queue < b.queue : a.order < b.order;
    });
}

bool DrawList::Uses(PropertyId property) const {
    return std::ranges::any_of(_entries,
                               [&](const Entry& entry) { return entry.material->GetShader().HasProperty(property); });
}

void DrawList::Draw(int firstQueue, int endQueue) const {
    static const PropertyId LightHere = "_LightHere";
    for (const auto& entry : _entries) {
        if (entry.queue < firstQueue || entry.queue >= endQueue) continue;
        if (entry.material->GetShader().HasProperty(LightHere)) {
            const auto* anchor = entry.renderer->ProbeAnchor.Get();
            const Vec3 light = Atmosphere::LightAt(anchor ? anchor->Position() : Vec3(entry.toWorld[3]));
            Graphics::Globals().SetVector(LightHere, Vec4(glm::min(light + Vec3{0.1f, 0.1f, 0.19f}, 1.3f), 1));
        }
        Graphics::DrawMesh(*entry.mesh, entry.toWorld, *entry.material, entry.subMesh, entry.pass,
                           &entry.renderer->Values());
    }
}
