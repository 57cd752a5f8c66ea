R"(// Wet ground blurs what it mirrors, mostly upwards and downwards.
#pragma include "Fill"
uniform sampler2D _Source;
#pragma fragment
vec3 Two(float aside, float up) {
    vec2 way = vec2(aside, up) / vec2(textureSize(_Source, 0));
    return texture(_Source, uv + way).rgb + texture(_Source, uv - way).rgb;
}
// By turns to the left and to the right: so a few look-ups reach every row and soften sides, too.
void main() {
    vec3 colour = Two(0.9, 0.9) * 0.159 + Two(-0.9, 2.8) * 0.139 + Two(0.9, 4.7) * 0.105 + Two(-0.9, 6.8) * 0.065 +
                  Two(0.9, 9.1) * 0.032;
    outColour = vec4(colour, 1.0);
}
)"
