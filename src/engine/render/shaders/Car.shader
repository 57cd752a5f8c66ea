R"(// Bodies, parts and wheels of cars. What each place is made of stands in the normal's fourth part (CarSurface); its
// colour and how open it is to the light are in the vertex. uv come in 32000ths: of the livery, or of the tyre's side.
// A car has more vertices than pixels to look at, and one thread does them where the processor draws: whatever is the
// same all over a surface is worked out with its pixels.
// While _Visibility is below 1, the passes Solid and Ghost take the place of Main.
#pragma keywords _WHEEL _SPARING _QVR_LOW_QUALITY _QVR_REFLECTION_PROBES_USAGE_HINT
#pragma queue Opaque - 10
#pragma mirrored
#pragma include "World"
uniform vec4 _PaintColor = 0.95 0.76 0.2 1;
uniform float _PaintMetalness = 0;
uniform float _PaintSmoothness = 0.75;
uniform float _PaintPearlescence = 0;
uniform float _PaintPearlescenceColorShift = 0.5;
uniform vec4 _PaintRimColor = 0.75 0.75 0.78 1;
uniform float _PaintRimMetalness = 0.6;
uniform float _PaintRimSmoothness = 0.7;
uniform float _PaintRimPearlescence = 0;
uniform float _PaintRimPearlescenceColorShift = 0.5;
uniform vec4 _PaintSpokeColor = 0.75 0.75 0.78 1;
uniform float _PaintSpokeMetalness = 0.6;
uniform float _PaintSpokeSmoothness = 0.7;
uniform float _PaintSpokePearlescence = 0;
uniform float _PaintSpokePearlescenceColorShift = 0.5;
uniform vec4 _PaintCaliperColor = 0.7 0.1 0.12 1;
uniform float _CarLights_Lights = 1;
uniform float _CarLights_BrakeLight = 0;
uniform float _CarLights_ReverseLight = 0;
uniform float _ExhaustHeat = 0;
uniform vec4 _SunColour;
uniform float _Visibility = 1;
uniform sampler2D _DecalTexture = clear;
uniform sampler2D _TireTexture = clear;
varying vec4 place;   // in the world; how open it is to the light
varying vec4 normal;  // w: the surface
varying vec3 colour;  // as stored; none on paint, which keeps the finer part of its normal there
varying vec2 uv;       // of the livery or the sidewall

#pragma pass Main
#pragma include "CarCode"
#pragma pass Solid
#pragma colour off
#pragma include "CarCode"
#pragma pass Ghost
#pragma blend alpha
#pragma depth read
#pragma include "CarCode"
)"
