R"(// What everything out in the world shares: the tone curve and the air.
uniform vec4 _SunDirection;     // towards it
uniform vec4 _HazeAway;         // as the screen shows it, opposite the sun
uniform vec4 _HazeTowardsSun;
uniform float _FogDensity = 1;
uniform float _Exposure = 1;
uniform float _GroundHeight;    // of the road that is looked at
uniform vec4 _Headlights;       // the player's: where the lamps are, how bright
uniform vec4 _HeadlightsAhead;  // which way they shine, level

// Light, as the screen shows it: a filmic curve, gamma included.
vec3 Tone(vec3 light) {
    light = max(light * _Exposure - 0.004, 0.0);
    return 1.12 * (light * (6.2 * light + 0.5)) / (light * (6.2 * light + 1.7) + 0.06);
}

// The air between the eye and a place: its colour times its share, and its share.
vec4 HazeAt(vec3 place) {
    vec3 way = place - _Eye.xyz;
    float towardsSun = dot(way.xz, _SunDirection.xz) / (length(way.xz) + 0.01) * 0.5 + 0.5;
    towardsSun *= towardsSun * towardsSun;
    float height = max(place.y - _GroundHeight, 0.0);
    float share = 1.0 - exp(-length(way) * 0.00135 * _FogDensity * exp(-height * 0.0065));
    return vec4(mix(_HazeAway.rgb, _HazeTowardsSun.rgb, towardsSun) * share, share);
}

// Haze lies over the tone curve, so that far things end exactly in the colours of the sky.
// The glow says how much of a place may bloom.
vec4 Seen(vec3 light, vec4 haze, float glow) {
    return vec4(Tone(light) * (1.0 - haze.a) + haze.rgb, glow * (1.0 - haze.a));
}

// Metres to the right of the player's lamps and ahead of them, and how much of their light reaches this height.
vec3 BeamAt(vec3 place) {
    vec3 from = place - _Headlights.xyz;
    return vec3(dot(from.xz, vec2(_HeadlightsAhead.z, -_HeadlightsAhead.x)), dot(from.xz, _HeadlightsAhead.xz),
                clamp(2.0 - abs(from.y) * 0.25, 0.0, 1.0) * _Headlights.w);
}
// What they throw there: even in the middle, with soft edges, 50 m long.
vec3 HeadlightsIn(vec3 beam) {
    float aside = beam.x / (3.4 + max(beam.y, 0.0) * 0.26), left = clamp(1.0 - beam.y * 0.02, 0.0, 1.0);
    float cone = clamp(1.3 - aside * aside * 1.3, 0.0, 1.0) * clamp(beam.y * 0.12, 0.0, 1.0);
    return vec3(1.0, 0.62, 0.22) * (cone * cone * (3.0 - 2.0 * cone) * left * left * beam.z);
}

// Drawn as if it were a little nearer to the eye.
vec4 Nearer(vec3 place, float metres) {
    vec4 clip = _WorldToClip * vec4(place, 1.0),
         nearer = _WorldToClip * vec4(place + normalize(_Eye.xyz - place) * metres, 1.0);
    // Beside the eye the share has no end.
    return vec4(clip.xy, abs(nearer.w) > 0.3 ? nearer.z / nearer.w * clip.w : clip.z, clip.w);
}
// What lies on a road, which is never quite even.
vec4 OnRoad(vec3 place) { return Nearer(place, 0.12); }
)"
