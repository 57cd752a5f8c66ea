R"(// What stands in a street, seen from a few metres: shapes that many share (CloseShapes). They are clad as the city is,
// but take their colours and their light from where they stand.
// The normal's fourth part is the layer; uv come in 2048ths; the colour is a tint as sqrt(tint / 4). Its alpha says which
// of the colours there it is a shade of: that in 32nds, 1 where it is its own, 0 where it shines.
#pragma settle _Fading 1
#pragma include "World"
uniform sampler2DArray _Textures;
uniform vec4 _Paints[6];       // the first is white
uniform vec4 _LampsAround[5];  // in its place, east, west, north and south of it
uniform float _StepsAside = 0;
uniform float _Share = 1;      // of its pixels that are drawn, while it fades in over the usual shape
#ifndef _Fading
uniform int _Fading = 0;
#endif
varying vec4 place;  // in the texture: uv, layer, share of its glow
varying vec3 light;
varying vec4 haze;
varying vec4 beam;  // w: how much this side faces the player's headlights
#pragma vertex
#pragma include "StepAside"
// As light is baked for all that stands still.
vec3 LightOn(vec3 normal, float height) {
    vec3 sky = mix(vec3(0.05, 0.042, 0.085), vec3(0.1, 0.11, 0.26), normal.y * 0.5 + 0.5);
    float open = mix(min(0.62 + height * 0.035, 1.0), 1.0, smoothstep(0.4, 0.6, abs(normal.y)));
    vec3 lamps = _LampsAround[0].rgb + abs(normal.x) * (_LampsAround[normal.x > 0.0 ? 1 : 2].rgb - _LampsAround[0].rgb) +
                 abs(normal.z) * (_LampsAround[normal.z > 0.0 ? 3 : 4].rgb - _LampsAround[0].rgb);
    return sky * (open * 1.9) + max(lamps, 0.0) * (exp(-max(height - 1.0, 0.0) / 8.5) * 0.95);
}
void main() {
    vec4 world = _ObjectToWorld * vec4(inPosition, 1.0);
    float height = world.y - _ObjectToWorld[3].y;
    world.xz += StepAside(_ObjectToWorld[3].xz) * _StepsAside;
    gl_Position = _WorldToClip * world;
    vec3 normal = normalize(mat3(_ObjectToWorld) * inNormal.xyz);
    int paint = int(inColour.a * 7.97 + 0.5);
    bool shines = paint == 0;
    light = inColour.rgb * inColour.rgb * 4.0 * _Paints[paint < 6 ? paint : 0].rgb;
    if (!shines) light *= LightOn(normal, height);
    place = vec4(inUv.xy / 2048.0, inNormal.w, shines ? 0.0 : 1.0);
    haze = HazeAt(world.xyz);
    beam = vec4(BeamAt(world.xyz), 0.25 + min(max(-dot(normal.xz, _HeadlightsAhead.xz), 0.0) * 3.2, 1.0));
}
#pragma fragment
void main() {
    // Each pixel comes at its own moment.
    if (_Fading > 0 && fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.00584)))) > _Share) discard;
    vec4 surface = texture(_Textures, place.xyz);
    vec3 lit = light + HeadlightsIn(beam.xyz) * (beam.w * (light * 6.0 + 0.1));
    outColour = Seen(surface.rgb * surface.rgb * mix(lit, vec3(1.6), surface.a * place.w), haze, surface.a);
}
)"
