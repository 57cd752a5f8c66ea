R"(// What every shader of the interface starts from: a colour times what covers it, or times a picture.
#pragma queue Overlay
#pragma blend alpha
#pragma depth off
#pragma cull off
uniform sampler2D _Texture;
varying vec4 colour;
varying vec3 uv;
varying vec2 place;  // on the whole graphic, for effects
#pragma vertex
void main() {
    gl_Position = _WorldToClip * _ObjectToWorld * vec4(inPosition, 1.0);
    colour = inColour;
    uv = inUv.xyz;
    place = inUv1.xy;
}
#pragma fragment
vec4 Drawn() {
    vec4 texel = texture(_Texture, uv.xy);
    return colour * mix(vec4(1.0, 1.0, 1.0, texel.r), texel, uv.z);
}
)"
