// Lights up a part of the car for a moment, most at its edges.
#pragma queue Translucent + 5
#pragma blend premultiplied
#pragma depth read
#pragma cull back
#pragma offset -1 -4
#pragma include "World"
uniform vec4 _Colour = 0.78 1 0.18 1;
uniform float _Opacity;
varying vec3 facing;
varying vec3 place;
#pragma vertex
void main() {
    vec4 world = _ObjectToWorld * vec4(inPosition, 1.0);
    gl_Position = _WorldToClip * world;
    facing = mat3(_ObjectToWorld) * inNormal.xyz;
    place = world.xyz;
}
#pragma fragment
void main() {
    float edge = 1.0 - abs(dot(normalize(facing), normalize(_Eye.xyz - place)));
    float share = _Opacity * (0.2 + 0.7 * edge * edge);
    outColour = vec4(_Colour.rgb * share, share * 0.4);
}
