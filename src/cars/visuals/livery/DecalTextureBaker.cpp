/*
 * Paints one receiver's share of the livery into a texture, in steps that are queued now and run
 * later. EnqueueBakeSteps compares the projectors that reach the receiver with _painted, the notes
 * of the last bake, and lets _patch cut out what changed. The steps then clear that part of
 * _working, draw the decals there and carry it over to _output, which the receiver shows. They
 * read _paintsAll, _patch and the targets when they run, so the baker must outlive them, and they
 * must be done before the next call queues more.
 */
#include "cars/visuals/livery/DecalTextureBaker.h"

#include <algorithm>

#include "engine/graphics/Graphics.h"
#include "foundation/D.h"

namespace {

struct Materials {
    Material DrawValidTexelMask{"Hidden/Decals/DrawValidTexelMask"};
    Material DrawDecalProjector{"Hidden/Decals/DrawDecalProjector"};
    Material EraseDecalProjector{"Hidden/Decals/EraseDecalProjector"};
    Material PadDecalTexture{"Hidden/Decals/PadDecalTexture"};

    static const Materials& Get() {
        static const auto& materials = *new Materials;  // lives as long as the program
        return materials;
    }
};

bool IsValid(const Owned<RenderTexture>& texture, int width, int height) {
    return texture && texture->Width() == width && texture->Height() == height;
}

// The sRGB curve: 0.5 on the screen is about 0.214 in linear light.
float ToLinear(float value) { return value <= 0.04045f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f); }

// The surfaces decide how far the projector's own categories count: not at all for Body and All,
// only the window ones for Windows, and as they stand otherwise.
DecalCategory AllowedCategories(const DecalProjector& projector) {
    switch (projector.DecalSurfaces()) {
        case DecalSurfaces::Body:
            return DecalCategory::AnyNonWindow;
        case DecalSurfaces::Windows:
            return projector.DecalCategories() & DecalCategory::AnyWindow;
        case DecalSurfaces::All:
            return DecalCategory::AnyNonWindow | DecalCategory::AnyWindow;
        default:
            return projector.DecalCategories();
    }
}

}  // namespace

DecalTextureBaker::DecalTextureBaker(DecalReceiver& target) : Target(&target) {
    // Without a renderer _mesh stays empty, and EnqueueBakeSteps then queues nothing.
    if (const auto* renderer = target.Owner().GetComponent<MeshRenderer>()) _mesh = renderer->Shape;
}

DecalTextureBaker::~DecalTextureBaker() {
    // The output is destroyed with the baker, so the receiver must let go of it first.
    if (Target) Target->ClearDecalTexture();
}

bool DecalTextureBaker::IsReached(const DecalReceiver& receiver, const DecalProjector& projector,
                                  const SceneObject& mirrorPlane) {
    if (!DecalTextureBank::HasTexture(projector)) return false;
    const int category = int(receiver.DecalCategory());
    // Each bit of the receiver's category must be allowed; one shared bit is not enough. A
    // category without bits passes.
    if ((category & ~int(AllowedCategories(projector))) != 0) return false;
    Bounds bounds = receiver.MeshRenderer()->WorldBounds();
    if (projector.ProjectionBounds().Touches(bounds)) return true;
    if (!projector.Mirror()) return false;
    // Mirrors the receiver instead of the projector: a centre at x 0.8 in the mirror plane's space
    // is tried at -0.8, with the same half size.
    const Vec3 half = bounds.Size() * 0.5f, centre = mirrorPlane.ToLocal(bounds.Centre());
    const Vec3 mirrored = mirrorPlane.ToWorld({-centre.x, centre.y, centre.z});
    return projector.ProjectionBounds().Touches({mirrored - half, mirrored + half});
}

