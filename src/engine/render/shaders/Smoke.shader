R"(// Soft puffs for particle effects: smoke and dust, or with _GLOW sparks and flames.
#pragma keywords _GLOW
#pragma queue Translucent
#pragma blend premultiplied
#pragma depth read
#pragma cull off
#pragma include "World"
uniform vec4 _ViewRight;
uniform vec4 _ViewUp;
uniform vec4 _LightHere = 0.5 0.5 0.6 1;
varying vec2 corner;
varying vec4 colour;
varying vec4 haze;
varying float puff;
#pragma vertex
void main() {
    // The normal holds the corner and the angle, u the radius.
    float turned = sin(inNormal.z), straight = cos(inNormal.z);
    corner = inNormal.xy;
    vec2 side = vec2(corner.x * straight - corner.y * turned, corner.x * turned + corner.y * straight) * inUv.x;
    vec3 place = inPosition + _ViewRight.xyz * side.x + _ViewUp.xyz * side.y;
#ifndef _GLOW
    place.y += inUv.x * 0.8;  // puffs rest on the road
#endif
    gl_Position = _WorldToClip * vec4(place, 1.0);
    colour = inColour;
    haze = HazeAt(place);
    puff = inNormal.z;
}
#pragma fragment
void main() {
    float near = max(0.0, 1.0 - dot(corner, corner));
#ifdef _GLOW
    outColour = vec4(colour.rgb * colour.a * near * near * 2.0, near * 0.5 * colour.a) * (1.0 - haze.a);
    outColour.a = 0.0;
#else
    // Lumps, different in every puff, and a lit upper side: many puffs must not melt into a wall.
    vec2 lumps = sin(corner * 5.0 + sin(corner.yx * 3.0 + puff * 9.0) * 1.6 + puff * 5.0);
    float share = near * near * colour.a * (0.72 + 0.28 * lumps.x * lumps.y);
    vec3 light = _LightHere.rgb / (1.0 + 0.6 * max(_LightHere.r, max(_LightHere.g, _LightHere.b)));
    light = light * (0.75 + 0.15 * lumps.x) + 0.1;
    outColour = vec4(Seen(colour.rgb * colour.rgb * light, haze, 0.0).rgb * share, share);
#endif
}
)"
