R"(// Carries the livery a little beyond the edges of its panels, so that no bare seams show when it is seen small.
#pragma include "Fill"
uniform sampler2D _ValidTexelMask;
uniform sampler2D _BlitTexture;
#pragma fragment
void main() {
    ivec2 size = textureSize(_BlitTexture, 0), at = min(ivec2(uv * vec2(size)), size - 1);
    if (texelFetch(_ValidTexelMask, at, 0).r < 0.5) {
        for (int ring = 1; ring <= 4; ++ring) {
            for (int side = 0; side < 8; ++side) {
                ivec2 step = ivec2(side % 3 - 1, side / 3 - 1);
                if (side >= 4) step = ivec2((side + 1) % 3 - 1, (side + 1) / 3 - 1);
                ivec2 other = clamp(at + step * ring, ivec2(0), size - 1);
                if (texelFetch(_ValidTexelMask, other, 0).r < 0.5) continue;
                outColour = texelFetch(_BlitTexture, other, 0);
                return;
            }
        }
    }
    outColour = texelFetch(_BlitTexture, at, 0);
}
)"
