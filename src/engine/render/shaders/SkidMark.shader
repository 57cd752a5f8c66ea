R"(// Rubber on the road. uv: along and across the mark; the colour's alpha is how much the tyre slid.
#pragma queue Marks
#pragma blend premultiplied
#pragma depth read
#pragma cull off
#pragma include "World"
varying vec2 uv;
varying float share;
#pragma vertex
void main() {
    vec4 world = _ObjectToWorld * vec4(inPosition, 1.0);
    gl_Position = OnRoad(world.xyz + vec3(0.0, 0.012, 0.0));  // above the marks on the road, below the shade of cars
    uv = inUv.xy;
    share = inColour.a * (1.0 - HazeAt(world.xyz).a);
}
#pragma fragment
void main() {
    float across = abs(uv.y * 2.0 - 1.0), tread = 0.75 + 0.25 * step(0.35, fract(across * 2.6));
    outColour = vec4(0.0, 0.0, 0.0, share * (1.0 - smoothstep(0.75, 1.0, across)) * tread * 0.8);
}
)"
