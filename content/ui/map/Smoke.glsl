// Smoke that drifts over a place. Its seed lies in the first coordinate of the effect.
#pragma include "Interface"
#pragma include "Noise"
#pragma fragment
void main() {
    vec2 at = uv.xy * 5.0 + place.x, wind = vec2(0.1, 0.03) * _Time.x;
    float smoke = mix(Clouds(at + wind, 4096, 3), Clouds(at * 1.7 - wind, 4096, 3), 0.5);
    float edge = 1.0 - smoothstep(0.24, 0.5, length(uv.xy - 0.5));
    outColour = vec4(colour.rgb, colour.a * edge * smoothstep(0.3, 0.65, smoke));
}
