/*
 * Sends the canvases' drawings to the graphics card and draws them, to the screen or into a
 * picture. Both ways first bring canvases and atlas up to date, in this order, as building
 * canvases may add glyphs to the atlas. Each drawing has a mesh of its own, which is filled again
 * only when the drawing's version differs. Inner canvases are drawn recursively, at their place
 * among the outer one's draws.
 */
#include "engine/ui/CanvasRenderer.h"

#include "engine/glyphs/Atlas.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/ShaderSource.h"
#include "engine/input/Devices.h"

// Runs while statics are initialised. The operands go from left to right, so the shared part is
// known before the shaders are added.
static const bool IsShaderKnown = ShaderSource::AddPart("Interface",
#include "engine/ui/shaders/InterfaceParts.shader"
                                                        ) &&
                                  Shader::AddBuiltIn("Interface",
#include "engine/ui/shaders/Interface.shader"
                                                     ) &&
                                  Shader::AddBuiltIn("InterfaceColour",
#include "engine/ui/shaders/InterfaceColour.shader"
                                  );

CanvasRenderer& CanvasRenderer::Instance() {
    static auto& renderer = *new CanvasRenderer;
    return renderer;
}

const VertexLayout& CanvasRenderer::Layout() {
    // Offsets follow UiVertex by themselves, but number types and counts have to be kept in step
    // with its fields by hand.
    static const VertexLayout layout{
        sizeof(UiVertex),
        {{VertexInput::Position, VertexNumber::Float, 3, offsetof(UiVertex, position)},
         {VertexInput::Colour, VertexNumber::UnsignedByteShare, 4, offsetof(UiVertex, colour)},
         {VertexInput::Uv, VertexNumber::Float, 4, offsetof(UiVertex, uv0)},
         {VertexInput::Uv1, VertexNumber::Float, 4, offsetof(UiVertex, uv1)}}};
    return layout;
}

void CanvasRenderer::Prepare() {
    // The map's keys are bare addresses, which a new drawing may get again, so entries of ended
    // drawings are dropped.
    std::erase_if(_uploaded, [](const auto& known) { return !known.second.drawing; });
    Canvas::ForceUpdateAll();  // what the last tasks of the frame changed, e.g. the first frame of an intro
    UpdateAtlas();
}

void CanvasRenderer::DrawAll() {
    auto& renderer = Instance();
    renderer.Prepare();
    const Vec2 screen = Devices::ScreenSize();
    Graphics::SetViewAndProjection(Mat4{1}, glm::ortho(0.0f, screen.x, 0.0f, screen.y, -1e4f, 1e4f));
    for (const auto* canvas : Canvas::All()) renderer.Draw(canvas->Drawing());
}

void CanvasRenderer::DrawInto(const Canvas& canvas, RenderTexture& picture) {
    if (!Graphics::IsReady()) return;
    Instance().Prepare();
    // Target and matrices are noted here and put back at the end, so that a caller in the midst of
    // drawing can go on.
    auto* const before = Graphics::ActiveTarget();
    const Mat4 view = Graphics::View(), projection = Graphics::Projection();
    Graphics::SetActiveTarget(&picture);
    const Vec2 screen = Devices::ScreenSize();
    // Half the width shown, in screen pixels: a screen of 1920x1080 and a square picture give 540,
    // so x goes from 420 to 1500.
    const float reach = screen.y * float(picture.Width()) / float(picture.Height()) / 2;
    Graphics::SetViewAndProjection(Mat4{1},
                                   glm::ortho(screen.x / 2 - reach, screen.x / 2 + reach, 0.0f, screen.y, -1e4f, 1e4f));
    Instance().Draw(canvas.Drawing());
    Graphics::SetActiveTarget(before);
    Graphics::SetViewAndProjection(view, projection);
}

void CanvasRenderer::UpdateAtlas() {
    const auto& pixels = Atlas::Pixels();
    if (!_atlas || _atlas->Width() != pixels.width) {
        _atlas = MakeOwned<Texture>(
            TextureShape{.width = pixels.width, .height = pixels.height, .format = TextureFormat::R8});
        _atlas->SetName("Interface atlas");
        // Makes the new texture count as out of date, so that the pixels are copied below.
        _atlasChanges = -1;
    }
    if (std::exchange(_atlasChanges, Atlas::ChangeCount()) == Atlas::ChangeCount()) return;
    std::ranges::copy(pixels.coverage, _atlas->Pixels().begin());
    _atlas->Apply();
}

void CanvasRenderer::Draw(const CanvasDrawing& drawing) {
    if (drawing.draws.empty()) return;
    static const PropertyId Picture = "_Texture";
    // This reference must outlive the recursive calls below, which may add entries: a std::map
    // does not move its elements then.
    auto& uploaded = _uploaded[&drawing];
    if (!uploaded.drawing || uploaded.version != drawing.version) {
        uploaded.drawing = &drawing;
        uploaded.version = drawing.version;
        uploaded.mesh->Set<UiVertex>(Layout(), drawing.vertices, drawing.indices, {});
        std::vector<SubMesh> parts;
        // Draws of inner canvases get an empty part too, so that a draw and its part share the
        // same index.
        for (const auto& draw : drawing.draws) parts.push_back({{}, draw.firstIndex, draw.indexCount});
        uploaded.mesh->SetSubMeshes(std::move(parts));
    }
    ShaderValues values;
    for (int i = 0; i < int(drawing.draws.size()); ++i) {
        const auto& draw = drawing.draws[std::size_t(i)];
        if (draw.inner) Draw(*draw.inner);
        // Leaves out inner canvases, drawn just above, and pictures whose texture has ended.
        if (draw.indexCount == 0 || (draw.isPicture && !draw.texture)) continue;
        values.SetTexture(Picture, draw.isPicture ? draw.texture.Get() : _atlas.get());
        const auto& own = draw.isPlain ? *_colour : *_plain;
        Graphics::DrawMesh(*uploaded.mesh, Mat4{1}, draw.material ? *draw.material : own, i, 0, &values);
    }
}
