// Draws every frame: each camera in its order, then the interface. Without a graphics device it does nothing.
//
// This folder from the ground up:
//   Camera, View                             from where something is looked at
//   Atmosphere, ReflectionProbe, Volume      what light and air do to it
//   Renderer, LodGroup                       what is drawn, in which detail
//   DrawList                                 what of it a view shows; Sightlines know what houses hide
//   MeshRenderer, LineStrip, ParticleEffect  the things that put themselves on that list
//   Scenery, Development, DebugLines         what is painted before, after and over them
//   RenderFeature                            what others add to a camera's picture
#pragma once

class Camera;

class RenderPipeline {
public:
    static void DrawFrame(void (*drawInterface)());  // which goes onto the screen, over everything
    static void SetResting(bool isResting);          // frames pass without being drawn
    static void Draw(Camera& camera);                // now, into its target
};
