R"(// A soft blur in one direction.
#pragma include "Fill"
uniform sampler2D _Source;
uniform vec4 _Step;  // of a texel, in uv; zw: how far aside of the line, to and fro
#pragma fragment
void main() {
    vec2 reach = _Step.xy, aside = _Step.zw;
    outColour = texture(_Source, uv) * 0.204 +
                (texture(_Source, uv + reach * 1.41 + aside) + texture(_Source, uv - reach * 1.41 - aside)) * 0.304 +
                (texture(_Source, uv + reach * 3.3 - aside) + texture(_Source, uv - reach * 3.3 + aside)) * 0.094;
}
)"
