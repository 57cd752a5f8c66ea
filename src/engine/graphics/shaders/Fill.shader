R"(#pragma depth off
#pragma cull off
varying vec2 uv;  // from the top left of the target
uniform float _FillTurn;
#pragma vertex
void main() {
    gl_Position = vec4(inPosition.x, inPosition.y * _FillTurn, 0.0, 1.0);
    uv = inUv.xy;
}
)"
