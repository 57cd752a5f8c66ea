R"(// Even noise without seams, for everything that is painted by the graphics device.
float Hash(ivec2 cell) {
    uint value = uint(cell.x) * 374761393u + uint(cell.y) * 668265263u;
    value = (value ^ (value >> 13)) * 1274126177u;
    return float((value ^ (value >> 16)) & 0xffffffu) / 16777216.0;
}
// It repeats after `period` cells.
float SmoothNoise(vec2 place, int period) {
    ivec2 cell = ivec2(floor(place)), low = ivec2(mod(vec2(cell), float(period))),
          high = ivec2(mod(vec2(cell + 1), float(period)));
    vec2 part = fract(place);
    part *= part * (3.0 - 2.0 * part);
    return mix(mix(Hash(low), Hash(ivec2(high.x, low.y)), part.x),
               mix(Hash(ivec2(low.x, high.y)), Hash(high), part.x), part.y);
}
float Clouds(vec2 place, int period, int octaves) {
    float sum = 0.0, total = 0.0, share = 0.5;
    for (int i = 0; i < octaves; i++) {
        sum += share * SmoothNoise(place + vec2(float(i) * 7.0, float(i) * 3.0), period);
        total += share;
        place *= 2.0;
        period *= 2;
        share *= 0.5;
    }
    return sum / total;
}
)"
