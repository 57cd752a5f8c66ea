R"(#pragma vertex
void main() {
    vec4 world = _ObjectToWorld * vec4(inPosition, 1.0);
    gl_Position = _WorldToClip * world;
    bool isPaint = inNormal.w < 0.5;  // it keeps the rest of its normal where others have their colour
    place = vec4(world.xyz, inColour.a);
    normal = vec4(mat3(_ObjectToWorld) * (isPaint ? inNormal.xyz + inColour.rgb - 0.5 : inNormal.xyz), inNormal.w);
    colour = inColour.rgb;
    uv = inUv.xy / 32000.0;
#ifndef _WHEEL
    // A gap between panels may be finer than a pixel: dark paint then, or it would break into black dashes.
    if (inNormal.w > 16.5 || isPaint && inColour.a == 0.0) {
        vec3 way = world.xyz - _Eye.xyz;
        float pixel = _Pixel * dot(way, way) / (abs(dot(way, normal.xyz)) / 127.0 + 0.01);  // larger where it leans
#ifdef _QVR_LOW_QUALITY
        // Where a pixel is looked at in one place only, it does so sooner, and is hardly darker than the paint, which gets
        // less light near the road. Below 0 it gleams less: edges lean, and would mirror another part of the sky. Strips on
        // the skin sink into it before they break: what is stuck there has other colours than the paint.
        float share = pixel * 130.0 - 0.2;
        place.w = -clamp(share, 0.0, clamp(0.38 + inPosition.y, 0.6, 0.9));
        if (inNormal.w > 16.5 && share > 0.9) gl_Position = _WorldToClip * vec4(world.xyz - normal.xyz * 0.0002, 1.0);
#else
        place.w = clamp(pixel * 72.0 - 0.2, 0.0, 0.8);
#endif
    }
#endif
}
#pragma fragment
#pragma include "AroundCar"

