R"(// To half or a quarter of the size; at first only what may bloom (_GLOW).
#pragma keywords _GLOW
#pragma include "Fill"
uniform sampler2D _Source;
uniform vec4 _Step;
vec4 At(vec2 side) {
    vec4 found = texture(_Source, uv + _Step.xy * side);
#ifdef _GLOW
    return vec4(found.rgb * found.rgb * found.a, 1.0);
#else
    return found;
#endif
}
#pragma fragment
void main() { outColour = (At(vec2(-1.0)) + At(vec2(1.0, -1.0)) + At(vec2(-1.0, 1.0)) + At(vec2(1.0))) * 0.25; }
)"
