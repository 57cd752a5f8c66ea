R"(// A soft blur in one direction.
#pragma include "Fill"
uniform sampler2D _Source;
uniform vec4 _Step;  // of a texel, in uv
#pragma fragment
void main() {
    vec2 reach = _Step.xy;
    outColour = texture(_Source, uv) * 0.204 +
                (texture(_Source, uv + reach * 1.41) + texture(_Source, uv - reach * 1.41)) * 0.304 +
                (texture(_Source, uv + reach * 3.3) + texture(_Source, uv - reach * 3.3)) * 0.094;
}
)"
