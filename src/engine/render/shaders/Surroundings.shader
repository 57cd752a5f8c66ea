R"(// What a car on a street mirrors where no probe knows better: sky, dark blocks with windows and neon, lamps overhead.
// Stored as sqrt(light * 0.6).
#pragma include "Fill"
#pragma include "Noise"
uniform sampler2D _Panorama = black;
uniform vec4 _PlainSky;  // where there is no panorama
uniform vec4 _LampColour;
uniform int _Face;
vec3 Linear(int rgb) {
    return pow(vec3(float(rgb >> 16 & 255), float(rgb >> 8 & 255), float(rgb & 255)) / 255.0, vec3(2.2));
}
// The picture goes round from the north; its rows lie closest near the horizon.
vec3 Sky(vec3 direction) {
    vec2 place = vec2(atan(direction.x, direction.z) / 6.2831853, 1.0 - sqrt(max(direction.y + 0.08, 0.0) / 1.08));
    return pow(max(texture(_Panorama, place).rgb, _PlainSky.rgb), vec3(2.2));
}
vec3 Neon(int number) {
    int colours[8] = int[8](0xFF2E6A, 0xFF8420, 0x1FE8D6, 0xFFC83A, 0xD84BFF, 0x2F8CFF, 0xFF4F30, 0x6BFF9A);
    return Linear(colours[number & 7]);
}
#pragma fragment
void main() {
    vec2 side = uv * 2.0 - 1.0;
    vec3 directions[6] = vec3[6](vec3(1.0, -side.y, -side.x), vec3(-1.0, -side.y, side.x), vec3(side.x, 1.0, side.y),
                                 vec3(side.x, -1.0, -side.y), vec3(side.x, -side.y, 1.0), vec3(-side.x, -side.y, -1.0));
    vec3 direction = normalize(directions[_Face]);
    vec3 light = Sky(direction) * 1.1;
    light *= 1.0 + 1.45 * smoothstep(0.25, 0.55, light.r);
    float around = atan(direction.z, direction.x) + 3.14159265, place = around * 3.5014;
    int block = int(mod(floor(place), 22.0));
    float roof = 0.16 + 0.46 * Hash(ivec2(block, 3)) * (0.35 + 0.65 * abs(sin(float(block) * 0.2856 + 0.5)));
    if (direction.y < roof && direction.y > -0.03) {
        light = mix(Linear(0x2A2348), Linear(0x141230), direction.y / roof);
        float storey = direction.y * 22.0;
        if (Hash(ivec2(int(around * 18.0), int(storey) + 50)) < 0.30 && fract(storey) < 0.6)
            light = mix(Linear(0xFFA850), Linear(0x8FC8FF), step(0.7, Hash(ivec2(block, int(storey / 3.0))))) * 0.55;
        if (direction.y < 0.085) light = mix(Linear(0xFF9A50), Neon(int(Hash(ivec2(block, 1)) * 8.0)), 0.65) * 0.75;
        if (Hash(ivec2(block, 9)) < 0.4 && direction.y > 0.15 && direction.y < 0.20 && fract(place) < 0.6)
            light = Neon(int(Hash(ivec2(block, 5)) * 8.0)) * 0.9;
    }
    if (direction.y <= -0.03)
        light = mix(mix(Linear(0xFF9A60), Linear(0x8A4FA8), 0.5) * 0.13, Linear(0x0A0A12),
                    smoothstep(0.03, 0.4, -direction.y));
    if (direction.y > 0.30) {
        vec2 overhead = direction.xz / direction.y;
        if (abs(abs(overhead.x) - 0.95) < 0.13 && mod(abs(overhead.y) + 0.2, 1.5) < 0.5) light += pow(_LampColour.rgb, vec3(2.2)) * 1.5;
    }
    outColour = vec4(sqrt(light * 0.6), 1.0);
}
)"
