#include "engine/graphics/Graphics.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/graphics/DeviceFrame.h"
#include "engine/graphics/DeviceMesh.h"
#include "engine/graphics/DeviceTexture.h"
#include "engine/graphics/GraphicsDevice.h"
#include "engine/graphics/RenderQuality.h"
#include "engine/graphics/ShaderPrograms.h"
#include "engine/input/Devices.h"

static const bool AreShadersKnown = ShaderSource::AddPart("Fill",
#include "engine/graphics/shaders/Fill.shader"
                                                          ) &&
                                    Shader::AddBuiltIn("Copy",
#include "engine/graphics/shaders/Copy.shader"
                                                       ) &&
                                    Shader::AddBuiltIn("Darken",
#include "engine/graphics/shaders/Darken.shader"
                                    );

namespace {

GraphicsDevice& Device() { return GraphicsDevice::Current(); }

struct State {
    Ref<RenderTexture> target;    // none: the screen
    Owned<RenderTexture> screen;  // in place of a window that would brighten it
    Mat4 view{1}, projection{1};
    bool areFacesInverted = false;
    ShaderValues globals;
    Graphics::Counts drawn;
};
State& TheState() {
    static auto& state = *new State;
    return state;
}

RenderTexture* InPlaceOfWindow() {
    if (!Device().brightensWindow) return nullptr;
    auto& screen = TheState().screen;
    const IVec2 size(glm::max(Devices::ScreenSize(), Vec2{1}));
    if (!screen || IVec2{screen->Width(), screen->Height()} != size)
        screen = MakeOwned<RenderTexture>(size.x, size.y, true);
    return screen.get();
}

void FinishTarget() {
    const auto target = TheState().target;
    if (target && target->IsDrawn()) DeviceFrame::Of(*target).Finish();
}

void UpdateWorldToClip() {
    static const PropertyId WorldToClip = "_WorldToClip", SkyToClip = "_SkyToClip", Eye = "_Eye", Pixel = "_Pixel";
    auto& state = TheState();
    // Render textures lie upside down, so that their first row is the top one.
    const Mat4 turn = state.target ? glm::scale(Mat4{1}, Vec3{1, -1, 1}) : Mat4{1};
    state.globals.SetMatrix(WorldToClip, turn * state.projection * state.view);
    state.globals.SetMatrix(SkyToClip, turn * state.projection * Mat4(glm::mat3(state.view)));
    state.globals.SetVector(Eye, glm::inverse(state.view)[3]);
    const float height = state.target ? float(state.target->Height()) : Devices::ScreenSize().y;
    state.globals.SetFloat(Pixel, 2 / (state.projection[1][1] * std::max(height, 1.0f)));
}

int StencilReference(const PassState& pass, const Material& material, const ShaderValues* values) {
    if (pass.stencilTest == StencilTest::Off) return 0;
    const ShaderValues& holder = values && values->Has(pass.stencilReference) ? *values : material;
    return holder.GetInt(pass.stencilReference);
}

const Mesh& FullScreen() {
    static auto& mesh = *[] {
        const DynamicVertex corners[]{
            {{-1, -1, 0}, {}, {}, {0, 1}}, {{-1, 3, 0}, {}, {}, {0, -1}}, {{3, -1, 0}, {}, {}, {2, 1}}};
        const std::uint32_t indices[]{0, 1, 2};
        auto* made = Object::New<Mesh>();
        made->Set(corners, indices, {Vec3{-1}, Vec3{1}});
        return made;
    }();
    return mesh;
}

}  // namespace

void Graphics::Start() {
    Device().Start();
    RenderQuality::SetSparing(IsSoftware());
    SetActiveTarget(nullptr);
}

void Graphics::Stop() {
    if (!IsReady()) return;
    SetActiveTarget(nullptr);
    DeviceCopy::FreeAll();
    Device().isReady = Device().isSoftware = false;
    RenderQuality::SetSparing(false);
}

bool Graphics::IsReady() { return Device().isReady; }
const std::string& Graphics::DeviceName() { return Device().name; }
const std::string& Graphics::VendorName() { return Device().vendor; }
bool Graphics::IsSoftware() { return Device().isSoftware; }
const std::string& Graphics::Version() { return Device().version; }
const std::string& Graphics::ShaderLevel() { return Device().shaderLevel; }
ShaderValues& Graphics::Globals() { return TheState().globals; }
Graphics::Counts& Graphics::Drawn() { return TheState().drawn; }

