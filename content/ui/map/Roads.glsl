// Roads alone, in one colour, from how much of each place is road.
#pragma include "Interface"
#pragma fragment
void main() { outColour = vec4(colour.rgb, colour.a * texture(_Texture, uv.xy).r); }
