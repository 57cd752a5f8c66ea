#include "start/FirstDraws.h"

#include "engine/core/Waits.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/RenderQuality.h"
#include "engine/graphics/TemporaryTexture.h"
#include "engine/ui/CanvasRenderer.h"
#include "ui/BlackoutScreen.h"

namespace {

// Drivers ask whether a side is a power of two, not how long it is.
enum Side { Even = 4, Uneven = 3 };
struct Picture {
    const char* name;
    Side width, height;
    TextureFormat format = TextureFormat::Rgba8;
    bool hasMips = true;
    TextureWrap wrap = TextureWrap::Clamp;
    TextureFilter filter = TextureFilter::Smooth;
};
struct Draw {
    const char* shader;
    const VertexLayout& (*layout)();
    std::vector<Picture> pictures{};
    const char* keyword = nullptr;
};

// With a picture of any size.
void AddAllSides(std::vector<Draw>& draws, Draw draw) {
    for (const Side width : {Even, Uneven}) {
        for (const Side height : {Even, Uneven}) {
            draw.pictures[0].width = width, draw.pictures[0].height = height;
            draws.push_back(draw);
        }
    }
}

// In the order in which players meet them. bench/firstdraws.cpp tells what is missing.
std::vector<Draw> AllDraws() {
    constexpr auto interface = &CanvasRenderer::Layout;
    constexpr auto dynamic = &VertexLayout::Dynamic, cooked = &VertexLayout::Cooked;
    constexpr auto R8 = TextureFormat::R8;
    const Picture pulse{"_PulseMask", Even, Even, R8, true, TextureWrap::Repeat},
        colours{"_DualColorMask", Even, Even, R8, true, TextureWrap::Repeat};  // of neon light
    const auto painted = [](const char* name) {
        return Picture{name, Even, Even, TextureFormat::Rgba8, false, TextureWrap::Clamp, TextureFilter::Point};
    };
    std::vector<Draw> draws;
    for (const bool hasMips : {false, true})
        AddAllSides(draws, {"Interface", interface, {{"_Texture", Even, Even, TextureFormat::Rgba8, hasMips}}});
    const std::vector<Draw> others{
        {"ui/map/Sea", interface, {{"_Shore1", Uneven, Uneven, R8}, {"_Shore2", Uneven, Uneven, R8}}},
        {"ui/map/Land", interface, {{"_Texture", Uneven, Uneven}}},
        {"ui/map/Smoke", interface},
        {"ui/map/Roads", interface, {{"_Texture", Uneven, Uneven, R8}}},
        {"Smoke", dynamic},
        {"Smoke", dynamic, {}, "_GLOW"},
        {"SkidMark", dynamic},
        {"CarGround", cooked, {pulse}},
        {"CarGround", cooked, {colours}},
        {"CarGround", cooked, {pulse, colours}},
        {"gameplay/Signal", cooked, {{"_Icon", Even, Even}}, "_PLATE"},
        {"gameplay/Signal", cooked},
        {"ui/effects/GradientProgress",
         interface,
         {{"_Texture", Uneven, Uneven, TextureFormat::Rgba8, false}, {"_Gradient", Uneven, Uneven}}},
        {"WayLight", dynamic, {{"_Noise", Even, Even, TextureFormat::Rgba8, true, TextureWrap::Repeat}}},
        {"RacingLine", dynamic},
        {"ui/map/Way", interface},
        {"ui/map/Way", interface, {}, "_FULL_VISIBILITY_ON"},
        {"ui/effects/DecalPreview", interface, {{"_Texture", Even, Even, R8}}},
        {"ui/effects/DecalPreview", interface, {{"_Texture", Uneven, Even, R8}}},
        {"Hidden/Decals/DrawValidTexelMask", cooked},
        {"Hidden/Decals/PadDecalTexture", dynamic, {painted("_ValidTexelMask"), painted("_BlitTexture")}},
    };
    draws.insert(draws.end(), others.begin(), others.end());
    // The liveries of those who come along.
    for (const char* shader : {"Hidden/Decals/DrawDecalProjector", "Hidden/Decals/EraseDecalProjector"})
        AddAllSides(draws, {shader, cooked, {{"_PaintProjector_Texture", Even, Even, R8}}});
    return draws;
}

// Cars that come too near turn see-through.
std::vector<Draw> DrawsOfCars() {
    constexpr auto cooked = &VertexLayout::Cooked;
    return {
        {"Car", cooked},
        {"Car", cooked, {{"_TireTexture", Even, Uneven, TextureFormat::Rgba8, true, TextureWrap::Repeat}}, "_WHEEL"},
        {"CarGlass", cooked}};
}

// A triangle without an area.
void DrawNothing(const Draw& draw) {
    const auto material = MakeOwned<Material>(draw.shader);
    if (draw.keyword) material->SetKeyword(draw.keyword, true);
    std::vector<Owned<Texture>> textures;
    for (const auto& [name, width, height, format, hasMips, wrap, filter] : draw.pictures) {
        textures.push_back(
            MakeOwned<Texture>(TextureShape{.width = width, .height = height, .format = format, .hasMips = hasMips}));
        textures.back()->Wrap = wrap, textures.back()->Filter = filter;
        material->SetTexture(name, textures.back().get());
    }
    const auto& layout = draw.layout();
    const std::vector<std::byte> corners(std::size_t(layout.size) * 3);
    const auto mesh = MakeOwned<Mesh>();
    constexpr std::uint32_t indices[]{0, 1, 2};
    mesh->Set<std::byte>(layout, corners, indices, {});
    const bool isInterface = draw.layout == &CanvasRenderer::Layout;
    const auto& source = material->GetShader().Source();
    const bool hasDepth = source.passes.front().state.depth != DepthMode::Off;
    const TemporaryTexture picture({.width = 4, .height = 4, .hasDepth = hasDepth});
    Graphics::SetActiveTarget(isInterface ? nullptr : picture.Get());
    for (int number = 0; number <= source.mostSettled; ++number) {
        material->SetInt(source.settled, number);
        for (int pass = 0; pass < material->GetShader().PassCount(); ++pass)
            Graphics::DrawMesh(*mesh, Mat4{1}, *material, -1, pass);
    }
    Graphics::SetActiveTarget(nullptr);
}

Task<> Rehearse(std::vector<Draw> draws, CancelToken ct) {
    for (const auto& draw : draws) {
        co_await WaitUntil([] { return BlackoutScreen::Instance()->IsAllBlack(); }, ct);
        if (Shader::Exists(draw.shader)) DrawNothing(draw);
    }
}

}  // namespace

Task<> RehearseFirstDraws(CancelToken ct) {
    if (Graphics::IsReady()) co_await Rehearse(AllDraws(), ct);
}

Task<> RehearseCars(CancelToken ct) {
    while (Graphics::IsReady()) {
        const auto level = RenderQuality::Level();
        co_await Rehearse(DrawsOfCars(), ct);
        co_await WaitWhile([=] { return RenderQuality::Level() == level; }, ct);
    }
}
