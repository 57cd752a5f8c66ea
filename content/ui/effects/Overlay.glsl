// A picture with another one laid over it in tiles.
#pragma include "Interface"
uniform sampler2D _OverlayTex;
uniform vec4 _OverlayTexColor = 1 1 1 1;
uniform float _OverlayTexIntensity = 1;
uniform vec4 _Offset;            // tiles
uniform float _OffsetSecondRow;  // 1: every other row stands half a tile aside
uniform float _Rotation;         // degrees, of each tile
uniform float _CropIn;           // how much of a tile's picture is cut away on each side
#pragma fragment
void main() {
    outColour = Drawn();
    vec2 at = place + _Offset.xy;
    at.x += 0.5 * _OffsetSecondRow * mod(floor(at.y), 2.0);
    float angle = radians(_Rotation), c = cos(angle), s = sin(angle);
    vec2 inside = mat2(c, s, -s, c) * (fract(at) - 0.5) * (1.0 - 2.0 * _CropIn) + 0.5;
    // The size of its pixels comes from the place before it jumps from tile to tile.
    vec4 over = textureGrad(_OverlayTex, inside, dFdx(place), dFdy(place)) * _OverlayTexColor;
    vec2 edge = step(vec2(0.0), inside) * step(inside, vec2(1.0));
    outColour.rgb = mix(outColour.rgb, over.rgb, clamp(over.a * _OverlayTexIntensity, 0.0, 1.0) * edge.x * edge.y);
}
