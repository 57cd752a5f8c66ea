/*
 * Makes float render targets and plain textures, copies pictures into them and reads them back.
 * The copies and the read-back share global state, the active target: each first takes a scope
 * that notes it, and the scope's end puts it back. Scaling chains these steps: a blit into a
 * target of the new size, then a read-back of that.
 */
#include "foundation/RenderTextureUtility.h"

Scope RenderTextureUtility::ActiveRenderTextureRestoreScope() {
    const bool isScreen = !Graphics::ActiveTarget();
    // No active target means the screen. A target destroyed in the meantime would read the same,
    // hence the separate flag: in that case nothing is set.
    return DisposeCallback([isScreen, active = Ref(Graphics::ActiveTarget())] {
        if (isScreen || active) Graphics::SetActiveTarget(active.Get());
    });
}

Scope RenderTextureUtility::InvertCullingScope(bool invert) {
    const bool before = Graphics::AreFacesInverted();
    Graphics::SetFacesInverted(invert);
    return DisposeCallback([before] { Graphics::SetFacesInverted(before); });
}

Scope RenderTextureUtility::ProjectionMatrixScope(const Mat4& projMatrix) {
    const Mat4 view = Graphics::View(), projection = Graphics::Projection();
    // The setter takes both matrices, so the undo also puts back the view noted here.
    Graphics::SetViewAndProjection(view, projMatrix);
    return DisposeCallback([=] { Graphics::SetViewAndProjection(view, projection); });
}

Owned<RenderTexture> RenderTextureUtility::GetNewRenderTexture(TextureResolution resolution) {
    return MakeOwned<RenderTexture>(RenderTextureShape{
        .width = resolution.Width, .height = resolution.Height, .format = TextureFormat::RgbaFloat, .hasDepth = true});
}
Owned<Texture> RenderTextureUtility::GetNewTexture2D(TextureResolution resolution) {
    return MakeOwned<Texture>(TextureShape{.width = resolution.Width, .height = resolution.Height});
}

Owned<RenderTexture> RenderTextureUtility::GetCopyOfRenderTexture(const RenderTexture& target) {
    // Only the size carries over; the copy is a float target whatever the format of the source.
    auto copy = GetNewRenderTexture(target);
    CopyRenderTextureIntoRenderTexture(target, *copy);
    return copy;
}
void RenderTextureUtility::CopyRenderTextureIntoRenderTexture(const RenderTexture& source, RenderTexture& target) {
    const auto restored = ActiveRenderTextureRestoreScope();
    Graphics::Blit(&source, &target);
}
void RenderTextureUtility::CopyTexture2DIntoRenderTexture(const Texture& texture, RenderTexture& target) {
    const auto restored = ActiveRenderTextureRestoreScope();
    Graphics::Blit(&texture, &target);
}

Owned<Texture> RenderTextureUtility::ExtractTexture2DFromRenderTexture(RenderTexture& target) {
    const auto restored = ActiveRenderTextureRestoreScope();
    // Pixels are read from the active target, so it is switched before reading, but after the
    // scope has noted the old one.
    Graphics::SetActiveTarget(&target);
    auto texture = GetNewTexture2D(target);
    Graphics::ReadPixels({0, 0}, {target.Width(), target.Height()}, *texture);
    texture->Apply();
    return texture;
}

Owned<Texture> RenderTextureUtility::Scale(const Texture& texture, TextureResolution newResolution) {
    const auto scaled = GetNewRenderTexture(newResolution);
    CopyTexture2DIntoRenderTexture(texture, *scaled);
    return ExtractTexture2DFromRenderTexture(*scaled);
}
