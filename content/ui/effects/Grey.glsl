// A picture without its colours, and darker.
#pragma include "Interface"
#pragma fragment
void main() {
    outColour = Drawn();
    outColour.rgb = vec3(0.6 * dot(outColour.rgb, vec3(0.2126, 0.7152, 0.0722)));
}
