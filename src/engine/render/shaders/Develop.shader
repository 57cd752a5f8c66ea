R"(// The last step from the world's picture to the screen's: bloom, darker corners, and what volumes ask for.
#pragma keywords _QVR_LOW_QUALITY _SPEED_BLUR _FILM_GRAIN _DEPTH_OF_FIELD _SMOOTH_EDGES
#pragma include "Fill"
#pragma include "Noise"
uniform sampler2D _Source;
uniform sampler2D _Bloom = black;
uniform float _BloomIntensity = 1;
uniform float _Vignette = 0.55;
uniform sampler2D _Smeared;             // coarser; alpha: how much of it is seen
uniform float _FilmGrain;
uniform sampler2D _Depth;
uniform sampler2D _Blurred;
uniform vec4 _Focus;                    // metres: sharp up to, blurred from; how much that is marked
uniform vec4 _DepthToMetres;
uniform vec4 _TargetSize;               // of the world's picture: pixels; one over them
#pragma fragment
#ifdef _SMOOTH_EDGES
// Where a picture has one sample a pixel, colours run into each other along the edges.
vec3 At(int x, int y) { return texelFetch(_Source, ivec2(x, y), 0).rgb; }
vec3 Smoothed() {
    ivec2 place = ivec2(uv * _TargetSize.xy), low = max(place - 1, 0), high = min(place + 1, ivec2(_TargetSize.xy) - 1);
    const vec3 brightness = vec3(0.3, 0.59, 0.11);
    vec2 along = vec2(dot(At(place.x, high.y) - At(place.x, low.y), brightness),
                      dot(At(low.x, place.y) - At(high.x, place.y), brightness));
    along *= _TargetSize.zw * 0.8 / (length(along) + 0.06);
    return At(place.x, place.y) * 0.34 + (texture(_Source, uv + along).rgb + texture(_Source, uv - along).rgb) * 0.33;
}
#endif
void main() {
#ifdef _SMOOTH_EDGES
    vec3 colour = Smoothed();
#else
    vec3 colour = texture(_Source, uv).rgb;
#endif
    vec2 fromCentre = uv - 0.5;
    float away = dot(fromCentre, fromCentre);
#ifdef _DEPTH_OF_FIELD
    float metres = _DepthToMetres.x / (_DepthToMetres.y - texture(_Depth, uv).r);
    float blur = clamp((metres - _Focus.x) / max(_Focus.y - _Focus.x, 0.001), 0.0, 1.0);
    colour = mix(colour, texture(_Blurred, uv).rgb, smoothstep(0.0, 0.6, blur));
    colour = mix(colour, vec3(0.78, 1.0, 0.18), (1.0 - blur) * _Focus.z * 0.35);
#endif
#ifdef _SPEED_BLUR
    vec4 smeared = texture(_Smeared, uv);
    colour = mix(colour, smeared.rgb, smeared.a);
#endif
#ifndef _QVR_LOW_QUALITY
    colour += texture(_Bloom, uv).rgb * _BloomIntensity * (1.0 - colour * 0.75);
#endif
    colour *= 1.0 - away * _Vignette;
#ifdef _FILM_GRAIN
    colour += (Hash(ivec2(gl_FragCoord.xy) + int(fract(_Time.x) * 7919.0)) - 0.5) * 0.08 * _FilmGrain;
#endif
    outColour = vec4(colour, 1.0);
}
)"
