R"(// Flares and the lines between them. The normal's x is the part; uv is the corner, from -1 to 1; the colour holds what a
// spark needs: the way it flies and when.
#pragma queue Translucent + 5
#pragma blend premultiplied
#pragma depth read
#pragma cull off
#pragma mirrored
#pragma include "World"
uniform vec4 _ViewRight;
uniform vec4 _ViewUp;
uniform vec4 _Colour = 1 1 1 1;
uniform float _Strength = 1;
uniform float _Passed = 0;   // from 0 to 1 a line flashes and shrinks to its middle
uniform sampler2D _Noise;
const float Stick = 0.0, Flame = 1.0, Glow = 2.0, Spark = 3.0, Pool = 4.0, Stripe = 5.0, Curtain = 6.0, Beam = 7.0;
varying vec2 corner;
varying vec3 place;
varying vec4 here;   // part, flicker, metres from end to end, share that the air leaves
#pragma vertex
void main() {
    float part = inNormal.x;
    corner = inUv.xy;
    vec3 root = _ObjectToWorld[3].xyz, way = root - _Eye.xyz;
    float distance = length(way), seed = fract(dot(root.xz, vec2(0.37, 0.71))) * 6.28;
    float flicker = 1.0 + 0.07 * sin(_Time.x * 56.0 + seed) + 0.05 * sin(_Time.x * 37.0 + seed * 3.0);
    vec3 aside = normalize(vec3(way.z, 0.0, -way.x));
    vec3 local = inPosition;
    if (part == Stripe || part == Curtain) {
        local.x *= 1.0 - _Passed;
        place = (_ObjectToWorld * vec4(local, 1.0)).xyz;
    } else if (part == Pool) {
        place = root + local;
    } else if (part == Spark) {
        float age = fract(_Time.x * 1.7 + inColour.a + seed);
        float size = max(0.02, distance * 0.0016) * (1.0 - age * age);
        place = root + vec3(0.0, 0.8 + age * (2.1 - age * 2.9), 0.0) + inColour.rgb * age * 1.1;
        place += (_ViewRight.xyz * corner.x + _ViewUp.xyz * corner.y) * size;
    } else {
        float wide = abs(local.x), rise = local.y;
        if (part == Flame) rise = 0.5 + (rise - 0.5) * flicker;
        if (part == Beam) wide = max(wide, distance * 0.009);
        place = root + vec3(0.0, rise, 0.0) + aside * corner.x * wide;
        // The glow lies before its flame, so that no kerb cuts it.
        if (part == Glow) place -= way / distance * min(0.6, distance * 0.3);
    }
    bool liesOnRoad = part == Pool || part == Stripe;
    gl_Position = liesOnRoad ? OnRoad(place + vec3(0.0, 0.04, 0.0)) : _WorldToClip * vec4(place, 1.0);
    // Reflections show what stands, not what lies on the road.
    if (liesOnRoad && _Eye.y < root.y) gl_Position = vec4(0.0, 0.0, 2.0, 1.0);
    here = vec4(part, flicker, length(_ObjectToWorld[0].xyz), 1.0 - HazeAt(place).a * 0.7);
}
#pragma fragment
void main() {
    float part = here.x;
    vec3 colour = _Colour.rgb;
    vec4 seen = vec4(0.0);
    float rise = corner.y * 0.5 + 0.5, left = 1.0 - rise;
    vec4 noise = texture(_Noise, part < 3.5 ? vec2(place.x * 0.1 + 0.3, _Time.x * 0.8 - rise * 0.12) : place.xz * 0.045);
    if (part < 0.5) {  // the stick: white below, its colour above, rounded by the light
        vec3 paper = corner.y > -0.33 ? colour : vec3(0.9, 0.92, 0.97);
        seen = vec4(paper * (1.0 - 0.45 * corner.x * corner.x), 1.0);
    } else if (part < 1.5) {
        float wind = noise.a - 0.25, width = 1.5 * sqrt(max(rise, 0.0) + 0.01) * left + 0.001;
        float across = abs(corner.x - wind * rise * 0.8) / width;
        float body = clamp((1.0 - across) * 4.0, 0.0, 1.0) * clamp(left * 8.0, 0.0, 1.0);
        float core = clamp((1.0 - across * 1.7 - rise * 0.85) * 4.0, 0.0, 1.0);
        seen = vec4(mix(colour, vec3(1.0), core) * body, body * 0.9);
    } else if (part < 2.5) {
        float near = max(0.0, 1.0 - dot(corner, corner));
        seen = vec4(colour * near * near * 0.55 * here.y, 0.0);
    } else if (part < 3.5) {
        seen = vec4(mix(colour, vec3(1.0), 0.5) * max(0.0, 1.0 - dot(corner, corner)) * 1.6, 0.2);
    } else if (part < 4.5) {
        // Tarmac scatters the light, puddles hold it.
        float near = max(0.0, 1.0 - dot(corner, corner));
        seen = vec4(colour * near * near * near * (0.38 + 0.5 * noise.b) * here.y, 0.0);
    } else if (part < 5.5) {
        float away = abs(corner.y), soft = max(0.0, 1.0 - away), line = (1.0 - smoothstep(0.15, 0.21, away)) * 0.95;
        float under = soft * soft * 0.45 * (1.0 - line);
        seen = vec4(mix(colour, vec3(1.0), _Passed) * (line + under * 0.7), line + under);
    } else if (part > 6.5) {
        float near = 1.0 - corner.x * corner.x, fall = 0.5 - corner.y * 0.5;
        near *= near;
        seen = vec4(mix(colour, vec3(1.0), near * near * 0.2) * near * fall, near * fall * 0.5);
    } else {
        float fall = 0.5 - corner.y * 0.5;
        fall *= fall * 0.55;
        seen = vec4(mix(colour, vec3(1.0), _Passed) * fall, fall * 0.5);
    }
    outColour = seen * here.w * _Strength;
}
)"
