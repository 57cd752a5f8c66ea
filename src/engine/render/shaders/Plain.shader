R"(// One colour, lit by a lamp behind the viewer's shoulder. For dynamic meshes.
uniform vec4 _Colour = 1 1 1 1;
varying vec3 normal;
#pragma vertex
void main() {
    gl_Position = _WorldToClip * _ObjectToWorld * vec4(inPosition, 1.0);
    normal = mat3(_ObjectToWorld) * inNormal.xyz;
}
#pragma fragment
void main() {
    float light = 0.35 + 0.65 * max(dot(normalize(normal), normalize(vec3(-0.4, 0.8, -0.6))), 0.0);
    outColour = vec4(_Colour.rgb * light, _Colour.a);
}
)"
