R"(// Houses and everything that stands in a street: light is baked into the vertices.
// The normal's fourth part is the layer; uv come in 2048ths; the colour's alpha says how much the texture's glow shines.
// _STILL: nobody stands among it who steps aside.
#pragma keywords _STILL
#pragma mirrored
#pragma include "World"
uniform sampler2DArray _Textures;  // sqrt(colour), glow
varying vec4 place;              // in the texture: uv, layer, share of its glow
varying vec3 light;
varying vec4 haze;
varying vec4 beam;               // w: how much this side faces the player's headlights
#pragma vertex
#ifndef _STILL
#pragma include "StepAside"
#endif
void main() {
    vec4 world = _ObjectToWorld * vec4(inPosition, 1.0);
#ifndef _STILL
    if (abs(inColour.a - 0.25) < 0.05) world.xz += StepAside(world.xz - inUv.xy / 2048.0);
#endif
    // Posts and cables stay a pixel thick: thinner, they would break into dashes.
    if (abs(inColour.a - 0.5) < 0.1)
        world.xyz += inNormal.xyz / 127.0 * max(distance(world.xyz, _Eye.xyz) * _Pixel * 0.56 - inUv.x / 2048.0, 0.0);
    gl_Position = _WorldToClip * world;
    place = vec4(inUv.xy / 2048.0, inNormal.w, inColour.a);
    light = inColour.rgb * inColour.rgb * 4.0;
    haze = HazeAt(world.xyz);
    vec3 facing = mat3(_ObjectToWorld) * inNormal.xyz;
    beam = vec4(BeamAt(world.xyz), 0.25 + min(max(-dot(facing.xz, _HeadlightsAhead.xz), 0.0) / 40.0, 1.0));
}
#pragma fragment
void main() {
    vec4 surface = texture(_Textures, place.xyz);
    // Baked light holds the paint's colour: what is dark stays darker than what is bright.
    vec3 lit = light + HeadlightsIn(beam.xyz) * (beam.w * (light * 6.0 + 0.1));
    outColour = Seen(surface.rgb * surface.rgb * mix(lit, vec3(1.6), surface.a * place.w), haze, surface.a);
}
)"
