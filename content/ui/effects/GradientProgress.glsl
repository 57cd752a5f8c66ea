// A picture that appears in the order in which its gradient grows from black to white.
#pragma queue Overlay
#pragma blend alpha
#pragma depth off
#pragma cull off
uniform sampler2D _Texture;
uniform sampler2D _Gradient;
uniform float _Progress;
uniform float _EdgeSmoothing = 0.005;
varying vec4 colour;
varying vec3 uv;
varying vec2 place;
#pragma vertex
void main() {
    gl_Position = _WorldToClip * _ObjectToWorld * vec4(inPosition, 1.0);
    colour = inColour;
    uv = inUv.xyz;
    place = inUv1.xy;
}
#pragma fragment
void main() {
    vec4 texel = texture(_Texture, uv.xy);
    outColour = colour * mix(vec4(1.0, 1.0, 1.0, texel.r), texel, uv.z);
    // Nothing shows at 0 and everything at 1.
    float soft = max(_EdgeSmoothing, 0.0001), turn = texture(_Gradient, place).r;
    outColour.a *= smoothstep(turn, turn + soft, _Progress * (1.0 + soft));
}