// What a surface mirrors head-on, metalness, how blurred that is, glow.
vec4 FinishOf(int surface) {
    switch (surface) {
        case 1: return vec4(0.16, 0.0, 1.0, 0.0);
        case 2: return vec4(0.03, 0.0, 3.5, 0.0);
        case 3: case 15: return vec4(0.45, 0.85, 2.0, 0.0);
        case 4: return vec4(0.05, 0.0, 2.0, 3.2);
        case 5: return vec4(0.05, 0.0, 2.0, 2.8);
        case 6: return vec4(0.02, 0.0, 5.0, 0.0);
        case 8: return vec4(0.0, 0.0, 5.0, 2.0);
        case 9: return vec4(0.7, 1.0, 0.5, 0.0);
        case 10: return vec4(0.05, 0.0, 2.0, 3.4);
        case 11: return vec4(0.05, 0.0, 2.0, 3.0);
        case 14: return vec4(0.06, 0.0, 1.5, 0.0);
        case 16: return vec4(0.04, 0.0, 3.0, 0.0);
    }
    return vec4(0.0, 0.0, 5.0, 0.0);
}
// From smoothness to how blurred the surroundings are in it.
vec4 Painted(float metalness, float smoothness) {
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
    vec3 facing = normalize(normal.xyz), way = normalize(place.xyz - _Eye.xyz), mirrored = reflect(way, facing);
    float headOn = clamp(-dot(facing, way), 0.0, 1.0), grazing = 1.0 - headOn;
    float open = place.w * place.w, wide = clamp(open * 1.6, 0.0, 1.0);
#ifdef _QVR_LOW_QUALITY
    if (place.w < 0.0) wide *= 0.4;
#endif
    int surface = int(normal.w + 0.5);
    vec4 finish = FinishOf(surface);
    vec3 base = colour * colour;
    float heat = 0.0;
#ifdef _WHEEL
    bool isRim = surface == 12, isTextured = surface == 6;
    if (isRim || surface == 13) {
        vec4 paint = isRim ? _PaintRimColor : _PaintSpokeColor;
        base *= paint.rgb * paint.rgb;
        finish = isRim ? Painted(_PaintRimMetalness, _PaintRimSmoothness)
                       : Painted(_PaintSpokeMetalness, _PaintSpokeSmoothness);
        base = mix(base, Shifted(base, isRim ? _PaintRimPearlescenceColorShift : _PaintSpokePearlescenceColorShift),
                   grazing * (isRim ? _PaintRimPearlescence : _PaintSpokePearlescence));
    }
    if (surface == 14) base *= _PaintCaliperColor.rgb * _PaintCaliperColor.rgb;
#else
    bool isTextured = surface <= 1;
    vec3 paint = _PaintColor.rgb * _PaintColor.rgb;
    if (surface == 17) base = paint;
    if (surface == 0) {
        base = mix(paint, Shifted(paint, _PaintPearlescenceColorShift), _PaintPearlescence * grazing);
        finish = Painted(_PaintMetalness, _PaintSmoothness);
    }
    if (surface == 4) finish.w *= _CarLights_Lights;
    if (surface == 5) finish.w *= _CarLights_Lights * 0.08 + _CarLights_BrakeLight * 1.02;
    if (surface == 10) finish.w *= _CarLights_Lights * 0.12 + _CarLights_BrakeLight;
    if (surface == 11) finish.w *= _CarLights_ReverseLight;
    if (surface == 15) heat = _ExhaustHeat;
    if (surface == 4 && finish.w < 0.01) finish = vec4(0.3, 0.5, 0.9, 0.0);  // a reflector behind glass
    if (finish.w > 0.0) base *= base;  // lamps keep their colour however bright they are
#endif
    vec3 own = base;
    float metal = finish.y, clear = 1.0;
#ifdef _WHEEL
    vec4 print = texture(_TireTexture, uv);
#else
    vec4 livery = texture(_DecalTexture, uv);  // sqrt(colour) times its share
#endif
    if (isTextured) {
#ifdef _WHEEL
        base = mix(base, print.rgb * print.rgb, print.a);
#else
        vec3 picture = livery.rgb / max(livery.a, 0.004);
        base = mix(base, picture * picture, livery.a);
        metal *= 1.0 - livery.a;  // decals are foil: they stay readable under every lamp
        clear = 1.0 - 0.55 * livery.a;
#endif
    }
    float coating = mix(finish.x, 1.0, grazing * grazing * grazing * (0.35 + 0.65 * grazing)) *
                    (finish.z > 2.5 ? 0.25 : clear);
    vec3 sharp = Surroundings(mirrored, finish.z), around = DaylightFrom(facing);
    sharp *= 1.0 + sharp * sharp;  // lamps go back above white
    float up = facing.y * 0.5 + 0.5;
    vec3 light = base * (around * 1.1 + Lamps() * (0.20 + 0.55 * up * up) + 0.015) * open;
    if (isTextured) {
        vec3 flakes = textureLod(_Surroundings, mirrored, 3.0).rgb;
        light += base * flakes * flakes * 0.66 * wide;
    }
    light += base * HeadlightsIn(BeamAt(place.xyz)) * (max(-dot(facing.xz, _HeadlightsAhead.xz), 0.0) * 3.0);
    // Flakes of metal lie beneath the paint's colour: only the clear coat over them mirrors white.
    vec3 tint = mix(vec3(1.0), base * 1.6, min(metal * 1.6, 1.0));
    light = mix(light, sharp * tint, coating * wide + metal * 0.5 * wide) +
            base * metal * (Lamps() + 0.12) * 0.42 * (0.35 + 0.65 * open);
    float sun = max(dot(mirrored, _SunDirection.xyz), 0.0);
    sun *= sun, sun *= sun, sun *= sun, sun *= sun, sun *= sun;
    float glint = sun * sun * sun;  // the clear coat's is small and white, that of the paint wide and coloured
    light += _SunColour.rgb * (base * sun + glint * glint * 0.25) * wide * (1.0 - min(finish.z * 0.3, 1.0));
    light += vec3(2.4, 0.5, 0.08) * heat * heat;
    bool glows = finish.w > 0.01;
    outColour = Seen(glows ? own * finish.w : light, HazeAt(place.xyz), glows ? 1.0 : coating * sharp.r * 0.12);
    outColour.a = _Visibility < 1.0 ? _Visibility : outColour.a;
}
)"
