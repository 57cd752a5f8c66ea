R"(// The light around bright places: blurred a little, with that which goes far.
#pragma include "Fill"
uniform sampler2D _Source;
uniform sampler2D _Wide;
#pragma fragment
vec3 Four(vec2 away) {
    vec2 texel = away / vec2(textureSize(_Source, 0)), other = vec2(texel.x, -texel.y);
    return texture(_Source, uv + texel).rgb + texture(_Source, uv - texel).rgb + texture(_Source, uv + other).rgb +
           texture(_Source, uv - other).rgb;
}
void main() {
    vec3 close = Four(vec2(0.6)) * 0.133 + (Four(vec2(2.8, 0.6)) + Four(vec2(0.6, 2.8))) * 0.0585;
    outColour = vec4(close * 0.35 + texture(_Wide, uv).rgb * 0.75, 1.0);
}
)"