void DecalTextureBaker::EnqueueBakeSteps(BakeOperation& bakeOperation, const SceneObject& mirrorPlane,
                                         const std::vector<Ref<DecalProjector>>& inputProjectors) {
    if (!_mesh || !Target->MeshRenderer()) return;
    const int width = Target->Width(), height = Target->Height();
    // Must be settled before the targets are dropped and _painted is replaced below. Empty notes
    // ask for a full bake too: a bake without decals clears only the output, so _working may still
    // hold old paint.
    _paintsAll = _painted.empty() || !IsValid(_working, width, height) || !IsValid(_output, width, height);
    if (!IsValid(_validTexelMask, width, height)) {
        // Dropped now and made in a later step, so that the old and the new one are not held
        // together.
        _validTexelMask = nullptr;
        bakeOperation.EnqueueStep([this](CommandBuffer&) { _validTexelMask = MakeTarget(" Valid Texel Mask Target"); });
        bakeOperation.EnqueueStep([this](CommandBuffer& cmd) { DrawValidTexelMaskStep(cmd); });
    }
    if (!IsValid(_working, width, height)) {
        _working = nullptr;
        bakeOperation.EnqueueStep([this](CommandBuffer&) { _working = MakeTarget(" Working Target"); });
    }
    if (!IsValid(_output, width, height)) {
        // The receiver still shows the old output, so it is kept until ShowOutput puts the new one
        // in its place.
        if (_output) _previousOutput = std::move(_output);
        _outputIsClear = false;  // of the old one: the new one must be cleared or painted before it may be left alone
        bakeOperation.EnqueueStep([this](CommandBuffer&) { _output = MakeTarget(" Output Target", true); });
    }

    std::vector<DrawOperation> operations;
    for (const auto& projector : inputProjectors)
        if (IsReached(*Target, *projector, mirrorPlane)) operations.push_back(OperationFor(*projector, mirrorPlane));
    // The notes are copied before SubMesh is set, which does no harm, as PaintsLike does not look
    // at it.
    const auto before = std::exchange(_painted, operations);
    if (!operations.empty()) {  // each is drawn where it lies: a small one costs little, however many there are
        std::vector<DecalPatch::Boxes> decals;
        // The size is taken after the push, so the numbers begin at 1: sub-mesh 0 of the patch
        // holds the triangles of all changes together.
        for (auto& operation : operations) decals.push_back(operation.Boxes()), operation.SubMesh = int(decals.size());
        // For a full bake, an empty list stands in for the notes, so that each decal counts as new
        // and its boxes are covered.
        _patch.Cover(*_mesh, BoxesOfChanges(_paintsAll ? std::vector<DrawOperation>() : before, operations), decals,
                     width);
        if (!_paintsAll) KeepNotes(before);
        // No triangle lies in a changed box, so the output is right as it is. This is also the way
        // out when no decal differs.
        if (_patch.Triangles().IsEmpty() && !_paintsAll) return;
    }
    // Nothing is left to see: the output is cleared, or left alone if it is clear already.
    if (operations.empty() || _patch.Triangles().IsEmpty()) {
        if (!_outputIsClear) bakeOperation.EnqueueStep([this](CommandBuffer& cmd) { ClearOutputStep(cmd); });
        return;
    }
    bakeOperation.EnqueueStep([this](CommandBuffer& cmd) { ClearWorkingStep(cmd); });
    // Long liveries are split over several steps. The order is kept, since later decals lie on
    // top. Each step owns a copy of its share, as operations is gone by the time it runs, and
    // bakeOperation must still be there for its bank.
    for (std::size_t first = 0; first < operations.size(); first += MostProjectorsPerStep) {
        const auto end = std::min(first + MostProjectorsPerStep, operations.size());
        bakeOperation.EnqueueStep(
            [this, bank = &bakeOperation.TextureBank,
             part = std::vector(operations.begin() + std::ptrdiff_t(first), operations.begin() + std::ptrdiff_t(end))](
                CommandBuffer& cmd) { DrawProjectorsStep(cmd, *bank, part); });
    }
    bakeOperation.EnqueueStep([this](CommandBuffer& cmd) { TransferWorkingToOutputStep(cmd); });
}

