R"(#pragma vertex
// From smoothness to how blurred the surroundings are in it.
vec4 FinishOf(float metalness, float smoothness) {
    return vec4(mix(0.093 * smoothness, 0.7, metalness), metalness,
                1.0 - 0.6 * metalness + (1.0 - smoothness) * (1.0 - smoothness) * 3.6, 0.0);
}
// The same colour further around the wheel of hues.
vec3 Shifted(vec3 base, float turn) {
    float angle = turn * 6.2831853;
    vec3 axis = vec3(0.57735);
    return max(base * cos(angle) + cross(axis, base) * sin(angle) + axis * dot(axis, base) * (1.0 - cos(angle)), 0.0);
}

void main() {
    const vec4 finishes[18] = vec4[18](vec4(0.0), vec4(0.16, 0.0, 1.0, 0.0), vec4(0.03, 0.0, 3.5, 0.0),
                                       vec4(0.45, 0.85, 2.0, 0.0), vec4(0.05, 0.0, 2.0, 3.2), vec4(0.05, 0.0, 2.0, 2.8),
                                       vec4(0.02, 0.0, 5.0, 0.0), vec4(0.0, 0.0, 5.0, 0.0), vec4(0.0, 0.0, 5.0, 2.0),
                                       vec4(0.7, 1.0, 0.5, 0.0), vec4(0.05, 0.0, 2.0, 3.4), vec4(0.05, 0.0, 2.0, 3.0),
                                       vec4(0.0), vec4(0.0), vec4(0.06, 0.0, 1.5, 0.0), vec4(0.45, 0.85, 2.0, 0.0),
                                       vec4(0.04, 0.0, 3.0, 0.0), vec4(0.0, 0.0, 5.0, 0.0));
    vec4 world = _ObjectToWorld * vec4(inPosition, 1.0);
    gl_Position = _WorldToClip * world;
    place = world.xyz;
    haze = HazeAt(place);
    int surface = int(inNormal.w + 0.5);
    vec3 fine = surface == 0 ? inColour.rgb - 0.5 : vec3(0.0);  // paint keeps the rest of its normal there
    normal = mat3(_ObjectToWorld) * (inNormal.xyz + fine);
    colour = vec4(surface == 0 ? vec3(1.0) : inColour.rgb * inColour.rgb, inColour.a);
    finish = finishes[surface];
    coat = vec4(inUv.xy / 32000.0, surface <= 1 ? 1.0 : 0.0, 0.0);
    pearl = vec3(0.0);
#ifdef _WHEEL
    coat.z = surface == 6 ? 1.0 : 0.0;
    if (surface == 12) {
        colour.rgb *= _PaintRimColor.rgb * _PaintRimColor.rgb;
        finish = FinishOf(_PaintRimMetalness, _PaintRimSmoothness);
        coat.w = _PaintRimPearlescence;
        pearl = Shifted(colour.rgb, _PaintRimPearlescenceColorShift);
    } else if (surface == 13) {
        colour.rgb *= _PaintSpokeColor.rgb * _PaintSpokeColor.rgb;
        finish = FinishOf(_PaintSpokeMetalness, _PaintSpokeSmoothness);
        coat.w = _PaintSpokePearlescence;
        pearl = Shifted(colour.rgb, _PaintSpokePearlescenceColorShift);
    } else if (surface == 14) {
        colour.rgb *= _PaintCaliperColor.rgb * _PaintCaliperColor.rgb;
    }
#else
    if (surface == 0) {
        colour.rgb *= _PaintColor.rgb * _PaintColor.rgb;
        finish = FinishOf(_PaintMetalness, _PaintSmoothness);
        coat.w = _PaintPearlescence;
        pearl = Shifted(colour.rgb, _PaintPearlescenceColorShift);
    }
    // From afar a gap between panels is finer than a pixel: dark paint then, or it would break into black dashes.
    bool isGap = surface == 17;
    if (isGap) colour.rgb = _PaintColor.rgb * _PaintColor.rgb;
#ifdef _QVR_LOW_QUALITY
    const float coarseness = 0.2;
#else
    const float coarseness = 0.12;
#endif
    if (isGap || surface == 0 && colour.a == 0.0)
        colour.a = clamp(distance(place, _Eye.xyz) * coarseness - 0.2, 0.0, 0.8);
    float lamps[4] = float[4](_CarLights_Lights, _CarLights_Lights * 0.5 + _CarLights_BrakeLight * 0.6,
                              _CarLights_Lights * 0.12 + _CarLights_BrakeLight, _CarLights_ReverseLight);
    if (surface == 4 || surface == 5) finish.w *= lamps[surface - 4];
    if (surface == 10 || surface == 11) finish.w *= lamps[surface - 8];
    if (surface == 15) coat.z = -_ExhaustHeat;
    if (surface == 4 && finish.w < 0.01) finish = vec4(0.3, 0.5, 0.9, 0.0);  // a reflector behind glass
    if (finish.w > 0.0) colour.rgb *= colour.rgb;  // lamps keep their colour however bright they are
#endif
}
#pragma fragment
#pragma include "AroundCar"

