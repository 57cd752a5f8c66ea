#include "engine/render/DrawList.h"

#include <algorithm>

#include "engine/graphics/Graphics.h"
#include "engine/graphics/ShaderPrograms.h"
#include "engine/render/Atmosphere.h"
#include "engine/render/CloseShapes.h"
#include "engine/render/LodGroup.h"

static constexpr int FirstTranslucentQueue = 2600;

namespace {
struct FrameMesh {
    Ref<const Mesh> mesh;
    Ref<const Material> material;
    Mat4 toWorld;
    Layer layer;
};
std::vector<FrameMesh>& FrameMeshes() {
    static auto& meshes = *new std::vector<FrameMesh>;
    return meshes;
}
}  // namespace

void DrawList::Collect() {
    if (!_view.goesAnywhere) _sight = Sightlines::From(_view.eye);
    for (auto* renderer : Renderer::All()) {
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
        _reach = std::numeric_limits<float>::infinity();
        for (const float reach :
             {renderer->Reach * (_view.isMirrored ? 0.4f : 1), _view.reach, _view.layerReach[std::size_t(layer)]})
            if (reach > 0) _reach = std::min(_reach, reach);
        if (_distance > _reach) continue;
        renderer->AddTo(*this);
    }
    static const ShaderValues none;
    for (const auto& [mesh, material, toWorld, layer] : FrameMeshes()) {
        if (!mesh || !material || !(_view.layers & MaskOf(layer))) continue;
        const Bounds bounds = TransformedBounds(mesh->GetBounds(), toWorld);
        if (!_view.Sees(bounds)) continue;
        _distance = _view.DistanceTo(bounds);
        for (std::size_t i = 0; i < mesh->SubMeshes().size(); ++i)
            Add(*mesh, SubMeshOf(*mesh, i), *material, toWorld, none, Vec3(toWorld[3]));
    }
}

void DrawList::AddForFrame(const Mesh& mesh, const Mat4& toWorld, const Material& material, Layer layer) {
    FrameMeshes().push_back({&mesh, &material, toWorld, layer});
}
void DrawList::EndFrame() {
    FrameMeshes().clear();
    CloseShapes::EndFrame();
    ShaderPrograms::AreRehearsed = false;
}

void DrawList::Add(const Renderer& renderer, const Mesh& mesh, const Mat4& toWorld) {
    const auto* anchor = renderer.ProbeAnchor.Get();
    const Vec3 lightPlace = anchor ? anchor->Position() : Vec3(toWorld[3]);
    const bool isInPieces = !mesh.Pieces().empty();
    if (!isInPieces && !_sight.Shows(renderer.SightNumber)) return;
    const auto count = std::min(mesh.SubMeshes().size(), renderer.Materials.size());
    for (std::size_t i = 0; i < count; ++i)
        if (const auto* material = renderer.Materials[i].Get())
            Add(mesh, isInPieces ? PiecesSeen(renderer, mesh, toWorld) : SubMeshOf(mesh, i), *material, toWorld,
                renderer.Values(), lightPlace);
}

