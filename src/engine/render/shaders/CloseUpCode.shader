R"(#pragma vertex
#pragma include "StepAside"
// As light is baked for all that stands still.
vec3 LightOn(vec3 normal, float height) {
    vec3 sky = mix(vec3(0.05, 0.042, 0.085), vec3(0.1, 0.11, 0.26), normal.y * 0.5 + 0.5);
    float open = mix(min(0.62 + height * 0.035, 1.0), 1.0, smoothstep(0.4, 0.6, abs(normal.y)));
    vec3 lamps = _LampsAround[0].rgb + abs(normal.x) * (_LampsAround[normal.x > 0.0 ? 1 : 2].rgb - _LampsAround[0].rgb) +
                 abs(normal.z) * (_LampsAround[normal.z > 0.0 ? 3 : 4].rgb - _LampsAround[0].rgb);
    return sky * (open * 1.9) + max(lamps, 0.0) * (exp(-max(height - 1.0, 0.0) / 8.5) * 0.95);
}
void main() {
    vec4 world = _ObjectToWorld * vec4(inPosition, 1.0);
    float height = world.y - _ObjectToWorld[3].y;
    world.xz += StepAside(_ObjectToWorld[3].xz) * _StepsAside;
#ifdef FADES
    gl_Position = Nearer(world.xyz, 0.25);  // the usual shape is partly around it
#else
    gl_Position = _WorldToClip * world;
#endif
    vec3 normal = normalize(mat3(_ObjectToWorld) * inNormal.xyz);
    int paint = int(inColour.a * 7.97 + 0.5);
    bool shines = paint == 0;
    light = inColour.rgb * inColour.rgb * 4.0 * _Paints[paint < 6 ? paint : 0].rgb;
    if (!shines) {
        vec3 around = LightOn(normal, height);
        // Whoever stands below a green sign is not green in the face.
        if (paint == 3 && _StepsAside > 0.0) around = mix(around, vec3(dot(around, vec3(0.35, 0.5, 0.15))), 0.6);
        light *= around;
    }
    place = vec4(inUv.xy / 2048.0, inNormal.w, shines ? 0.0 : 1.0);
    haze = HazeAt(world.xyz);
    beam = vec4(BeamAt(world.xyz), 0.25 + min(max(-dot(normal.xz, _HeadlightsAhead.xz), 0.0) * 3.2, 1.0));
}
#pragma fragment
void main() {
    vec4 surface = texture(_Textures, place.xyz);
    vec3 lit = light + HeadlightsIn(beam.xyz) * (beam.w * (light * 6.0 + 0.1));
    outColour = Seen(surface.rgb * surface.rgb * mix(lit, vec3(1.6), surface.a * place.w), haze, surface.a);
#ifdef FADES
    outColour.a = _Visibility;
#endif
}
)"
