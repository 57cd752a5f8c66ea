R"(// The painted sky on its dome. It lies behind everything and has no distance. uv come in 16384ths.
#pragma queue Sky
#pragma depth read
#pragma cull off
#pragma mirrored
#pragma everywhere
uniform sampler2D _Panorama;
uniform mat4 _SkyToClip;  // without the eye's place
varying vec2 uv;
#pragma vertex
void main() {
    gl_Position = (_SkyToClip * vec4(inPosition, 1.0)).xyww;
    uv = inUv.xy / 16384.0;
}
#pragma fragment
void main() { outColour = vec4(texture(_Panorama, uv).rgb, 0.0); }
)"
