R"(#pragma include "Decals"
uniform vec4 _Colour = 1 1 1 1;
#pragma fragment
void main() { outColour = _Colour; }
)"
