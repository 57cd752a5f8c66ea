// Paints one receiver's share of a livery on the graphics card.
//
// The receiver's mesh is drawn with its texture coordinates as places on the target, so that each texel is written by
// the surface point that shows it. The shaders look where that point lies in each projector's box. All painting goes to
// a working texture: what the car shows changes in one go, at the end. Where only some projectors have changed, only
// what lies in their boxes is painted anew.
#pragma once
#include "cars/visuals/livery/BakeOperation.h"
#include "cars/visuals/livery/DecalPatch.h"
#include "cars/visuals/livery/DecalReceiver.h"
#include "engine/graphics/RenderTexture.h"

class DecalTextureBaker {
public:
    explicit DecalTextureBaker(DecalReceiver& target);
    DecalTextureBaker(const DecalTextureBaker&) = delete;
    ~DecalTextureBaker();  // the receiver shows nothing then

    const Ref<DecalReceiver> Target;

    void EnqueueBakeSteps(BakeOperation& bakeOperation, const SceneObject& mirrorPlane,
                          const std::vector<Ref<DecalProjector>>& inputProjectors);
    void DisposeOfAllResourcesExceptOutput();
    void CompressOutputAndReleaseRt();

    // Whether a projector paints the receiver at all.
    static bool IsReached(const DecalReceiver& receiver, const DecalProjector& projector,
                          const SceneObject& mirrorPlane);

private:
    static constexpr std::size_t MostProjectorsPerStep = 8;
    static constexpr int WholeMesh = -1;

    // One projector as it is drawn into this receiver.
    struct DrawOperation {
        Ref<::DecalDefinition> DecalDefinition;
        Colour Color;
        Mat4 VertexToUv;
        Vec3 Position, Scale;
        bool Mirror, CutThrough, Erase, Invert;
        Mat4 WorldToMirrorPlane;
        int SubMesh = WholeMesh;  // of the patch

        bool PaintsLike(const DrawOperation& other) const;
        DecalPatch::Boxes Boxes() const;
    };
    DrawOperation OperationFor(const DecalProjector& projector, const SceneObject& mirrorPlane) const;

    Owned<RenderTexture> MakeTarget(const char* use, bool isOutput = false) const;
    static DecalPatch::Boxes BoxesOfChanges(const std::vector<DrawOperation>& before,
                                            const std::vector<DrawOperation>& after);
    void KeepNotes(const std::vector<DrawOperation>& before);
    void DrawInTextureSpace(CommandBuffer& cmd, const Material& material, int subMesh = WholeMesh,
                            const ShaderValues* values = nullptr) const;
    void DrawValidTexelMaskStep(CommandBuffer& cmd);
    void ClearWorkingStep(CommandBuffer& cmd);
    void DrawProjectorsStep(CommandBuffer& cmd, DecalTextureBank& bank, const std::vector<DrawOperation>& operations);
    void TransferWorkingToOutputStep(CommandBuffer& cmd);
    void ClearOutputStep(CommandBuffer& cmd);
    void ShowOutput();

    Ref<Mesh> _mesh;
    std::vector<DrawOperation> _painted;  // on the working texture
    DecalPatch _patch;                    // where something is painted anew
    bool _paintsAll = true;
    Owned<RenderTexture> _validTexelMask, _working, _output;
    Owned<RenderTexture> _previousOutput;  // of another size: shown until the new one is painted
    Owned<Texture> _compressedOutput;
    bool _outputIsClear = false;
};
