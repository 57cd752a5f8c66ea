// A decal in one colour. Those that hold the distance to their edge are as sharp as the screen.
#pragma include "Interface"
uniform float _SdfFactor;
#pragma fragment
void main() {
    vec4 texel = texture(_Texture, uv.xy);
    float soft = max(fwidth(texel.r), 0.001);
    float inside = smoothstep(0.5 - soft, 0.5 + soft, texel.r);
    outColour = colour * mix(texel, vec4(1.0, 1.0, 1.0, inside), _SdfFactor);
}