// All that differs lies between what is the same at the beginning and at the end.
DecalPatch::Boxes DecalTextureBaker::BoxesOfChanges(const std::vector<DrawOperation>& before,
                                                    const std::vector<DrawOperation>& after) {
    const auto isSame = [](const DrawOperation& a, const DrawOperation& b) { return a.PaintsLike(b); };
    // From A B C to A D C, the boxes of B and D are returned: B's place must be freed of old paint
    // and D's painted. If C is only added to A B, its boxes alone come back.
    const auto start = std::ranges::mismatch(before, after, isSame);
    // Starts behind the common beginning, so that nothing is counted twice: from A A to A, the
    // second A is what changed.
    const auto end = std::ranges::mismatch(std::ranges::subrange(start.in1, before.end()) | std::views::reverse,
                                           std::ranges::subrange(start.in2, after.end()) | std::views::reverse, isSame);
    DecalPatch::Boxes boxes;
    for (const auto& changed :
         {std::ranges::subrange(start.in1, end.in1.base()), std::ranges::subrange(start.in2, end.in2.base())})
        for (const auto& operation : changed) std::ranges::copy(operation.Boxes(), std::back_inserter(boxes));
    return boxes;
}

// What is not painted anew stays noted as it was painted: many small steps are a large one.
void DecalTextureBaker::KeepNotes(const std::vector<DrawOperation>& before) {
    const auto isSame = [](const DrawOperation& a, const DrawOperation& b) { return a.PaintsLike(b); };
    const auto start = std::ranges::mismatch(before, _painted, isSame);
    // PaintsLike lets small differences pass. If the notes followed them, a decal moving by
    // 0.00006 a bake would never be repainted; against the old note, the second step makes 0.00012
    // and counts.
    std::copy(before.begin(), start.in1, _painted.begin());
    const auto end =
        std::ranges::mismatch(std::ranges::subrange(start.in1, before.end()) | std::views::reverse,
                              std::ranges::subrange(start.in2, _painted.end()) | std::views::reverse, isSame);
    // The common ends are equally long, so this fills _painted exactly to its end.
    std::copy(end.in1.base(), before.end(), end.in2.base());
}

bool DecalTextureBaker::DrawOperation::PaintsLike(const DrawOperation& other) const {
    const auto isClose = [](const Mat4& a, const Mat4& b) {  // the car may lie a little otherwise
        for (int column = 0; column < 4; ++column)
            if (glm::any(glm::greaterThan(glm::abs(a[column] - b[column]), Vec4(1e-4f)))) return false;
        return true;
    };
    return DecalDefinition == other.DecalDefinition && Color == other.Color && Mirror == other.Mirror &&
           CutThrough == other.CutThrough && Erase == other.Erase && Invert == other.Invert &&
           isClose(VertexToUv, other.VertexToUv);
}

DecalPatch::Boxes DecalTextureBaker::DrawOperation::Boxes() const {
    if (!Mirror) return {VertexToUv};
    // Read from the right, the second matrix takes a point of the mesh into the mirror plane's
    // space, turns its x about, brings it back and then into the box. A triangle lies in it if its
    // mirror image lies in the decal.
    const Mat4 flip = glm::scale(Mat4{1}, {-1, 1, 1});
    return {VertexToUv, VertexToUv * glm::inverse(WorldToMirrorPlane) * flip * WorldToMirrorPlane};
}

DecalTextureBaker::DrawOperation DecalTextureBaker::OperationFor(const DecalProjector& projector,
                                                                 const SceneObject& mirrorPlane) const {
    // Both matrices below start from the mesh's own space, WorldToMirrorPlane too, so they can be
    // used on vertices directly. The values are copies: later edits of the projector do not reach
    // steps already queued. Alpha is not a light value and stays as it is.
    const Mat4& toWorld = Target->MeshRenderer()->Owner().LocalToWorld();
    const Colour& colour = projector.Color();
    return {projector.DecalDefinition(),
            {ToLinear(colour.r), ToLinear(colour.g), ToLinear(colour.b), colour.a},
            projector.ProjectionMatrix() * toWorld,
            projector.ProjectionPosition(),
            projector.ProjectionScale(),
            projector.Mirror(),
            projector.CutThrough(),
            projector.Erase(),
            projector.Invert(),
            mirrorPlane.WorldToLocal() * toWorld};
}

