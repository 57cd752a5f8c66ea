// A district from above, brighter than its picture. It appears from its middle to its edge.
#pragma include "Interface"
uniform float _RevealAmount = 1;
#pragma fragment
void main() {
    outColour = Drawn();
    outColour.rgb = min(outColour.rgb * 1.32, vec3(1.0));
    float reach = _RevealAmount * 0.85;
    outColour.a *= 1.0 - smoothstep(reach - 0.1, reach, distance(place, vec2(0.5)));
}
