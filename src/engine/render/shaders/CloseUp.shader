R"(// What stands in a street, seen from a few metres: shapes that many share (CloseShapes). They are clad as the city is,
// but take their colours and their light from where they stand.
// The normal's fourth part is the layer; uv come in 2048ths; the colour is a tint as sqrt(tint / 4). Its alpha says which
// of the colours there it is a shade of: that in 32nds, 1 where it is its own, 0 where it shines.
// While it fades in over the usual shape, _Visibility is below 1, and the passes Solid and Ghost take the place of Main.
#pragma include "World"
uniform sampler2DArray _Textures;
uniform vec4 _Paints[6];       // the first is white
uniform vec4 _LampsAround[5];  // in its place, east, west, north and south of it
uniform float _StepsAside = 0;
uniform float _Visibility = 1;
varying vec4 place;  // in the texture: uv, layer, share of its glow
varying vec3 light;
varying vec4 haze;
varying vec4 beam;  // w: how much this side faces the player's headlights
#pragma pass Main
#pragma include "CloseUpCode"
#pragma pass Solid
#define FADES
#pragma colour off
#pragma include "CloseUpCode"
#pragma pass Ghost
#define FADES
#pragma blend alpha
#pragma colour light
#pragma depth read
#pragma include "CloseUpCode"
)"