Owned<RenderTexture> DecalTextureBaker::MakeTarget(const char* use, bool isOutput) const {
    // The size is asked for when the step runs. If it has changed since the step was queued,
    // IsValid finds out at the next bake.
    auto texture = MakeOwned<RenderTexture>(
        RenderTextureShape{.width = Target->Width(), .height = Target->Height(), .hasMips = isOutput});
    texture->SetName(Target->Owner().Name() + use);
    // Only the output is seen on the car, so it alone gets mips and smooth filtering; the others
    // keep their texels unmixed.
    texture->Filter = isOutput ? TextureFilter::Smooth : TextureFilter::Point;
    if (isOutput) texture->Anisotropy = 2;
    return texture;
}

void DecalTextureBaker::DrawInTextureSpace(CommandBuffer& cmd, const Material& material, int subMesh,
                                           const ShaderValues* values) const {
    if (!_mesh) return;
    // Spreads 0 to 1 over the whole target with 0 at the top, the same way up as the rectangles of
    // DecalPatch::FillPlaces.
    cmd.SetViewAndProjection(Mat4{1}, glm::ortho(0.0f, 1.0f, 1.0f, 0.0f, -10.0f, 10.0f));
    cmd.DrawMesh(subMesh == WholeMesh ? *_mesh : _patch.Triangles(), Mat4{1}, material, subMesh, 0, values);
}

void DecalTextureBaker::DrawValidTexelMaskStep(CommandBuffer& cmd) {
    cmd.SetTarget(_validTexelMask.get(), Contents::Discard);
    cmd.Clear({0, 0, 0, 0});
    DrawInTextureSpace(cmd, Materials::Get().DrawValidTexelMask);
}

void DecalTextureBaker::ClearWorkingStep(CommandBuffer& cmd) {
    // A partial bake needs the old paint around the changed triangles, so it must be loaded; a
    // full one can drop it.
    cmd.SetTarget(_working.get(), _paintsAll ? Contents::Discard : Contents::Load);
    if (_paintsAll) return cmd.Clear({0, 0, 0, 0});
    static const PropertyId Colour = "_Colour";
    ShaderValues nothing;
    nothing.SetColour(Colour, {0, 0, 0, 0});
    // Sub-mesh 0, the changed triangles, drawn with a colour of zeros: the mask's material serves
    // to wipe just these.
    DrawInTextureSpace(cmd, Materials::Get().DrawValidTexelMask, 0, &nothing);
}

void DecalTextureBaker::DrawProjectorsStep(CommandBuffer& cmd, DecalTextureBank& bank,
                                           const std::vector<DrawOperation>& operations) {
    static const PropertyId VertexToUv = "_PaintProjector_VertexToUv", Picture = "_PaintProjector_Texture",
                            Color = "_PaintProjector_Color",
                            MirrorCutThroughInvert = "_PaintProjector_MirrorCutThroughInvert",
                            Scale = "_PaintProjector_Scale", SideSign = "_PaintProjector_SdfMirrorCorrectionSideSign",
                            WorldToMirrorPlane = "_PaintProjector_WorldToMirrorPlane",
                            MirrorPlaneToWorld = "_PaintProjector_MirrorPlaneToWorld";
    // Earlier steps of the same bake have painted here already, so their work must be loaded.
    cmd.SetTarget(_working.get(), Contents::Load);
    for (const auto& operation : operations) {
        if (!operation.DecalDefinition) continue;
        const auto& decal = *operation.DecalDefinition;
        const Texture* picture = nullptr;
        try {
            picture = bank.Get(operation.DecalDefinition);
        } catch (const AssetError& error) {
            D::Error(error.what());  // the rest of the livery is still worth having
            continue;
        }
        ShaderValues values;
        values.SetMatrix(VertexToUv, operation.VertexToUv);
        values.SetTexture(Picture, picture);
        // Erasing takes no colour from the decal.
        values.SetColour(Color, operation.Erase ? Colour{} : operation.Color);
        values.SetVector(MirrorCutThroughInvert,
                         {float(operation.Mirror), float(operation.CutThrough), float(operation.Invert), 0});
        values.SetVector(Scale, {operation.Scale, 0});
        // The side comes from the projector's local x; exactly 0 counts as the positive side.
        values.SetVector(SideSign, {float(decal.TreatAsSdf), float(decal.ApplyMirrorCorrection),
                                    operation.Position.x >= 0 ? 1.0f : -1.0f, 0});
        values.SetMatrix(WorldToMirrorPlane, operation.WorldToMirrorPlane);
        values.SetMatrix(MirrorPlaneToWorld, glm::inverse(operation.WorldToMirrorPlane));
        cmd.SetGlobals(values);
        const auto& materials = Materials::Get();
        // The sub-mesh keeps the drawing to the triangles this decal reaches within the change.
        DrawInTextureSpace(cmd, operation.Erase ? materials.EraseDecalProjector : materials.DrawDecalProjector,
                           operation.SubMesh);
    }
}

