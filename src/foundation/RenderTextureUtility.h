// Pictures that are made, copied, read back and scaled on the graphics card. The caller owns what it gets.
#pragma once
#include "engine/graphics/Graphics.h"
#include "foundation/Scopes.h"

struct TextureResolution {
    int Width = 0, Height = 0;

    TextureResolution() = default;
    TextureResolution(int width, int height) : Width(width), Height(height) {}
    TextureResolution(const Texture& texture) : TextureResolution(texture.Width(), texture.Height()) {}
    int LargestDimension() const { return std::max(Width, Height); }
    friend bool operator==(const TextureResolution&, const TextureResolution&) = default;
    FIELDS(TextureResolution, Width, Height)
};

class RenderTextureUtility {
public:
    // These put back what was there before.
    static Scope ActiveRenderTextureRestoreScope();
    static Scope InvertCullingScope(bool invert);
    static Scope ProjectionMatrixScope(const Mat4& projMatrix);

    // Both start transparent black. The first has a depth buffer and a whole float for each part of a colour.
    static Owned<RenderTexture> GetNewRenderTexture(TextureResolution resolution);
    static Owned<Texture> GetNewTexture2D(TextureResolution resolution);

    static Owned<RenderTexture> GetCopyOfRenderTexture(const RenderTexture& target);
    static void CopyRenderTextureIntoRenderTexture(const RenderTexture& source, RenderTexture& target);
    static void CopyTexture2DIntoRenderTexture(const Texture& texture, RenderTexture& target);
    static Owned<Texture> ExtractTexture2DFromRenderTexture(RenderTexture& target);
    static Owned<Texture> Scale(const Texture& texture, TextureResolution newResolution);
    template<class T>
    static void Flip(T& bufferA, T& bufferB) {
        std::swap(bufferA, bufferB);
    }
};
