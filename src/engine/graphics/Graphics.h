// Draws. Textures, meshes and materials live without a graphics device; drawing does nothing then.
//
// This folder from the ground up, each knowing only what stands before it:
//   RenderQuality, DeviceCopy           how much is drawn; what the device keeps of each thing that follows
//   Texture, RenderTexture, Mesh        pictures and triangles
//   ShaderValues, ShaderSource, Shader  how they are drawn; a Material is a shader with its values
//   GraphicsDevice                      the OpenGL context
//   DeviceTexture, DeviceFrame, DeviceMesh, ShaderPrograms  the copies that it keeps of them
//   Graphics                            draws at once; a CommandBuffer writes down what is drawn later
// What scenes show, and how a frame of them comes about, is in engine/render.
#pragma once
#include <string>

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/RenderTexture.h"

class Graphics {
public:
    // Takes the OpenGL ES context that is current. Throws an error that names what the device lacks.
    static void Start();
    // Frees everything on the device. What is drawn after another start is uploaded again.
    static void Stop();
    static bool IsReady();
    static const std::string& DeviceName();
    static const std::string& VendorName();
    static const std::string& Version();
    static const std::string& ShaderLevel();
    static bool IsSoftware();  // the processor draws: there is no graphics card, or no driver for it

    // Compiles every shader in all the ways in which materials may ask for it, unless that was done already. Behind a
    // cover, so that the first smoke and the first flare don't make their frames late.
    static void CompileShaders();

    // At once, in the active target: none is the screen.
    static RenderTexture* ActiveTarget();
    static void SetActiveTarget(RenderTexture* target, int face = 0);  // the face of a cube
    static void FinishScreen();                                        // before the window shows it
    static void Clear(Colour colour, bool clearsColour = true, bool clearsDepth = true);
    static void Discard(bool keepsColour);  // the target's depth, perhaps also its colours, are not needed any more
    // Where the processor draws, it begins with what there is so far, while the rest is prepared.
    static void BeginDrawing();
    static void SetViewAndProjection(const Mat4& view, const Mat4& projection);
    static Mat4 View();
    static Mat4 Projection();
    static bool AreFacesInverted();
    static void SetFacesInverted(bool areInverted);
    static void DrawMesh(const Mesh& mesh, const Mat4& toWorld, const Material& material, int subMesh = -1,
                         int pass = 0, const ShaderValues* values = nullptr);
    // Some of its triangles.
    static void DrawMesh(const Mesh& mesh, const Mat4& toWorld, const Material& material,
                         std::span<const IndexRange> ranges, int pass = 0, const ShaderValues* values = nullptr);
    // Draws over the whole active target.
    static void Fill(const Material& material, int pass = 0, const ShaderValues* values = nullptr);
    // Fills the target, which stays active, with the source; the material's shader reads that as _Source.
    static void Blit(const Texture* source, RenderTexture* target, const Material* material = nullptr, int pass = 0);
    static void GenerateMips(RenderTexture& texture);
    // Copies pixels of the active target, from its top left, to a place in a readable texture. Throws without a device.
    static void ReadPixels(IVec2 from, IVec2 size, Texture& into, IVec2 to = {0, 0});

    static ShaderValues& Globals();

    // Since the start of the frame.
    struct Counts {
        int calls = 0, triangles = 0;
    };
    static Counts& Drawn();

    // What the device holds, for leak checks.
    struct Usage {
        int textures = 0, meshes = 0, shaders = 0;
        std::size_t bytes = 0;
    };
    static Usage InUse();
};
