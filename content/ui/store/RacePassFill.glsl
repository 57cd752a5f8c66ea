// A picture that fills from left to right, with a glowing edge that is never still.
#pragma include "Interface"
#pragma include "Noise"
uniform float _FillAmount;
uniform float _GlowSize;  // as a share of the width
uniform vec4 _GlowColor;
uniform vec4 _EffectScale;  // how many waves fit in, across and up
uniform float _EffectSpeed;
uniform float _EffectNoiseScale;
#pragma fragment
void main() {
    vec4 base = Drawn();
    vec2 wave = place * _EffectScale.xy * max(_EffectNoiseScale, 1.0) + vec2(-1.0, 0.4) * _Time.x * _EffectSpeed;
    float noise = Clouds(wave, 4096, 2);
    // An empty one shows no edge, a full one none either.
    float open = smoothstep(0.0, 0.02, _FillAmount) * smoothstep(1.0, 0.98, _FillAmount);
    float behind = _FillAmount + (noise - 0.5) * _GlowSize * open - place.x;
    float filled = smoothstep(0.0, max(fwidth(place.x), 0.0001), behind);
    float glow = _GlowSize > 0.0 ? exp(-abs(behind) / _GlowSize * 3.0) * open * (0.6 + 0.8 * noise) : 0.0;
    outColour.rgb = mix(base.rgb, _GlowColor.rgb, clamp(glow * _GlowColor.a, 0.0, 1.0));
    outColour.a = base.a * max(filled, clamp(glow * _GlowColor.a, 0.0, 1.0));
}