void Graphics::CompileShaders() {
    if (IsReady()) ShaderPrograms::CompileAll();
}

Graphics::Usage Graphics::InUse() {
    Usage usage;
    for (const auto* holder : DeviceCopy::Holders()) {
        if (const auto* texture = dynamic_cast<const DeviceTexture*>(holder->get()))
            ++usage.textures, usage.bytes += texture->Bytes();
        usage.meshes += dynamic_cast<const DeviceMesh*>(holder->get()) != nullptr;
        usage.shaders += dynamic_cast<const ShaderPrograms*>(holder->get()) != nullptr;
    }
    return usage;
}

RenderTexture* Graphics::ActiveTarget() {
    auto* const target = TheState().target.Get();
    return target == TheState().screen.get() ? nullptr : target;
}

void Graphics::SetActiveTarget(RenderTexture* target, int face) {
    if (IsReady()) {
        FinishTarget();
        TheState().target = nullptr;  // also where the device cannot draw into the new one
        if (!target) target = InPlaceOfWindow();
        if (target) {
            DeviceFrame::Of(*target).Use(face);
        } else {
            const Vec2 size = Devices::ScreenSize();
            glBindFramebuffer(GL_FRAMEBUFFER, 0);
            glViewport(0, 0, int(size.x), int(size.y));
        }
    }
    TheState().target = target;
    UpdateWorldToClip();
}

void Graphics::FinishScreen() {
    if (!IsReady() || !Device().brightensWindow) return;
    static auto& darken = *Object::New<Material>("Darken");
    const auto* screen = InPlaceOfWindow();
    Device().brightensWindow = false;  // this once the window itself is meant
    Blit(screen, nullptr, &darken);
    Device().brightensWindow = true;
    SetActiveTarget(nullptr);
}

void Graphics::Clear(Colour colour, bool clearsColour, bool clearsDepth) {
    if (!IsReady()) return;
    Device().ForgetState();
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_TRUE);
    glStencilMask(255);
    glClearColor(colour.r, colour.g, colour.b, colour.a);
    glClear((clearsColour ? GL_COLOR_BUFFER_BIT : 0) | (clearsDepth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0));
}

void Graphics::Discard(bool keepsColour) {
    if (!IsReady()) return;
    const GLenum inTexture[]{GL_DEPTH_STENCIL_ATTACHMENT, GL_COLOR_ATTACHMENT0}, onScreen[]{GL_DEPTH, GL_COLOR};
    glInvalidateFramebuffer(GL_FRAMEBUFFER, keepsColour ? 1 : 2, TheState().target ? inTexture : onScreen);
}

void Graphics::BeginDrawing() {
    if (IsSoftware()) glFlush();
}

void Graphics::SetViewAndProjection(const Mat4& view, const Mat4& projection) {
    TheState().view = view;
    TheState().projection = projection;
    UpdateWorldToClip();
}
Mat4 Graphics::View() { return TheState().view; }
Mat4 Graphics::Projection() { return TheState().projection; }
bool Graphics::AreFacesInverted() { return TheState().areFacesInverted; }
void Graphics::SetFacesInverted(bool areInverted) { TheState().areFacesInverted = areInverted; }

void Graphics::DrawMesh(const Mesh& mesh, const Mat4& toWorld, const Material& material, int subMesh, int pass,
                        const ShaderValues* values) {
    IndexRange range{0, std::uint32_t(mesh.Indices().size())};
    if (subMesh >= 0) {
        const auto& part = mesh.SubMeshes().at(std::size_t(subMesh));
        range = {part.firstIndex, part.indexCount};
    }
    DrawMesh(mesh, toWorld, material, std::span(&range, 1), pass, values);
}

