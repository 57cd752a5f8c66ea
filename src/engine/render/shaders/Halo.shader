R"(// Light that spreads around a lamp: a picture that faces the eye.
// The normal is the corner; its fourth part says: 1: never smaller than two pixels, 2: only seen from afar. u is the
// radius in millimetres. Also for dynamic meshes with the keyword _DYNAMIC: u in metres, the corner from -1 to 1.
#pragma keywords _DYNAMIC
#pragma queue Translucent + 20
#pragma blend add
#pragma depth read
#pragma cull off
#pragma mirrored
#pragma include "World"
uniform vec4 _ViewRight;
uniform vec4 _ViewUp;
varying vec2 corner;
varying vec3 light;
#pragma vertex
void main() {
#ifdef _DYNAMIC
    float radius = inUv.x, kind = inUv.y;
    corner = inNormal.xy;
    light = inColour.rgb;
#else
    float radius = inUv.x / 1000.0, kind = inNormal.w;
    corner = inNormal.xy / 127.0;
    light = inColour.rgb * inColour.rgb * 4.0;
#endif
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
}
#pragma fragment
void main() {
    float near = max(0.0, 1.0 - dot(corner, corner));
    near *= near;
    near = near * near * 0.75 + near * 0.25;
    outColour = vec4(light * near, near * 0.2 * light.r);
}
)"
