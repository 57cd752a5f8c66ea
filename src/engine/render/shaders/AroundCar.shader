R"(// What cars mirror: up to four reflection probes, each with its box, over what is seen where there is none.
#pragma settle _QvrReflectionProbeCount 2  // hardly anywhere are there more
uniform vec4 _LightHere = 0.5 0.5 0.6 1;  // from the lamps around
uniform samplerCube _Surroundings;        // sqrt(light * 0.6)
#ifndef _QvrReflectionProbeCount
uniform int _QvrReflectionProbeCount;
#endif
uniform vec4 _QvrReflectionProbePosition[4];
uniform vec4 _QvrReflectionProbeBoxMin[4];
uniform vec4 _QvrReflectionProbeBoxMax[4];
uniform vec4 _QvrReflectionProbeHdr[4];
uniform samplerCube _QvrReflectionProbeCubemap0;
uniform samplerCube _QvrReflectionProbeCubemap1;
uniform samplerCube _QvrReflectionProbeCubemap2;
uniform samplerCube _QvrReflectionProbeCubemap3;

// The lamps around. Cars stay in sight between them.
vec3 Lamps() { return max(_LightHere.rgb, vec3(0.36, 0.35, 0.45)); }
vec3 Light(vec4 stored) { return stored.rgb * stored.rgb * 1.67; }

// What a picture shows that way: mirrored, or with isEven in that level of detail, which the pixels around do not change.
vec3 Shown(samplerCube picture, vec3 direction, float blur, bool isEven) {
    return Light(isEven ? textureLod(picture, direction, blur) : texture(picture, direction, blur));
}

#ifdef _QVR_LOW_QUALITY
vec3 Around(vec3 direction, float blur, bool isEven) { return Shown(_Surroundings, direction, blur, isEven); }
#else
vec4 Probe(samplerCube picture, int number, vec3 direction, float blur, bool isEven) {
    vec4 low = _QvrReflectionProbeBoxMin[number], high = _QvrReflectionProbeBoxMax[number],
         centre = _QvrReflectionProbePosition[number];
    vec3 inside = min(place.xyz - low.xyz, high.xyz - place.xyz);
    float share = clamp(min(inside.x, min(inside.y, inside.z)) / max(high.w, 0.01), 0.0, 1.0);
    if (centre.w > 0.5) {
        vec3 sides = max((high.xyz - place.xyz) / direction, (low.xyz - place.xyz) / direction);
        direction = place.xyz + direction * min(sides.x, min(sides.y, sides.z)) - centre.xyz;
    }
    return vec4(Shown(picture, direction, blur, isEven) * share, share);
}
vec3 Around(vec3 direction, float blur, bool isEven) {
    if (_QvrReflectionProbeCount == 0) return Shown(_Surroundings, direction, blur, isEven);
    vec4 sum = Probe(_QvrReflectionProbeCubemap0, 0, direction, blur, isEven);
    if (_QvrReflectionProbeCount > 1) sum += Probe(_QvrReflectionProbeCubemap1, 1, direction, blur, isEven);
    if (_QvrReflectionProbeCount > 2) sum += Probe(_QvrReflectionProbeCubemap2, 2, direction, blur, isEven);
    if (_QvrReflectionProbeCount > 3) sum += Probe(_QvrReflectionProbeCubemap3, 3, direction, blur, isEven);
    if (sum.a > 1.0) sum /= sum.a;
    // Cars live from their highlights: some of what is usual in a street stays, wherever they are.
    return sum.rgb + Shown(_Surroundings, direction, blur, isEven) * (1.0 - sum.a * 0.35);
}
#endif
vec3 Surroundings(vec3 direction, float blur) { return Around(direction, blur, false); }
vec3 DaylightFrom(vec3 direction) { return Around(direction, 5.0, true); }
)"
