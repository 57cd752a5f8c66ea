// A disc that fills clockwise from the top, as the wait for a race pass passes. Its edge glows and is never still.
#pragma include "Interface"
#pragma include "Noise"
uniform float _FillAmount;
uniform float _GlowSize;  // as a share of a turn
uniform vec4 _GlowColor;
uniform vec4 _EffectScale;  // how many waves fit in, around and outwards
uniform float _EffectSpeed;
uniform float _EffectNoiseScale;
#pragma fragment
void main() {
    vec4 base = Drawn();
    vec2 from = place * 2.0 - 1.0;
    float radius = length(from), turn = fract(atan(from.x, from.y) / 6.2831853 + 1.0);
    vec2 wave = vec2(turn, radius) * _EffectScale.xy * max(_EffectNoiseScale, 1.0) - _Time.x * _EffectSpeed;
    float noise = Clouds(wave, 4096, 2);
    // An empty one shows no edge, a full one none either.
    float open = smoothstep(0.0, 0.02, _FillAmount) * (1.0 - smoothstep(0.98, 1.0, _FillAmount));
    float behind = _FillAmount - turn;
    float pixel = max(fwidth(radius), 0.001);
    float filled = _FillAmount >= 1.0 ? 1.0 : smoothstep(-pixel, pixel, behind * radius * 6.2831853);
    float glow = _GlowSize > 0.0 ? exp(-abs(behind) / _GlowSize * 3.0) * open * (0.6 + 0.8 * noise) : 0.0;
    outColour.rgb = mix(base.rgb, _GlowColor.rgb, clamp(glow * _GlowColor.a, 0.0, 1.0));
    outColour.a = base.a * filled * (1.0 - smoothstep(1.0 - pixel, 1.0, radius));
}
