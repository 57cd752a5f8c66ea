R"(// For a window that brightens what is drawn into it: the other way round.
uniform sampler2D _Source;
#pragma include "Fill"
#pragma fragment
void main() {
    vec3 colour = texture(_Source, uv).rgb;
    outColour = vec4(mix(pow((colour + 0.055) / 1.055, vec3(2.4)), colour / 12.92, step(colour, vec3(0.04045))), 1.0);
}
)"
