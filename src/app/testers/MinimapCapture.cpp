/*
 * Draws the road meshes with a single material into a square texture, seen straight from above
 * without perspective. Capturing by hand also writes the picture to a file. The active target and
 * the matrices are remembered first and restored last, so a capture in the middle of a frame
 * doesn't disturb other drawing.
 */
#include "app/testers/MinimapCapture.h"

#include <bit>
#include <fstream>

#include "engine/core/Log.h"
#include "engine/graphics/Graphics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Folders.h"

REGISTER_TYPE(MinimapCapture);

void MinimapCapture::SetCaptureResolution(int pixels) {
    // Takes the nearer of the powers of two around the wanted size; a tie goes up. For 700 they
    // are 512 and 1024, at distances 188 and 324, so 512 is chosen; 768 lies halfway and becomes
    // 1024.
    const unsigned wanted = unsigned(std::max(64, pixels)), below = std::bit_floor(wanted);
    _captureResolution = int(wanted - below < below * 2 - wanted ? below : below * 2);
}

void MinimapCapture::Update() {
    if (AutoCapture) Capture();
}

static bool IsRoadPiece(const MeshRenderer& renderer) {
    // The name is looked for on the parent, so a mesh without a parent is never drawn, whatever
    // its own name.
    const auto* parent = renderer.Owner().Parent();
    return parent && renderer.Shape &&
           (parent->Name().starts_with("Road Straight") || parent->Name().starts_with("Road Intersection"));
}

void MinimapCapture::Capture() {
    if (_captureResolution <= 0 || !_minimapCaptureMaterial) return;
    const int size = _captureResolution;
    // The texture is kept until the size changes, so automatic capture doesn't allocate one in
    // every frame.
    if (!CapturedTexture || CapturedTexture->Width() != size)
        CapturedTexture = MakeOwned<RenderTexture>(size, size, true);

    auto* const lastTarget = Graphics::ActiveTarget();
    const Mat4 lastView = Graphics::View(), lastProjection = Graphics::Projection();
    const float reach = _captureAreaSize / 2;
    const Vec3 here = Owner().Position();
    // Puts a world point at (x - here.x, here.z - z, y + _yOffset), so this object's position is
    // the centre of the picture and its own height plays no part. With the default offset of -100
    // and clip planes at 0 and 200, heights from -100 to 100 are drawn.
    const Mat4 fromAbove = glm::translate(Mat4{1}, Vec3{-here.x, here.z, _yOffset}) *
                           glm::rotate(Mat4{1}, glm::radians(90.0f), Vec3{1, 0, 0});
    Graphics::SetActiveTarget(CapturedTexture.get());
    Graphics::SetViewAndProjection(Mat4{1}, glm::ortho(-reach, reach, -reach, reach, _nearClip, _farClip));
    Graphics::Clear({0, 0, 0, 0});
    for (const auto* renderer : Scenes::FindAll<MeshRenderer>())
        if (IsRoadPiece(*renderer))
            Graphics::DrawMesh(*renderer->Shape, fromAbove * renderer->Owner().LocalToWorld(),
                               *_minimapCaptureMaterial);

    // The pixels have to be read while the captured texture is still the active target, so this
    // comes before the former one is restored.
    if (!AutoCapture && Graphics::IsReady()) {
        const auto picture = MakeOwned<Texture>(TextureShape{.width = size, .height = size});
        Graphics::ReadPixels({0, 0}, {size, size}, *picture);
        const auto file = Folders::Persistent() + "/test.png";
        std::ofstream out(file, std::ios::binary);
        out << picture->ToPng();
        // A file that couldn't be opened or written leaves the stream in a failed state, so this
        // one check covers both.
        if (out.flush())
            Log::Error("saved to " + file);
        else
            Log::Error("The map cannot be written to " + file);
    }
    Graphics::SetActiveTarget(lastTarget);
    Graphics::SetViewAndProjection(lastView, lastProjection);
}
