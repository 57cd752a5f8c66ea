R"(// Ripples in two directions, puddles and grit.
#pragma include "Fill"
#pragma include "Noise"
#pragma fragment
void main() {
    vec2 place = uv * 256.0;
    float across = Clouds(place / 8.0, 32, 3), along = Clouds(place / 8.0 + vec2(90.0, 40.0), 32, 3);
    float puddle = smoothstep(0.40, 0.62, Clouds(place / 32.0, 8, 4));
    // The square root, as all colours are stored.
    outColour = vec4(across, along, puddle, Clouds(place / 4.0, 64, 2));
}
)"
