R"(// What a fast eye sees beside the middle: colours drawn out away from it. Alpha says how much of that is seen.
#pragma include "Fill"
uniform sampler2D _Source;
uniform float _SpeedBlur;
#pragma fragment
void main() {
    vec2 fromCentre = uv - 0.5;
    float strength = smoothstep(0.09, 0.42, dot(fromCentre, fromCentre)) * _SpeedBlur;
    vec2 step = fromCentre * (strength * 0.012);
    vec3 colour = texture(_Source, uv).rgb;
    for (int i = 1; i < 6; i++) colour += texture(_Source, uv - step * float(i)).rgb;
    outColour = vec4(colour / 6.0, min(strength * 8.0, 1.0));
}
)"
