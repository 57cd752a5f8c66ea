R"(// What a car does to the road under and around it: shadow, underglow, headlights and taillights. The surfaces only say
// where that is drawn; what is drawn follows from the place under the car, in whose metres they are built. uv: half of
// the car's width and length, in 8000ths. The normal's fourth part is 1 where the surface begins at the car's nose.
#pragma keywords _QVR_NEON_PROPERTIES_USAGE_HINT
#pragma queue Marks + 10
#pragma blend premultiplied
#pragma depth read
#pragma cull off
#pragma include "World"
uniform float _GroundDistance = 0;
uniform float _Visibility = 1;
uniform float _CarLights_Lights = 1;
uniform float _CarLights_BrakeLight = 0;
uniform vec4 _NeonActivation = 0 0 0 0;    // front, sides, rear, any
uniform float _NeonWheelPosition = 1.25;
uniform vec4 _PrimaryColorHsv = 0.5 1 1 0;
uniform vec4 _SecondaryColorHsv = 0.9 1 1 0;
uniform sampler2D _PulseMask = white;
uniform float _PulseMinimumIntensity = 0;
uniform vec4 _PulseMaskPanSpeed = 0 0 0 0;
uniform float _PulseIntensity = 1;
uniform sampler2D _DualColorMask = black;
uniform vec4 _DualColorMaskPanSpeed = 0 0 0 0;
varying vec3 size;  // half of the width and length; 1 on surfaces that begin at the nose
varying vec2 under;                        // the car's own metres: to the right, forwards
varying vec3 eye;                          // from there, in the same metres
varying vec3 primary;
varying vec3 secondary;
#pragma vertex
vec3 FromHsv(vec4 hsv) {
    vec3 hue = clamp(abs(fract(hsv.x + vec3(0.0, 0.667, 0.333)) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
    vec3 colour = hsv.z * mix(vec3(1.0), hue, hsv.y);
    return colour * colour;
}
void main() {
    // Where a car leans, with two wheels on the pavement, the road below its middle lies elsewhere than under its wheels:
    // through their feet then, as it stands. In the air it stays on the ground.
    float rise = _GroundDistance - 0.38;
    rise *= clamp(2.0 - abs(rise) * 10.0, 0.0, 1.0) * clamp(length(_ObjectToWorld[1].xz) * 25.0 - 0.5, 0.0, 1.0);
    // Above the marks on the road and what else lies on it (Road.shader).
    vec4 place = _ObjectToWorld * vec4(inPosition + vec3(0.0, rise, 0.0), 1.0);
    gl_Position = OnRoad(place.xyz + vec3(0.0, 0.024, 0.0));
    size = vec3(inUv.xy / 8000.0, inNormal.w);
    under = inPosition.xz + vec2(0.0, size.y * inNormal.w);
    eye = (_Eye.xyz - place.xyz) * mat3(_ObjectToWorld);
    primary = FromHsv(_PrimaryColorHsv);
    secondary = FromHsv(_SecondaryColorHsv);
}
#pragma fragment
void main() {
    // Cars have round corners.
    vec2 beyond = abs(under) - size.xy + 0.6;
    float distance = length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - 0.48;
    float nearness = 1.0 - clamp(_GroundDistance * 0.6, 0.0, 1.0);
    // Wide and soft around the car, dark below its sills and where the tyres stand.
    vec2 fromTyre = max(abs(abs(under) - vec2(size.x - 0.2, _NeonWheelPosition)) - vec2(0.1, 0.08), 0.0);
    float tyre = max(1.0 - dot(fromTyre, fromTyre) * 12.0, 0.0);
    float open = (0.12 + 0.88 * smoothstep(-0.35, 0.45, distance)) * clamp(0.62 + distance * 2.1, 0.3, 1.0) *
                 (1.0 - 0.75 * tyre * tyre);
    float shadow = (1.0 - open) * nearness;
    vec3 light = vec3(0.0);

    if (_NeonActivation.w > 0.0) {
        float front = smoothstep(-0.35, 0.35, under.y - _NeonWheelPosition),
              rear = smoothstep(-0.35, 0.35, -under.y - _NeonWheelPosition);
        float lit = front * _NeonActivation.x + rear * _NeonActivation.z + (1.0 - front - rear) * _NeonActivation.y;
        // It jumps behind the car, from one turn to none: no level of detail follows from it.
        vec2 around = vec2(atan(under.x / size.x, under.y / size.y) / 6.2831853 + 0.5, 0.5);
        float pulse = textureLod(_PulseMask, around + _PulseMaskPanSpeed.xy * _Time.x, 0.0).r;
        pulse = mix(1.0, max(pulse, _PulseMinimumIntensity), _PulseIntensity);
        float second = textureLod(_DualColorMask, around + _DualColorMaskPanSpeed.xy * _Time.x, 0.0).r;
        light += mix(primary, secondary, second) * exp(-max(distance, 0.0) * 2.3) * smoothstep(-0.55, 0.05, distance) *
                 0.85 * lit * pulse * nearness;
    }
    float ahead = under.y - size.y, behind = -under.y - size.y;
    // Where two surfaces meet, one takes over from the other.
    float share = clamp((max(ahead, behind) - 1.4) / 0.3, 0.0, 1.0);
    share = size.z > 0.5 ? share : 1.0 - share;
    if (ahead > 0.0) {
        float aside = abs(under.x) - size.x * 0.62, width = 0.55 + ahead * 0.17;
        light += vec3(1.0, 0.92, 0.78) * exp(-aside * aside / (width * width) * 1.3 - ahead * 0.075) *
                 smoothstep(0.2, 5.0, ahead) * (1.0 - smoothstep(20.0, 30.0, ahead)) * 0.2 * _CarLights_Lights * share;
    }
    if (behind > -0.3) {
        float aside = max(abs(under.x) - size.x * 0.7, 0.0);
        light += vec3(1.0, 0.06, 0.05) * exp(-aside * aside * 1.6 - max(behind, 0.0) * 0.75) *
                 smoothstep(-0.3, 0.9, behind) * (1.0 - smoothstep(2.5, 5.0, behind)) *
                 (0.22 * _CarLights_Lights + 0.35 * _CarLights_BrakeLight) * share;
    }
    // What is drawn nearer than the road also covers the foot of a tyre that stands before it: light would cut that off.
    if (distance < 0.3 && light.r + light.g + light.b > 0.01) {
        vec2 way = eye.xz / eye.y, toTyre = sign(under) * vec2(size.x - 0.13, _NeonWheelPosition) - under;
        float height = clamp(dot(toTyre, way) / dot(way, way), 0.01, 0.05);  // at which the eye looks through its middle
        light *= min(length(max(abs(toTyre - way * height) - vec2(0.1, sqrt(0.66 * height)), 0.0)) * 14.0, 1.0);
    }
    outColour = vec4(light, shadow) * _Visibility;
}
)"