DrawList::Ranges DrawList::PiecesSeen(const Renderer& renderer, const Mesh& mesh, const Mat4& toWorld) {
    struct Close {
        const CloseUp* closeUp;
        float share, distance;
    };
    static std::vector<Close> close;
    close.clear();
    const std::size_t first = _ranges.size();
    int sightNumber = renderer.SightNumber;
    auto closeUp = mesh.CloseUps().begin();
    for (const auto& piece : mesh.Pieces()) {
        const bool hasCloseUp =
            closeUp != mesh.CloseUps().end() && &mesh.Pieces()[closeUp->piece] == &piece && renderer.CloseUps;
        const auto* const nearer = hasCloseUp ? &*closeUp++ : nullptr;
        if (nearer && ShaderPrograms::AreRehearsed && _closeUps.empty() && close.empty())
            close.insert(close.end(), {{nearer, 0.01f, 0}, {nearer, 1, 0}});
        if (!_sight.Shows(sightNumber < 0 ? sightNumber : sightNumber++)) continue;
        const Bounds place = TransformedBounds(piece.bounds, toWorld);
        const float distance = _view.DistanceTo(place);
        // Haze takes their contrast: what is far away has to be larger to be seen.
        const float smallest = distance * _view.pixel * (1 + std::min(distance, 700.0f) * 0.002f);
        // Wet ground shows one shape of each thing, however near: nobody sees details there, but everybody a change.
        const bool isCoarse = piece.detail < smallest || (_view.isMirrored && piece.coarser.count > 0);
        const auto& indices = isCoarse ? piece.coarser : piece.indices;
        if (indices.count == 0 || distance > _reach || !_view.Sees(place)) continue;
        const bool mayChange = nearer && !_view.isMirrored;
        if (const float share = mayChange ? CloseShapes::ShareOf(*nearer, smallest) : 0; share > 0) {
            close.push_back({nearer, share, distance});
            if (share == 1) continue;
        }
        if (_ranges.size() > first && _ranges.back().first + _ranges.back().count == indices.first)
            _ranges.back().count += indices.count;
        else
            _ranges.push_back(indices);
    }
    const Ranges seen{first, _ranges.size() - first};
    const float whole = _distance;
    for (const auto& [what, share, distance] : close) {
        _distance = distance;
        AddCloseUp(*renderer.CloseUps, *what, share, toWorld);
    }
    _distance = whole;
    return seen;
}

void DrawList::AddCloseUp(const CloseShapes& shapes, const CloseUp& closeUp, float share, const Mat4& toWorld) {
    const auto* mesh = closeUp.shape < shapes.Shapes.size() ? shapes.Shapes[closeUp.shape].Get() : nullptr;
    if (!mesh) return;
    const auto& values = _closeUps.emplace_back(CloseShapes::ValuesOf(closeUp, share));
    for (std::size_t i = 0; i < std::min(mesh->SubMeshes().size(), shapes.Materials.size()); ++i)
        if (const auto* material = shapes.Materials[i].Get())
            Add(*mesh, SubMeshOf(*mesh, i), *material, toWorld * CloseShapes::PlaceOf(closeUp), values, closeUp.place);
}

DrawList::Ranges DrawList::SubMeshOf(const Mesh& mesh, std::size_t number) {
    const auto& part = mesh.SubMeshes()[number];
    _ranges.push_back({part.firstIndex, part.indexCount});
    return {_ranges.size() - 1, 1};
}

void DrawList::Add(const Mesh& mesh, Ranges ranges, const Material& material, const Mat4& toWorld,
                   const ShaderValues& values, Vec3 lightPlace) {
    static const PropertyId Visibility = "_Visibility";
    const auto& shader = material.GetShader();
    if (ranges.count == 0 || (_view.isMirrored && !shader.IsMirrored())) return;
    const auto add = [&](int queue, int pass) {
        const float order = queue < FirstTranslucentQueue ? _distance : -_distance;
        _entries.push_back({queue, order, &mesh, &material, ranges, pass, &values, toWorld, lightPlace});
    };
    const float visibility = values.Has(Visibility) ? values.GetFloat(Visibility) : 1;
    const int ghost = visibility < 1 ? shader.PassNamed("Ghost") : -1;
    if (ghost < 0) {
        add(material.Queue(), 0);
    } else if (visibility > 0) {
        // First the shape alone, so that nothing of the inside shines through.
        add(FirstTranslucentQueue - 2, shader.PassNamed("Solid"));
        add(FirstTranslucentQueue - 1, ghost);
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
            const Vec3 light = Atmosphere::LightAt(entry.lightPlace) + Atmosphere::Current().SkyLight();
            Graphics::Globals().SetVector(LightHere, Vec4(glm::min(light, 1.3f), 1));
        }
        const auto draw = [&](const ShaderValues& values) {
            Graphics::DrawMesh(*entry.mesh, entry.toWorld, *entry.material,
                               std::span(_ranges).subspan(entry.ranges.first, entry.ranges.count), entry.pass, &values);
        };
        const auto& source = entry.material->GetShader().Source();
        const int numbers = ShaderPrograms::AreRehearsed && source.mostSettled > 0 ? source.mostSettled + 1 : 0;
        for (int number = 0; number < numbers; ++number) {
            ShaderValues values = *entry.values;
            values.SetInt(source.settled, number);
            draw(values);
        }
        draw(*entry.values);
    }
}
