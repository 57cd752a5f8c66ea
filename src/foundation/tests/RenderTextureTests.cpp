/*
 * Checks that the render texture helpers deliver the right pixels and leave no trace on the
 * device: the active target, the number of textures in use and the inversion of faces are compared
 * with what they were.
 */
#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "engine/window/Window.h"
#include "foundation/RenderTextureUtility.h"

namespace {

TEST(RenderTextures, AreScaledReadBackAndLeaveTheDeviceAsItWas) {
    App::Reset();
    const Window window("Test", {16, 16}, true);
    const auto texture = RenderTextureUtility::GetNewTexture2D({4, 4});
    for (int i = 0; i < 16; ++i) {
        auto* pixel = &texture->Pixels()[std::size_t(i) * 4];
        pixel[i % 4 < 2 ? 0 : 1] = pixel[3] = 255;  // red on the left, green on the right
    }
    texture->Apply();

    const auto active = RenderTextureUtility::GetNewRenderTexture({8, 8});
    // A target of its own is made active, so that putting it back can be told from merely setting
    // none.
    Graphics::SetActiveTarget(active.get());
    const auto before = Graphics::InUse().textures;
    const auto small = RenderTextureUtility::Scale(*texture, {2, 2});
    EXPECT_EQ(Graphics::ActiveTarget(), active.get());
    EXPECT_EQ(TextureResolution(*small), TextureResolution(2, 2));
    // Each pixel of the small texture covers a block of 2 by 2 in a single colour, so nothing
    // mixes.
    EXPECT_EQ(small->PixelAt(0, 0), (Colour{1, 0, 0}));
    EXPECT_EQ(small->PixelAt(1, 1), (Colour{0, 1, 0}));
    EXPECT_LE(Graphics::InUse().textures, before + 1);  // the one that was scaled

    const auto copy = RenderTextureUtility::GetCopyOfRenderTexture(*active);
    EXPECT_EQ(RenderTextureUtility::ExtractTexture2DFromRenderTexture(*copy)->PixelAt(3, 3), (Colour{0, 0, 0, 0}));
    {
        // Scopes end in reverse order: the inner one puts back true, then the outer one false.
        const auto outer = RenderTextureUtility::InvertCullingScope(true);
        const auto inner = RenderTextureUtility::InvertCullingScope(false);
        EXPECT_FALSE(Graphics::AreFacesInverted());
    }
    EXPECT_FALSE(Graphics::AreFacesInverted());
    Graphics::SetActiveTarget(nullptr);
}

}  // namespace
