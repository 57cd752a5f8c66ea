// The graphics device. Textures, meshes and materials live without one; drawing does nothing then.
#pragma once
#include <string>

#include "engine/render/CommandBuffer.h"

class Graphics {
public:
    // Takes the OpenGL ES context that is current. Throws an error that names what the device lacks.
    static void Start();
    // Frees everything on the device. What is drawn after another start is uploaded again.
    static void Stop();
    static bool IsReady();
    static const std::string& DeviceName();
    static const std::string& VendorName();

    // At once, in the active target: none is the screen.
    static RenderTexture* ActiveTarget();
    static void SetActiveTarget(RenderTexture* target);
    static void Clear(Colour colour, bool clearsColour = true, bool clearsDepth = true);
    static void SetViewAndProjection(const Mat4& view, const Mat4& projection);
    static Mat4 View();
    static Mat4 Projection();
    static bool AreFacesInverted();
    static void SetFacesInverted(bool areInverted);
    static void Blit(const Texture* source, RenderTexture* target, const Material* material = nullptr, int pass = 0);
    // Copies pixels of the active target, from its top left, to a place in a readable texture. Throws without a device.
    static void ReadPixels(IVec2 from, IVec2 size, Texture& into, IVec2 to = {0, 0});

    static ShaderValues& Globals();

    // What the device holds, for leak checks.
    struct Usage {
        int textures = 0, meshes = 0, programs = 0;
        std::size_t bytes = 0;
    };
    static Usage InUse();

private:
    friend class CommandBuffer;
    friend class DrawList;
    friend class Texture;
    friend class RenderTexture;
    friend class Mesh;
    friend class Shader;
    static void Free(const Texture& texture);
    static void Free(const RenderTexture& texture);
    static void Free(const Mesh& mesh);
    static void Free(const Shader& shader);
};
