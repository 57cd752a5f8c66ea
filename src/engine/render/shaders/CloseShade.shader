R"(// The soft dark on the ground below what stands there, for who is near. The colour is how dark it gets, as sqrt(dark / 4).
#pragma queue Marks
#pragma blend multiply
#pragma depth read
#pragma include "World"
uniform float _StepsAside = 0;
uniform float _Visibility = 1;
varying float dark;
#pragma vertex
#pragma include "StepAside"
void main() {
    vec4 world = _ObjectToWorld * vec4(inPosition, 1.0);
    world.xz += StepAside(_ObjectToWorld[3].xz) * _StepsAside;
    gl_Position = OnRoad(world.xyz + vec3(0.0, 0.024, 0.0));  // above the marks on the road, as the shade of cars
    dark = inColour.r * inColour.r * 4.0 * _Visibility;
}
#pragma fragment
void main() { outColour = vec4(vec3(1.0 - dark), 1.0); }
)"
