R"(// The air that a lamp lights below it. u runs from 0 at the ground to 2048 at the lamp.
#pragma queue Translucent + 10
#pragma blend add
#pragma depth read
#pragma cull off
varying vec3 normal;
varying vec3 way;
varying vec3 light;
#pragma vertex
void main() {
    vec4 world = _ObjectToWorld * vec4(inPosition, 1.0);
    gl_Position = _WorldToClip * world;
    normal = inNormal.xyz / 127.0;
    way = world.xyz - _Eye.xyz;
    float distance = length(way), height = inUv.x / 2048.0;
    light = inColour.rgb * inColour.rgb * 4.0 * height * height * 0.144 * clamp((distance - 4.0) / 10.0, 0.0, 1.0) *
            exp(-distance * 0.006);
}
#pragma fragment
void main() {
    float thickness = dot(normalize(normal.xz), normalize(way.xz));
    outColour = vec4(light * thickness * thickness, 0.0);
}
)"
