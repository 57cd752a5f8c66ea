R"(uniform vec4 _NearCars[4];  // where they are, and which way they look: nowhere where there is none
// People step aside, out of a car's way, from 4 m before it on: soon enough for 60 km/h. Whole people: each moves as far
// as the feet do, and never into the wall behind.
vec2 StepAside(vec2 feet) {
    vec2 way = vec2(0.0);
    for (int i = 0; i < 4; ++i) {
        vec2 from = feet - _NearCars[i].xy, ahead = _NearCars[i].zw;
        float along = dot(from, ahead), aside = dot(from, vec2(ahead.y, -ahead.x));
        float distance = length(max(abs(vec2(aside, along)) - vec2(0.9, 2.0), 0.0));
        way += vec2(ahead.y, -ahead.x) * (aside < 0.0 ? -1.0 : 1.0) * (1.0 - smoothstep(1.0, 4.0, distance));
    }
    return way * 0.6 / max(length(way), 1.0);
}
)"
