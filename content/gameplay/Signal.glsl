// Light in the colour of a contract that stands on the street or lies on it. The vertex's alpha is how much it covers of
// what lies behind it. The normal's fourth part is its turn: 0 shines all the time, 1 to 3 light up one after another.
// uv: WorldLook::UvScale. With _PLATE it is round and has an icon.
#pragma keywords _PLATE
#pragma queue Translucent + 5
#pragma blend premultiplied
#pragma depth read
#pragma cull back
#pragma mirrored
#pragma include "World"
uniform vec4 _Colour = 1 1 1 1;
uniform sampler2D _Icon;
varying vec2 uv;
varying float cover;
#pragma vertex
void main() {
    vec4 world = _ObjectToWorld * vec4(inPosition, 1.0);
    gl_Position = inPosition.y < 0.1 ? OnRoad(world.xyz) : _WorldToClip * world;
    uv = inUv.xy / 2048.0;
    float turn = inNormal.w;
    float lit = turn < 0.5 ? 1.0 : 0.25 + 0.75 * max(1.0 - 2.0 * fract(_Time.x * 0.9 - turn / 3.0), 0.0);
    cover = inColour.a * lit * (1.0 - HazeAt(world.xyz).a * 0.6);
}
#pragma fragment
void main() {
    float share = cover;
    vec3 colour = _Colour.rgb;
#ifdef _PLATE
    vec2 corner = uv * 2.0 - 1.0;
    share *= 1.0 - smoothstep(0.96, 1.0, length(corner));
    colour *= 1.0 - 0.94 * texture(_Icon, corner * 0.85 + 0.5).a;
#endif
    outColour = vec4(colour * share, share * cover);
}
