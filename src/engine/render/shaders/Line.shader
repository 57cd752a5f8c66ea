R"(// Plain colour from the vertices, over everything.
#pragma queue Overlay
#pragma depth off
#pragma cull off
varying vec4 colour;
#pragma vertex
void main() {
    gl_Position = _WorldToClip * _ObjectToWorld * vec4(inPosition, 1.0);
    colour = inColour;
}
#pragma fragment
void main() { outColour = vec4(colour.rgb, 0.0); }
)"