void main() {
    vec3 facing = normalize(normal), way = normalize(place - _Eye.xyz), mirrored = reflect(way, facing);
    float headOn = clamp(-dot(facing, way), 0.0, 1.0), open = colour.a * colour.a, wide = clamp(open * 1.6, 0.0, 1.0);
    float grazing = 1.0 - headOn;
    vec3 base = mix(colour.rgb, pearl, coat.w * grazing);
    float metal = finish.y, clear = 1.0;
    if (coat.z > 0.5) {
#ifdef _WHEEL
        vec4 print = texture(_TireTexture, coat.xy);
        base = mix(base, print.rgb * print.rgb, print.a);
#else
        vec4 livery = texture(_DecalTexture, coat.xy);  // sqrt(colour) times its share
        vec3 picture = livery.rgb / max(livery.a, 0.004);
        base = mix(base, picture * picture, livery.a);
        metal *= 1.0 - livery.a;  // decals are foil: they stay readable under every lamp
        clear = 1.0 - 0.55 * livery.a;
#endif
    }
    float coating = mix(finish.x, 1.0, grazing * grazing * grazing * (0.35 + 0.65 * grazing)) *
                    (finish.z > 2.5 ? 0.25 : clear);
    vec3 sharp = Surroundings(mirrored, finish.z), around = Surroundings(facing, 5.0);
    sharp *= 1.0 + sharp * sharp;  // lamps go back above white
    float up = facing.y * 0.5 + 0.5;
    vec3 light = base * (around * 1.1 + Lamps() * (0.20 + 0.55 * up * up) + 0.015) * open;
    if (coat.z > 0.5) {
        vec3 flakes = textureLod(_Surroundings, mirrored, 3.2).rgb;
        light += base * flakes * flakes * 0.66 * wide;
    }
    light += base * HeadlightsIn(BeamAt(place)) * (max(-dot(facing.xz, _HeadlightsAhead.xz), 0.0) * 3.0);
    // Flakes of metal lie beneath the paint's colour: only the clear coat over them mirrors white.
    vec3 tint = mix(vec3(1.0), base * 1.6, min(metal * 1.6, 1.0));
    light = mix(light, sharp * tint, coating * wide + metal * 0.5 * wide) +
            base * metal * (Lamps() + 0.12) * 0.42 * (0.35 + 0.65 * open);
    float sun = max(dot(mirrored, _SunDirection.xyz), 0.0);
    sun *= sun, sun *= sun, sun *= sun, sun *= sun, sun *= sun;
    float glint = sun * sun * sun;  // the clear coat's is small and white, that of the paint wide and coloured
    light += _SunColour.rgb * (base * sun + glint * glint * 0.25) * wide * (1.0 - min(finish.z * 0.3, 1.0));
    float heat = max(-coat.z, 0.0);
    light += vec3(2.4, 0.5, 0.08) * heat * heat;
    bool glows = finish.w > 0.01;
    outColour = Seen(glows ? colour.rgb * finish.w : light, haze, glows ? 1.0 : coating * sharp.r * 0.12);
    outColour.a = _Visibility < 1.0 ? _Visibility : outColour.a;
}
)"
