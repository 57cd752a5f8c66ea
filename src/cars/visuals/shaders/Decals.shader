R"(// Draws a car's mesh into its livery: texture coordinates are places on the target.
varying vec3 point;
varying vec3 facing;
#pragma cull off
#pragma depth off
#pragma vertex
void main() {
    gl_Position = _WorldToClip * vec4(inUv.xy / 32000.0, 0.0, 1.0);
    if (inNormal.w > 1.5) gl_Position = vec4(2.0, 2.0, 2.0, 1.0);  // only paint and glass have a place here
    point = inPosition;
    facing = inNormal.xyz;
}
)"
