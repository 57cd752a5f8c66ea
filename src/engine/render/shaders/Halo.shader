R"(// Light that spreads around a lamp: a picture that faces the eye.
// The normal is the corner; its fourth part is the kind of halo (WorldLook). u is the radius in millimetres. Those of a
// car (_OF_CAR) follow its lights, and are bright only for those whom they face: v is 1 in front and -1 at the rear.
#pragma keywords _OF_CAR
#pragma queue Translucent + 20
#pragma blend add
#pragma depth read
#pragma cull off
#pragma mirrored
#pragma include "World"
uniform vec4 _ViewRight;
uniform vec4 _ViewUp;
uniform float _CarLights_Lights = 1;
uniform float _CarLights_BrakeLight = 0;
uniform float _Visibility = 1;
varying vec2 corner;
varying vec3 light;
#pragma vertex
void main() {
    float radius = inUv.x / 1000.0, kind = inNormal.w;
    corner = inNormal.xy / 127.0;
    light = inColour.rgb * inColour.rgb * 4.0;
    vec3 centre = (_ObjectToWorld * vec4(inPosition, 1.0)).xyz;
    vec3 way = centre - _Eye.xyz;
    float distance = length(way), least = distance * 0.0021;
    if (kind > 0.5 && radius < least) {
        light *= radius / least;
        radius = least;
    }
    // Towards the eye, so that bodywork never cuts it.
    vec3 place = centre + (_ViewRight.xyz * corner.x + _ViewUp.xyz * corner.y) * radius -
                 way / distance * min(radius * 1.1 + 0.5, distance * 0.35);
    gl_Position = _WorldToClip * vec4(place, 1.0);
    vec2 range = kind > 1.5 ? vec2(130.0, 50.0) : vec2(1.5, 6.0);
    light *= (1.0 - HazeAt(centre).a * 0.75) * clamp((distance - range.x) / range.y, 0.0, 1.0);
#ifdef _OF_CAR
    float facing = max(-dot(way / distance, _ObjectToWorld[2].xyz) * inUv.y, 0.0);
    float rear = _CarLights_Lights * 0.3 + _CarLights_BrakeLight * 0.7;
    // From afar they dazzle; near by they would veil the car.
    light *= facing * facing * (inUv.y > 0.0 ? _CarLights_Lights : rear) * _Visibility *
             clamp((distance - 6.0) / 90.0, 0.08, 1.0);
#endif
    // Most face away or are too near: they would be the largest, and take their time for nothing.
    if (max(light.r, max(light.g, light.b)) < 0.002) gl_Position = vec4(0.0, 0.0, 2.0, 1.0);
}
#pragma fragment
void main() {
    float near = max(0.0, 1.0 - dot(corner, corner));
    near *= near;
    near = near * near * 0.75 + near * 0.25;
    outColour = vec4(light * near, near * 0.2 * light.r);
}
)"
