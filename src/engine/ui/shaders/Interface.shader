R"(// All that the interface draws without a material of its own: a colour times what covers it, or times a picture.
#pragma queue Overlay
#pragma blend alpha
#pragma depth off
#pragma cull off
uniform sampler2D _Texture;
varying vec4 colour;
varying vec3 uv;
#pragma vertex
void main() {
    gl_Position = _WorldToClip * _ObjectToWorld * vec4(inPosition, 1.0);
    colour = inColour;
    uv = inUv.xyz;
}
#pragma fragment
void main() {
    vec4 texel = texture(_Texture, uv.xy);
    outColour = colour * mix(vec4(1.0, 1.0, 1.0, texel.r), texel, uv.z);
}
)"
