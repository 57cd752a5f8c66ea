R"(// Windows: they mirror what is around the car and let its inside through. Liveries lie on them.
#pragma keywords _QVR_LOW_QUALITY
#pragma queue Translucent - 100
#pragma blend premultiplied
#pragma depth read
#pragma mirrored
#pragma include "World"
uniform float _Visibility = 1;
uniform sampler2D _DecalTexture = clear;
varying vec3 place;
varying vec3 normal;
varying vec4 colour;  // how open it is
varying vec2 uv;
varying vec4 haze;
#pragma vertex
void main() {
    vec4 world = _ObjectToWorld * vec4(inPosition, 1.0);
    gl_Position = _WorldToClip * world;
    place = world.xyz;
    normal = mat3(_ObjectToWorld) * inNormal.xyz;
    colour = vec4(inColour.rgb * inColour.rgb, inColour.a);
    uv = inUv.xy / 32000.0;
    haze = HazeAt(place);
}
#pragma fragment
#pragma include "AroundCar"
void main() {
    vec3 facing = normalize(normal), way = normalize(place - _Eye.xyz), mirrored = reflect(way, facing);
    float grazing = 1.0 - clamp(-dot(facing, way), 0.0, 1.0), open = colour.a * colour.a;
    float wide = clamp(open * 1.6, 0.0, 1.0), mirrors = mix(0.16, 1.0, grazing * grazing * grazing * grazing) * wide;
    vec4 livery = texture(_DecalTexture, uv);
    vec3 picture = livery.rgb / max(livery.a, 0.004);
    vec3 around = Surroundings(facing, 5.0);
    vec3 light = mix(colour.rgb, picture * picture, livery.a) * (around * 1.1 + Lamps() * 0.5) * open;
    light = mix(light, Surroundings(mirrored, 0.6), mirrors);
    float cover = max(mix(0.55, 1.0, mirrors), livery.a);
    outColour = vec4(Seen(light, haze, 0.0).rgb, 1.0) * cover * _Visibility;
}
)"
