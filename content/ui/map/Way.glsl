// The band of a way on a map, between dark edges: bright ahead of whoever drives it, fading behind.
#pragma include "Interface"
#pragma keywords _FULL_VISIBILITY_ON
uniform float _RacePathLineLength;   // metres, as all others
uniform float _VisibilityPosition;   // where the driver is
uniform float _VisibilityRange;      // how far ahead it shows
uniform float _VisibilityFadeStartOffset;
uniform float _RacePathClosed;
uniform float _RearAlphaMultiplier;
uniform float _RearFadeRangeMultiplier;  // how far it shows behind, as a share of the range ahead
uniform vec4 _ForwardTint = 1 1 1 1;
uniform vec4 _RearTint = 1 1 1 1;
uniform float _StartEndFadeRange;
uniform float _PanOffset;
uniform float _ForwardTextureVisibility;  // of arrows that run along it
uniform float _RearTextureVisibility;
#pragma fragment
const vec3 Edge = vec3(0.016, 0.063, 0.122);
const float LastPiece = 6.0;  // an open way's band goes back from its end to its start in one piece

void main() {
    float length = _RacePathLineLength, along = place.y, aside = abs(place.x - 0.5) * 2.0;
    float ahead = along - _VisibilityPosition;
    if (_RacePathClosed > 0.5) ahead -= length * floor(ahead / length + 0.5);
#ifdef _FULL_VISIBILITY_ON
    float front = 1.0, alpha = 1.0;
#else
    float front = step(0.0, ahead);
    float range = _VisibilityRange * mix(_RearFadeRangeMultiplier, 1.0, front);
    float alpha = mix(_RearAlphaMultiplier, 1.0, front);
    alpha *= 1.0 - smoothstep(min(_VisibilityFadeStartOffset, range * 0.99), range, abs(ahead));
#endif
    if (_RacePathClosed < 0.5) {
        float rest = length - along, fade = max(_StartEndFadeRange, 0.001);
        alpha *= step(LastPiece, rest) * smoothstep(0.0, fade, along) * smoothstep(LastPiece, LastPiece + fade, rest);
    }
    vec4 tint = mix(_RearTint, _ForwardTint, front);
    float arrow = step(0.5, fract(uv.y - _PanOffset + aside * 0.18));
    tint.rgb = mix(tint.rgb, vec3(1.0), arrow * mix(_RearTextureVisibility, _ForwardTextureVisibility, front));
    float soft = max(fwidth(aside), 0.001);
    tint.rgb = mix(tint.rgb, Edge, smoothstep(0.54 - soft, 0.54 + soft, aside));
    outColour = vec4(tint.rgb, tint.a * alpha * (1.0 - smoothstep(1.0 - soft, 1.0, aside))) * colour;
}
