#include "engine/render/Graphics.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>

#include "engine/input/Devices.h"
#include "engine/render/GraphicsDevice.h"
#include "engine/render/Scenery.h"
#include "engine/render/TemporaryTexture.h"

namespace {

GraphicsDevice& Device() { return GraphicsDevice::Current(); }

struct State {
    Ref<RenderTexture> screen, active;
    Mat4 view{1}, projection{1};
    ShaderValues globals;
    Graphics::Counts drawn;
};
State& TheState() {
    static auto& state = *new State;
    return state;
}

void UpdateWorldToClip() {
    static const PropertyId WorldToClip = "_WorldToClip", SkyToClip = "_SkyToClip", Eye = "_Eye";
    auto& state = TheState();
    // Render textures lie upside down, so that their first row is the top one.
    const Mat4 turn = Device().target ? glm::scale(Mat4{1}, Vec3{1, -1, 1}) : Mat4{1};
    state.globals.SetMatrix(WorldToClip, turn * state.projection * state.view);
    state.globals.SetMatrix(SkyToClip, turn * state.projection * Mat4(glm::mat3(state.view)));
    state.globals.SetVector(Eye, glm::inverse(state.view)[3]);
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
    auto& device = Device();
    const auto text = [](GLenum what) {
        const auto* found = reinterpret_cast<const char*>(glGetString(what));
        return std::string(found ? found : "unknown");
    };
    device.name = text(GL_RENDERER);
    device.vendor = text(GL_VENDOR);
    device.isSoftware =
        std::ranges::any_of(std::array{"llvmpipe", "softpipe", "swrast", "SwiftShader", "Software"},
                            [&](const char* name) { return device.name.find(name) != std::string::npos; });
    device.version = text(GL_VERSION);
    device.shaderLevel = text(GL_SHADING_LANGUAGE_VERSION);
    if (epoxy_is_desktop_gl() || epoxy_gl_version() < 30)
        throw std::runtime_error("The game needs OpenGL ES 3.0; " + device.name + " offers " + text(GL_VERSION));
    device.drawsFloats = epoxy_has_gl_extension("GL_EXT_color_buffer_float");
    // A processor takes seconds for single pixels of it, where a texture is seen all along.
    if (epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic") && !IsSoftware())
        glGetFloatv(GL_MAX_TEXTURE_MAX_ANISOTROPY_EXT, &device.mostAnisotropy);
    glGetIntegerv(GL_MAX_SAMPLES, &device.mostSamples);
    device.isReady = true;
    device.ForgetState();
    SetActiveTarget(nullptr);
}

void Graphics::Stop() {
    auto& device = Device();
    if (!device.isReady) return;
    Scenery::Free();
    TemporaryTexture::FreeAll();
    device.SetTarget(nullptr);
    while (!device.textures.empty()) {
        const auto* texture = *device.textures.begin();
        if (const auto* drawn = dynamic_cast<const RenderTexture*>(texture)) device.FreeFrame(*drawn);
        device.Free(*texture);
    }
    while (!device.meshes.empty()) device.Free(**device.meshes.begin());
    while (!device.shaders.empty()) device.Free(**device.shaders.begin());
    device.isReady = device.isSoftware = false;
    TheState().active = nullptr;
}

bool Graphics::IsReady() { return Device().isReady; }
const std::string& Graphics::DeviceName() { return Device().name; }
const std::string& Graphics::VendorName() { return Device().vendor; }
bool Graphics::IsSoftware() { return Device().isSoftware; }
const std::string& Graphics::Version() { return Device().version; }
const std::string& Graphics::ShaderLevel() { return Device().shaderLevel; }
ShaderValues& Graphics::Globals() { return TheState().globals; }
Graphics::Counts& Graphics::Drawn() { return TheState().drawn; }

Graphics::Usage Graphics::InUse() {
    const auto& device = Device();
    return {int(device.textures.size()), int(device.meshes.size()), int(device.shaders.size()), device.textureBytes};
}

void Graphics::SetScreen(RenderTexture* texture) {
    TheState().screen = texture;
    SetActiveTarget(nullptr);
}

Vec2 Graphics::ScreenSize() {
    const auto* screen = TheState().screen.Get();
    return screen ? Vec2{screen->Width(), screen->Height()} : Devices::ScreenSize();
}

RenderTexture* Graphics::ActiveTarget() { return TheState().active.Get(); }

void Graphics::SetActiveTarget(RenderTexture* target, int face) {
    auto& state = TheState();
    state.active = target;
    if (!IsReady()) return;
    Device().SetTarget(target ? target : state.screen.Get(), face);
    UpdateWorldToClip();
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
    glInvalidateFramebuffer(GL_FRAMEBUFFER, keepsColour ? 1 : 2, Device().target ? inTexture : onScreen);
}

void Graphics::SetViewAndProjection(const Mat4& view, const Mat4& projection) {
    TheState().view = view;
    TheState().projection = projection;
    UpdateWorldToClip();
}
Mat4 Graphics::View() { return TheState().view; }
Mat4 Graphics::Projection() { return TheState().projection; }
bool Graphics::AreFacesInverted() { return Device().areFacesInverted; }
void Graphics::SetFacesInverted(bool areInverted) { Device().areFacesInverted = areInverted; }

void Graphics::DrawMesh(const Mesh& mesh, const Mat4& toWorld, const Material& material, int subMesh, int pass,
                        const ShaderValues* values) {
    if (IsReady()) Device().Draw(mesh, subMesh, toWorld, material, pass, values);
}

void Graphics::Fill(const Material& material, int pass, const ShaderValues* values) {
    if (!IsReady()) return;
    static const PropertyId Turn = "_FillTurn";
    Globals().SetFloat(Turn, Device().target ? -1.0f : 1.0f);
    Device().Draw(FullScreen(), -1, Mat4{1}, material, pass, values);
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
    if (Device().target == &texture) Device().FinishTarget();
    Device().BindTexture(0, texture);
    glActiveTexture(GL_TEXTURE0);
    glGenerateMipmap(texture.Shape().kind == TextureKind::Cube ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D);
    Device().ForgetState();
}

void Graphics::ReadPixels(IVec2 from, IVec2 size, Texture& into, IVec2 to) {
    if (!IsReady()) throw std::logic_error("Reading pixels needs a graphics device");
    const auto& shape = into.Shape();
    if (to.x < 0 || to.y < 0 || to.x + size.x > shape.width || to.y + size.y > shape.height)
        throw std::logic_error("The pixels do not fit into \"" + into.DisplayName() + "\"");
    auto& device = Device();
    device.FinishTarget();
    if (device.target) glBindFramebuffer(GL_READ_FRAMEBUFFER, device.target->FrameToRead());
    const bool isFloat = device.target && device.target->Shape().format == TextureFormat::RgbaFloat;
    const bool wantsFloat = shape.format == TextureFormat::RgbaFloat;
    const std::size_t channels = 4, pixelSize = std::size_t(BytesPerPixel(shape.format));
    std::vector<std::uint8_t> pixels(std::size_t(size.x) * std::size_t(size.y) * channels * (isFloat ? 4 : 1));
    const int bottom = device.target ? from.y : int(ScreenSize().y) - from.y - size.y;
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(from.x, bottom, size.x, size.y, GL_RGBA, isFloat ? GL_FLOAT : GL_UNSIGNED_BYTE, pixels.data());
    device.SetTarget(device.target);

    const std::size_t readSize = pixels.size() / (std::size_t(size.x) * std::size_t(size.y));
    for (int y = 0; y < size.y; ++y) {
        const int row = device.target ? y : size.y - 1 - y;  // the window's rows come from the bottom
        const auto* source = pixels.data() + std::size_t(row * size.x) * readSize;
        auto* out = into.Pixels().data() + std::size_t((to.y + y) * shape.width + to.x) * pixelSize;
        for (int x = 0; x < size.x; ++x, source += readSize, out += pixelSize) {
            if (isFloat == wantsFloat)
                std::copy_n(source, pixelSize, out);
            else if (isFloat)
                for (std::size_t i = 0; i < pixelSize; ++i)
                    out[i] = std::uint8_t(
                        std::lrint(std::clamp(reinterpret_cast<const float*>(source)[i], 0.0f, 1.0f) * 255));
            else
                for (std::size_t i = 0; i < channels; ++i) reinterpret_cast<float*>(out)[i] = float(source[i]) / 255;
        }
    }
    into.Apply();
}