void DecalTextureBaker::TransferWorkingToOutputStep(CommandBuffer& cmd) {
    static const PropertyId ValidTexelMask = "_ValidTexelMask", BlitTexture = "_BlitTexture", Turn = "_FillTurn";
    _outputIsClear = false;
    ShaderValues values;
    values.SetTexture(ValidTexelMask, _validTexelMask.get());
    values.SetTexture(BlitTexture, _working.get());
    cmd.SetGlobals(values);
    if (_paintsAll) {
        // Pads the whole texture, while the other branch draws only the tiles that changed
        // triangles lie on, with their room.
        cmd.Blit(nullptr, _output.get(), &Materials::Get().PadDecalTexture);
    } else {
        values.SetFloat(Turn, -1);
        cmd.SetTarget(_output.get());
        cmd.DrawMesh(_patch.Places(), Mat4{1}, Materials::Get().PadDecalTexture, -1, 0, &values);
    }
    // The smaller levels are made from the finished picture, so this must follow the drawing and
    // come before it is shown.
    cmd.GenerateMips(*_output);
    ShowOutput();
}

void DecalTextureBaker::ClearOutputStep(CommandBuffer& cmd) {
    // Noted when the step runs, so that the next bake without decals need not clear again.
    _outputIsClear = true;
    cmd.SetTarget(_output.get(), Contents::Discard);
    cmd.Clear({0, 0, 0, 0});
    cmd.GenerateMips(*_output);
    ShowOutput();
}

void DecalTextureBaker::ShowOutput() {
    // The receiver gets the new texture first; only then may the ones it showed before be
    // destroyed.
    Target->SetDecalTexture(_output.get());
    _previousOutput = nullptr, _compressedOutput = nullptr;
}

// Frees memory between edits. The price is that the next bake finds no valid _working and paints
// everything.
void DecalTextureBaker::DisposeOfAllResourcesExceptOutput() { _validTexelMask = nullptr, _working = nullptr; }

void DecalTextureBaker::CompressOutputAndReleaseRt() {
    // Nothing to do without an output, or when this one has been read back already.
    if (!_output || _compressedOutput) return;
    const IVec2 size{_output->Width(), _output->Height()};
    _compressedOutput = MakeOwned<Texture>(TextureShape{.width = size.x, .height = size.y, .hasMips = true});
    _compressedOutput->SetName(Target->Owner().Name() + " Compressed Output");
    // ReadPixels reads from the active target, so the output is made active for just this call.
    Graphics::SetActiveTarget(_output.get());
    Graphics::ReadPixels({0, 0}, size, *_compressedOutput);
    Graphics::SetActiveTarget(nullptr);
    _compressedOutput->Apply(true);
    // As in ShowOutput, the receiver changes over before the old texture goes. With _output gone,
    // the next bake makes a new one and paints everything.
    Target->SetDecalTexture(_compressedOutput.get());
    _output = nullptr;
}
