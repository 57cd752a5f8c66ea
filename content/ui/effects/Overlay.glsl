// A picture with another one laid over it in tiles.
#pragma queue Overlay
#pragma blend alpha
#pragma depth off
#pragma cull off
uniform sampler2D _Texture;
uniform sampler2D _OverlayTex;
uniform vec4 _OverlayTexColor = 1 1 1 1;
uniform float _OverlayTexIntensity = 1;
uniform vec4 _Offset;            // tiles
uniform float _OffsetSecondRow;  // 1: every other row stands half a tile aside
uniform float _Rotation;         // degrees, of each tile
uniform float _CropIn;           // how much of a tile's picture is cut away on each side
varying vec4 colour;
varying vec3 uv;
varying vec2 tile;
#pragma vertex
void main() {
    gl_Position = _WorldToClip * _ObjectToWorld * vec4(inPosition, 1.0);
    colour = inColour;
    uv = inUv.xyz;
    tile = inUv1.xy;
}
#pragma fragment
void main() {
    vec4 texel = texture(_Texture, uv.xy);
    outColour = colour * mix(vec4(1.0, 1.0, 1.0, texel.r), texel, uv.z);
    vec2 at = tile + _Offset.xy;
    at.x += 0.5 * _OffsetSecondRow * mod(floor(at.y), 2.0);
    float angle = radians(_Rotation), c = cos(angle), s = sin(angle);
    vec2 inside = mat2(c, s, -s, c) * (fract(at) - 0.5) * (1.0 - 2.0 * _CropIn) + 0.5;
    // The size of its pixels comes from the place before it jumps from tile to tile.
    vec4 over = textureGrad(_OverlayTex, inside, dFdx(tile), dFdy(tile)) * _OverlayTexColor;
    vec2 edge = step(vec2(0.0), inside) * step(inside, vec2(1.0));
    outColour.rgb = mix(outColour.rgb, over.rgb, clamp(over.a * _OverlayTexIntensity, 0.0, 1.0) * edge.x * edge.y);
}
