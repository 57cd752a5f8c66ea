R"(// Wet ground: lit by the map of all lamps, it mirrors what stands around. Also water and polished floors.
// The normal's fourth part is the layer; uv come in 2048ths; the colour tints, its alpha is 0 on open water.
#pragma keywords _SPARING _QVR_LOW_QUALITY
#pragma queue Ground
#pragma include "World"
uniform sampler2DArray _Textures;  // sqrt(colour), how wet it gets
uniform sampler2D _LightMap = black;
uniform vec4 _LightMapPlace;     // world x and z to its uv: scale, then shift
uniform vec4 _SkyLight;
uniform sampler2D _Mirror = black;
uniform vec4 _TargetSize;        // pixels; one over them
uniform vec4 _GroundPlane;       // in which the mirror lies
uniform sampler2D _Noise;
uniform float _Smoothness = 0;   // 1: a polished floor, without puddles
uniform float WetSurface_Amount = 0.7;
uniform float WetSurface_Smoothness = 0.85;
uniform float WetSurface_NormalAmount = 0.3;
varying vec3 place;              // in the texture: uv, layer
varying vec4 tint;               // a: share of water
varying vec4 world;              // w: how well it mirrors
varying vec4 haze;
varying vec3 beam;
#pragma vertex
void main() {
    world = _ObjectToWorld * vec4(inPosition, 1.0);
    gl_Position = _WorldToClip * world;
    // Paint, and the ground's own picture where rubber darkens it.
    if (inNormal.w > 9.5) gl_Position = OnRoad(world.xyz + vec3(0.0, min(inNormal.w - 9.0, 3.0), 0.0) * 0.006);
    place = vec3(inUv.xy / 2048.0, inNormal.w > 31.5 ? inNormal.w - 32.0 : inNormal.w);
    haze = HazeAt(world.xyz);
    beam = BeamAt(world.xyz);
    tint = vec4(inColour.rgb, 1.0 - inColour.a);
    // Roads climb: far from the mirror's plane its picture is wrong. Water lies low and shows far things.
    float distance = abs(dot(world.xyz, _GroundPlane.xyz) - _GroundPlane.w);
    world.w = max(clamp(1.3 - distance * 0.6, 0.0, 1.0) * min(WetSurface_Amount * 1.43, 1.0), tint.a);
}
#pragma fragment
#ifndef _SPARING
uniform int _CarLight_Count = 0;
uniform vec4 _CarLight_Positions[16];          // x beside the car's middle, z before and behind it
uniform mat4 _CarLight_WorldToLights[16];
uniform vec4 _CarLight_Headlight_Colors[16];
uniform vec4 _CarLight_Taillight_Colors[16];
uniform float _CarLight_Headlight_SpotAngles[16];
uniform float _CarLight_Headlight_Range[16];
uniform float _CarLight_Taillight_Range[16];

// What the lamps of the cars around throw on the road. Close to a car its own surfaces show that.
vec3 CarLightsAt(vec3 ground) {
    vec3 light = vec3(0.0);
    for (int i = 0; i < _CarLight_Count; ++i) {
        vec3 from = (_CarLight_WorldToLights[i] * vec4(ground, 1.0)).xyz;
        float beyond = abs(from.z) - _CarLight_Positions[i].z;
        if (beyond < 1.4 || beyond > _CarLight_Headlight_Range[i]) continue;
        float aside = max(abs(from.x) - _CarLight_Positions[i].x, 0.0), level = clamp(2.0 - abs(from.y) * 0.5, 0.0, 1.0);
        if (from.z > 0.0) {
            float width = 0.55 + beyond * _CarLight_Headlight_SpotAngles[i] * 0.003;
            float left = 1.0 - beyond / _CarLight_Headlight_Range[i];
            light += _CarLight_Headlight_Colors[i].rgb *
                     (exp(-aside * aside / (width * width) * 1.3) * smoothstep(1.2, 6.0, beyond) * left * level);
        } else {
            float left = max(1.0 - beyond / _CarLight_Taillight_Range[i], 0.0);
            light += _CarLight_Taillight_Colors[i].rgb *
                     (exp(-aside * aside * 1.6) * smoothstep(1.4, 2.6, beyond) * left * left * level);
        }
    }
    return light;
}
#endif

void main() {
    vec4 surface = texture(_Textures, place);
    vec3 colour = surface.rgb * surface.rgb * tint.rgb;
    vec4 uneven = texture(_Noise, world.xz * 0.045);
    vec3 lamps = texture(_LightMap, world.xz * _LightMapPlace.xy + _LightMapPlace.zw).rgb;
    lamps *= lamps * 4.0;

    vec3 way = world.xyz - _Eye.xyz;
    float facing = -way.y * inversesqrt(dot(way, way));
    float puddle = uneven.b * uneven.b;
    float grazing = 1.0 - facing;
    grazing *= grazing;
    grazing *= grazing;
    float even = max(_Smoothness, tint.a);
    float wet = surface.a * mix(0.45 + 0.55 * puddle, 1.0, even) * world.w;
    vec2 shift = (uneven.rg - 0.25) * mix(0.035, 0.012, puddle) * (1.0 - _Smoothness * 0.9) * WetSurface_NormalAmount * 3.33 +
                 (uneven.a - 0.25) * vec2(0.03, 0.09) * tint.a;
    float mirrors = mix(0.055, 0.95, grazing) * wet;
    vec2 at = gl_FragCoord.xy * _TargetSize.zw + shift * vec2(0.6, 1.6);
    vec3 mirrored = texture(_Mirror, at).rgb;
    // Reflections on rough ground are streaks towards the eye.
#ifdef _QVR_LOW_QUALITY
    vec2 streak = vec2(0.0, 0.014);
    mirrored = (mirrored + texture(_Mirror, at - streak).rgb + texture(_Mirror, at + streak).rgb) / 3.0;
#else
    vec2 streak = vec2(0.0, mix(0.035, 0.012, puddle) * (1.0 - _Smoothness * 0.6));
    mirrored = mirrored * 0.4 + texture(_Mirror, at - streak).rgb * 0.25 + texture(_Mirror, at + streak).rgb * 0.2 +
               texture(_Mirror, at + streak * 2.2).rgb * 0.15;
#endif
    mirrored *= mirrored;
    mirrored *= 1.0 + 1.6 * mirrored;  // neon goes back above white
    // Between puddles the road is rough and holds the colour of the whole sky, not only what it mirrors.
    vec3 headlights = HeadlightsIn(beam);
    vec3 sheen = _HazeAway.rgb * _HazeAway.rgb * vec3(0.95, 0.7, 1.15) * (0.09 - 0.05 * puddle) + headlights * 0.25;
    sheen *= surface.a * (1.0 - even);
    vec3 light = lamps * 1.35 + headlights * 14.0 + _SkyLight.rgb;
#ifndef _SPARING
    light += CarLightsAt(world.xyz) * 2.5;
#endif
    outColour = Seen(colour * mix(1.0, 0.62, puddle * surface.a) * light + mirrored * mirrors * 1.35 + sheen, haze,
                     mirrors * 0.3 * mirrored.r);
}
)"
