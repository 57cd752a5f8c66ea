// A picture out of focus: points on a disc, each read from a smaller copy of the picture.
#pragma include "Interface"
uniform float _Reach;  // of the picture's width
#pragma fragment
void main() {
    vec2 size = vec2(textureSize(_Texture, 0));
    float reach = _Reach * size.x;  // texels
    outColour = Drawn();
    if (reach < 0.5) return;
    vec4 sum = vec4(0.0);
    float level = log2(max(reach * 0.5, 1.0));
    for (int i = 0; i < 24; ++i) {
        float turn = float(i) * 2.4, away = reach * sqrt((float(i) + 0.5) / 24.0);
        sum += textureLod(_Texture, uv.xy + away * vec2(cos(turn), sin(turn)) / size, level);
    }
    outColour = colour * sum / 24.0;
}
