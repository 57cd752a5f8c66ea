R"(// The way ahead on the road: chevrons that run forwards between two edges, from just before the car to where it fades.
// uv: a share of the way's length, and across it.
#pragma queue Marks + 20
#pragma blend premultiplied
#pragma depth read
#pragma cull off
#pragma include "World"
uniform vec4 _Colour = 1 0.83 0 1;
uniform float _RacePathLineLength = 1;           // metres
uniform float _RacePathEdgeLiftMultiplier = 0;
uniform float _RacePathClosed = 0;
uniform float _TileDistance = 4.5;               // from chevron to chevron
uniform float _VisibilityPosition = 0;           // of the player, metres
uniform float _VisibilityRange = 150;
uniform float _HalfWidth = 2;                    // metres
varying vec2 metres;                             // along, across
varying float air;
#pragma vertex
void main() {
    metres = vec2(inUv.x * _RacePathLineLength, (inUv.y * 2.0 - 1.0) * _HalfWidth);
    vec3 place = (_ObjectToWorld * vec4(inPosition, 1.0)).xyz;
    place.y += 0.05 * _RacePathEdgeLiftMultiplier * abs(inUv.y * 2.0 - 1.0);
    gl_Position = OnRoad(place);
    air = 1.0 - HazeAt(place).a * 0.6;
}
#pragma fragment
void main() {
    float ahead = metres.x - _VisibilityPosition;
    if (_RacePathClosed > 0.5) ahead = mod(ahead, _RacePathLineLength);
    // Further away it is wider and shines, or drivers would hardly see it: their eyes are low.
    float away = clamp((ahead - 12.0) / 55.0, 0.0, 1.0), aside = abs(metres.y) / (1.0 + 0.65 * away);
    float shown = clamp((ahead - 4.0) * 0.25, 0.0, 1.0) * clamp((_VisibilityRange - ahead) / _VisibilityRange * 2.2, 0.0, 1.0);
    float blur = fwidth(metres.x) + 0.02, fine = fwidth(metres.y) + 0.01;
    if (shown <= 0.0) discard;
    // The arms lie back from the tip.
    float tile = mod(metres.x - _Time.x * 6.0 + aside * 2.6, _TileDistance);
    float far = clamp(blur / _TileDistance * 1.6 - 0.3, 0.0, 1.0);  // too small to be told apart
    float arm = smoothstep(0.0, blur, tile) * (1.0 - smoothstep(1.5, 1.5 + blur, tile));
    arm = mix(arm, 0.6, far) * (1.0 - smoothstep(1.0 - fine, 1.0, aside));
    float edge = smoothstep(1.14 - fine, 1.14, aside) * (1.0 - smoothstep(1.30, 1.30 + fine, aside)) * 0.8;
    float soft = clamp(1.6 - aside / _HalfWidth * 1.6, 0.0, 1.0);
    // Between the chevrons the road turns darker, or they would drown where lamps shine.
    float line = max(arm, edge) * 0.92, under = soft * soft * (3.0 - 2.0 * soft) * 0.45 * (1.0 - line);
    outColour = vec4(_Colour.rgb * (line + under * (0.45 + 0.45 * away)), line + under) * shown * air;
}
)"
