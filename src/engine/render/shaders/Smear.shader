R"(// What a fast eye sees beside the middle: colours drawn out away from it. Alpha says how much of that is seen.
#pragma include "Fill"
uniform sampler2D _Source;
uniform float _SpeedBlur;
#pragma fragment
void main() {
    vec2 fromCentre = uv - 0.5;
    float strength = smoothstep(0.09, 0.42, dot(fromCentre, fromCentre)) * _SpeedBlur;
    vec2 step = fromCentre * (strength * 0.012);
    // In turn to the left and to the right of that way: these pixels are large, and slanted lines would show it.
    vec2 aside = normalize(vec2(-fromCentre.y, fromCentre.x) + 0.0001) * vec2(dFdx(uv.x), dFdy(uv.y)) * 0.35;
    vec3 colour = vec3(0.0);
    for (int i = 0; i < 6; i++) colour += texture(_Source, uv - step * float(i) + (i % 2 == 0 ? aside : -aside)).rgb;
    outColour = vec4(colour / 6.0, min(strength * 8.0, 1.0));
}
)"
