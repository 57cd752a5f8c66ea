R"(// What is uneven about wet ground, 22 m of it: small ripples in two directions, puddles, large ripples.
#pragma include "Fill"
#pragma include "Noise"
#pragma fragment
void main() {
    vec2 small = uv * 7.0 * 32.0;
    float puddle = smoothstep(0.40, 0.62, Clouds(uv * 8.0, 8, 4));
    outColour = vec4(Clouds(small, 32, 3), Clouds(small + vec2(90.0, 40.0), 32, 3), puddle, Clouds(uv * 32.0, 32, 3));
}
)"
