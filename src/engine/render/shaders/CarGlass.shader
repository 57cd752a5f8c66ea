R"(// Windows: they mirror what is around the car and let its inside through. Liveries lie on them.
#pragma keywords _SPARING _QVR_LOW_QUALITY
#pragma queue Translucent - 100
#pragma blend premultiplied
#pragma depth read
#pragma mirrored
#pragma include "World"
uniform float _Visibility = 1;
uniform sampler2D _DecalTexture = clear;
varying vec4 place;   // w: how open it is
varying vec3 normal;
varying vec3 colour;
varying vec2 uv;
#pragma vertex
void main() {
    vec4 world = _ObjectToWorld * vec4(inPosition, 1.0);
    gl_Position = _WorldToClip * world;
    place = vec4(world.xyz, inColour.a);
    normal = mat3(_ObjectToWorld) * inNormal.xyz;
    colour = inColour.rgb * inColour.rgb;
    uv = inUv.xy / 32000.0;
}
#pragma fragment
#pragma include "AroundCar"
void main() {
    vec3 facing = normalize(normal), way = normalize(place.xyz - _Eye.xyz), mirrored = reflect(way, facing);
    float grazing = 1.0 - clamp(-dot(facing, way), 0.0, 1.0), open = place.w * place.w;
    float wide = clamp(open * 1.6, 0.0, 1.0), mirrors = mix(0.16, 1.0, grazing * grazing * grazing * grazing) * wide;
    vec4 livery = texture(_DecalTexture, uv);
    vec3 picture = livery.rgb / max(livery.a, 0.004);
    vec3 around = DaylightFrom(facing);
    vec3 light = mix(colour, picture * picture, livery.a) * (around * 1.1 + Lamps() * 0.5) * open;
    light = mix(light, Surroundings(mirrored, 0.6), mirrors);
    float cover = max(mix(0.55, 1.0, mirrors), livery.a);
    outColour = vec4(Seen(light, HazeAt(place.xyz), 0.0).rgb, 1.0) * cover * _Visibility;
}
)"