void Graphics::DrawMesh(const Mesh& mesh, const Mat4& toWorld, const Material& material,
                        std::span<const IndexRange> ranges, int pass, const ShaderValues* values) {
    if (!IsReady() || mesh.IsEmpty()) return;
    auto* program = ShaderPrograms::For(material, pass, values);
    if (!program) return;
    auto& state = TheState();
    Device().UseProgram(program->id);

    // Render textures lie upside down, and mirrors turn everything round: so do the triangles.
    const bool isTurned = (bool(state.target) != state.areFacesInverted) != (glm::determinant(glm::mat3(toWorld)) < 0);
    Device().UseState(program->state, StencilReference(program->state, material, values), isTurned);

    static const PropertyId ObjectToWorld = "_ObjectToWorld";
    static auto& place = *new ShaderValues;
    place.SetMatrix(ObjectToWorld, toWorld);
    program->SetValues({&place, values, &material, &state.globals, &material.GetShader().Source().defaults});

    const auto& copy = DeviceMesh::Of(mesh);
    for (const auto& range : ranges) {
        copy.Draw(range);
        ++state.drawn.calls;
        state.drawn.triangles += int(range.count / 3);
    }
}

void Graphics::Fill(const Material& material, int pass, const ShaderValues* values) {
    if (!IsReady()) return;
    static const PropertyId Turn = "_FillTurn";
    Globals().SetFloat(Turn, TheState().target ? -1.0f : 1.0f);
    DrawMesh(FullScreen(), Mat4{1}, material, -1, pass, values);
}

void Graphics::Blit(const Texture* source, RenderTexture* target, const Material* material, int pass) {
    if (!IsReady()) return;
    static const PropertyId Source = "_Source";
    static auto& copy = *Object::New<Material>("Copy");
    ShaderValues values;
    values.SetTexture(Source, source);
    SetActiveTarget(target);
    Fill(material ? *material : copy, pass, &values);
}

void Graphics::GenerateMips(RenderTexture& texture) {
    if (!IsReady()) return;
    if (TheState().target == &texture) FinishTarget();
    DeviceTexture::Of(texture).GenerateMips();
}

// From pixels of four bytes or floats into those of a texture.
static void CopyRow(const std::uint8_t* from, bool isFloat, std::uint8_t* to, TextureFormat format, int count) {
    const bool wantsFloat = format == TextureFormat::RgbaFloat;
    const std::size_t size = isFloat ? 4 * sizeof(float) : 4, wantedSize = std::size_t(BytesPerPixel(format));
    for (; count > 0; --count, from += size, to += wantedSize) {
        if (isFloat == wantsFloat)
            std::copy_n(from, wantedSize, to);
        else if (isFloat)
            for (std::size_t i = 0; i < wantedSize; ++i)
                to[i] = std::uint8_t(std::lrint(std::clamp(reinterpret_cast<const float*>(from)[i], 0.0f, 1.0f) * 255));
        else
            for (std::size_t i = 0; i < size; ++i) reinterpret_cast<float*>(to)[i] = float(from[i]) / 255;
    }
}

void Graphics::ReadPixels(IVec2 from, IVec2 size, Texture& into, IVec2 to) {
    if (!IsReady()) throw std::logic_error("Reading pixels needs a graphics device");
    const auto& shape = into.Shape();
    if (to.x < 0 || to.y < 0 || to.x + size.x > shape.width || to.y + size.y > shape.height)
        throw std::logic_error("The pixels do not fit into \"" + into.DisplayName() + "\"");
    auto* const target = TheState().target.Get();
    FinishTarget();
    if (target) DeviceFrame::Of(*target).UseToRead();
    const bool isFloat = target && target->Shape().format == TextureFormat::RgbaFloat;
    const std::size_t rowSize = std::size_t(size.x) * 4 * (isFloat ? sizeof(float) : 1);
    std::vector<std::uint8_t> pixels(std::size_t(size.y) * rowSize);
    const int bottom = target ? from.y : int(Devices::ScreenSize().y) - from.y - size.y;
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(from.x, bottom, size.x, size.y, GL_RGBA, isFloat ? GL_FLOAT : GL_UNSIGNED_BYTE, pixels.data());
    SetActiveTarget(target);

    for (int y = 0; y < size.y; ++y) {
        const int row = target ? y : size.y - 1 - y;  // the window's rows come from the bottom
        auto* out = into.Pixels().data() +
                    std::size_t((to.y + y) * shape.width + to.x) * std::size_t(BytesPerPixel(shape.format));
        CopyRow(pixels.data() + std::size_t(row) * rowSize, isFloat, out, shape.format, size.x);
    }
    into.Apply();
}
